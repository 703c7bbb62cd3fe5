// A player's account. Its state consists of the responses that describe it:
// The<Player::EnterMainViewRsp>() is the snapshot that the client loads first,
// The<Mail::MailListRsp>() is the mailbox. Each one starts as the JSON file with its name in
// content/server/game.
#pragma once

#include <google/protobuf/message.h>

#include <cstdint>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "gameserver/player.pb.h"
#include "local_server/json_file.h"
#include "net/messages/message.h"

namespace server {

// Actions that missions and achievements count, with their numbers in the tables.
enum class Deed {
    Win = 1,
    Duel = 2,
    Smash = 3,
    DropShot = 4,
    Coach = 15,
    Equip = 16,
    Buy = 18,
    Train = 19
};

class PlayerAccount {
  public:
    using Item = CommonProtocol::Commonshare::Item;
    using Items = google::protobuf::RepeatedPtrField<Item>;

    std::int64_t pid = 1000001;

    // The arguments are the folder with the JSON files of the first state, and the file that the
    // account is saved in. If the latter is empty, the account is not saved.
    PlayerAccount(std::string texts, std::string save);

    // Returns the account of another player, by account number. It is saved in the same folder.
    PlayerAccount Of(const std::string& player) const;

    template <class Answer>
    Answer& The() {
        return static_cast<Answer&>(State(Answer::default_instance()));
    }
    Player::EnterMainViewRsp& Snapshot() { return The<Player::EnterMainViewRsp>(); }
    // Returns the state of this type, or null if there is neither a state nor a JSON file for it.
    google::protobuf::Message* Find(const google::protobuf::Message& prototype);
    // Other data to save: numbers, and lists and maps of numbers.
    nlohmann::json notes;

    static std::int64_t Now();  // Unix time, plus the offset from FollowClock()
    // Updates the offset of Now(). If the machine's clock has been set back by more than a day,
    // Now() continues from the latest day that was played. Otherwise, timers would stand still
    // until that day.
    void FollowClock();
    // Return the number of a day or week. Days begin at local midnight, as in the client.
    static std::int64_t DayOf(std::int64_t time);
    static std::int64_t NextDay();  // Unix time by the machine's clock
    static std::int64_t WeekOf(std::int64_t time);
    static std::int64_t NextWeek();  // the next Monday, likewise
    // Returns whether a title or an avatar has expired.
    template <class Record>
    static bool IsOver(const Record& record) {
        return record.expireat() > 0 && record.expireat() <= Now();
    }
    static int Draw(int least, int most);
    std::int64_t Age();  // days since the registration
    int Level();
    std::int64_t CountOf(int item);
    // Returns whether the item is an outfit that the player already owns.
    bool IsOwned(int item);
    // Takes the price, a map from item to count. Returns false and takes nothing if an item is
    // missing.
    bool Pay(const std::map<int, std::int64_t>& price);
    // Adds items to the account and notifies the client. If `way`, the source of a reward, is not
    // empty, the client also shows the items.
    Items Give(const std::vector<int>& ids, const std::vector<int>& counts, const char* way = "");
    void Give(Items& items, const char* way = "");
    // The same for several rewards at once: counts of the same item are added up first.
    Items GiveTogether(const std::vector<int>& ids, const std::vector<int>& counts,
                       const char* way = "");
    // Returns the given number of an item together with the player's new total.
    Share::ItemChange ChangeBy(const Item& given);
    void Count(Deed deed, int times = 1);
    // Returns the id that was stored in the notes when a match or training started, and clears it,
    // so that each result counts only once. 0: nothing was started.
    int TakeStarted(const char* kind);
    // Updates attributes, power and skills. To be called when equipment, outfits, coaches or
    // training have changed.
    void Measure();
    // Create and redeem the tokens that prove that an advertisement was watched. Each is valid
    // once.
    std::string MakeAdToken();
    bool TakeAdToken(const std::string& token);
    // Adds the stamina that has been restored since the last call.
    void Recover();
    bool NewDay();  // returns whether a new day has begun since the last call

    template <class Push>
    void Notify(const Push& push) {
        pushes.push_back(std::make_unique<ResponseOf<Push>>(push));
    }
    std::string leadMission;                         // the last one that the client was sent
    std::string redPoints;                           // likewise
    bool knowsSign = false;                          // the client has been notified of the sign-in
    bool hasPlayed = false;                          // a match or training has just ended
    std::vector<std::unique_ptr<IResponse>> pushes;  // notifications to send with the response

    void Save();
    bool IsKept() const { return !file_.IsFailing(); }
    // Returns the path of the damaged file if the account had to be reset, else an empty string.
    const std::string& Lost() const { return file_.Lost(); }

  private:
    using States = std::map<std::string, std::unique_ptr<google::protobuf::Message>>;  // by type

    void Take(const nlohmann::json& kept);
    google::protobuf::Message& State(const google::protobuf::Message& prototype);
    Item& Entry(int item);
    void Receive(Item& item);
    void MeasureSkills();
    void TimeRecovery();  // starts or stops the timer that restores stamina

    std::string texts_;
    JsonFile file_;
    States states_;
};

}  // namespace server
