// A player's account. Most of its state consists of the responses that describe it:
// State<Player::EnterMainViewRsp>() is the snapshot that the client loads first,
// State<Mail::MailListRsp>() is the mailbox. Each one starts as the JSON file with its name in
// content/server/game. Everything else is in `today` and `progress`.
//
//   PlayerAccount account("content/server/game", "account.json");
//   if (account.Pay({{COINS, 100}})) account.Give({RACKET}, {1}, "shop_buy");
//   account.Save();
#pragma once

#include <google/protobuf/message.h>

#include <cstdint>
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

#include "common/share.common.pb.h"
#include "local_server/json_file.h"
#include "local_server/player_progress.h"
#include "local_server/server_clock.h"
#include "net/messages/message.h"

namespace Player {
class EnterMainViewRsp;
}
namespace Share {
class ItemChange;
}

namespace server {

class PlayerAccount {
  public:
    using Item = CommonProtocol::Commonshare::Item;
    using Items = google::protobuf::RepeatedPtrField<Item>;

    std::int64_t pid = 1000001;
    DailyProgress today;
    PlayerProgress progress;

    // Loads the account from this file, and saves it there. If the path is empty, the account is
    // only kept in memory. The folder contains the JSON files of a new account.
    PlayerAccount(std::string contentFolder, std::string file);

    // Returns the account of another player, by account number. It is saved in the same folder.
    PlayerAccount OpenOther(const std::string& player) const;
    // Deletes the saved account of another player.
    void DeleteOther(const std::string& player) const;

    template <class Response>
    Response& State() {
        return static_cast<Response&>(LoadState(Response::default_instance()));
    }
    Player::EnterMainViewRsp& Snapshot();
    // Returns the response that the account stores for this type of message. If it stores none yet,
    // loads the JSON file for new accounts. Returns null if there is no such file either.
    google::protobuf::Message* FindState(const google::protobuf::Message& prototype);

    std::int64_t DaysSinceRegistration();
    int Level();
    // Returns the highest level of the story that the player has won, or 0.
    int WonLevel();
    std::int64_t CountOf(int item);
    // Returns whether the item is an outfit that the player already owns.
    bool OwnsOutfit(int item);

    // Takes the price, a map from item to count. Returns false and takes nothing if an item is
    // missing.
    bool Pay(const std::map<int, std::int64_t>& price);
    // Adds items to the account and notifies the client. If `source`, such as "mail", is not empty,
    // the client also shows the items as a reward.
    Items Give(const std::vector<int>& ids, const std::vector<int>& counts,
               const char* source = "");
    void Give(Items& items, const char* source = "");
    // Gives several rewards at once: if an item occurs several times, adds up its counts first.
    Items GiveMerged(const std::vector<int>& ids, const std::vector<int>& counts,
                     const char* source = "");
    // Returns a message with the number of items that were given and the player's new total.
    Share::ItemChange DescribeChange(const Item& given);

    // Counts an action for missions and achievements.
    void Count(PlayerAction action, int times = 1);
    // Ends a match or a training. `startedId` is the field of `progress` that contains its id.
    // Returns the id, or 0 if none was started. Sets the field to 0, so that each result counts
    // only once.
    int EndMatch(int& startedId);
    // Updates attributes, power and skills. To be called when equipment, outfits, coaches or
    // training have changed.
    void UpdatePower();
    // Returns a new token with which the client can prove that the player watched an advertisement.
    std::string CreateAdToken();
    // Returns whether the token is valid. Each token is valid once.
    bool RedeemAdToken(const std::string& token);
    // Adds the stamina that has been restored since the last call.
    void RestoreStamina();
    // Corrects ServerTime() if the machine's clock was set back: see server_clock.h.
    void CorrectClock();
    // Resets `today` and other daily limits if a new day has begun. Returns whether it has.
    bool ResetOnNewDay();

    template <class Notification>
    void Notify(const Notification& notification) {
        notifications.push_back(std::make_unique<ResponseOf<Notification>>(notification));
    }
    std::vector<std::unique_ptr<IResponse>> notifications;  // to send with the next response

    // The last notifications about the main mission and the red dots since the login. They are sent
    // again only if they have changed.
    std::string sentLeadMission;
    std::string sentRedPoints;
    bool isSignInSent = false;

    bool hasFinishedMatch = false;  // whether a match or training has ended since the last Save()

    void Save();
    bool IsSaved() const { return !file_.IsFailing(); }
    // Returns the path of the damaged file if the account had to be reset, else an empty string.
    const std::string& DamagedFile() const { return file_.DamagedFile(); }

  private:
    // The keys are the names of the message types.
    using States = std::map<std::string, std::unique_ptr<google::protobuf::Message>>;

    void Load(const nlohmann::json& saved);
    std::string FileOfOther(const std::string& player) const;
    google::protobuf::Message& LoadState(const google::protobuf::Message& prototype);
    // Returns the entry of an item in the snapshot. Adds one with the count 0 if there is none.
    Item& Entry(int item);
    void AddItem(Item& item);
    void UpdateSkills();
    void UpdateStaminaTimer();

    std::string contentFolder_;
    JsonFile file_;
    States states_;
};

// Returns whether a title or an avatar has expired.
template <class Record>
bool HasExpired(const Record& record) {
    return record.expireat() > 0 && record.expireat() <= ServerTime();
}

}  // namespace server
