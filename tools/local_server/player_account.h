// One player's account. It is made of the answers that tell of it: The<Player::EnterMainViewRsp>()
// is the snapshot, The<Mail::MailListRsp>() the mailbox. Each begins as the text of that name below
// content/server/game and changes from there.
#pragma once

#include <google/protobuf/message.h>

#include <cstdint>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "gameserver/player.pb.h"
#include "local_server/kept_file.h"
#include "net/messages/message.h"

namespace server {

// Kinds of deeds that missions and achievements count, by their number in the tables.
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

    // The folder of the texts, and the file that keeps the account; the latter may be empty.
    PlayerAccount(std::string texts, std::string save);

    // Of another player, whom the maker's accounts know by that number; kept beside this one.
    PlayerAccount Of(const std::string& player) const;

    template <class Answer>
    Answer& The() {
        return static_cast<Answer&>(State(Answer::default_instance()));
    }
    Player::EnterMainViewRsp& Snapshot() { return The<Player::EnterMainViewRsp>(); }
    // The state of that class, or null when there is neither state nor text.
    google::protobuf::Message* Find(const google::protobuf::Message& prototype);
    // Whatever no answer tells of: numbers, and lists and maps of them.
    nlohmann::json notes;

    static std::int64_t Now();  // for the account that has followed the clock last
    // Whoever sets a wrong clock right goes on from the day that he has reached: else nothing that
    // takes its time would end before that day comes again.
    void FollowClock();
    // Days begin at the player's midnight, as the client counts them.
    static std::int64_t DayOf(std::int64_t time);
    static std::int64_t NextDay();  // when it begins by this machine's clock
    static std::int64_t WeekOf(std::int64_t time);
    static std::int64_t NextWeek();  // likewise, on Monday
    // Whether a title or an avatar can be worn no longer.
    template <class Record>
    static bool IsOver(const Record& record) {
        return record.expireat() > 0 && record.expireat() <= Now();
    }
    static int Draw(int least, int most);
    std::int64_t Age();  // in days
    int Level();
    std::int64_t CountOf(int item);
    // Whether it is an outfit that the player has: nobody needs a second one.
    bool IsOwned(int item);
    // False, and nothing is paid, when there is not enough of one of them.
    bool Pay(const std::map<int, std::int64_t>& price);
    // Puts each thing where its kind belongs and tells the client. With a way, which names where
    // they come from, the client shows them.
    Items Give(const std::vector<int>& ids, const std::vector<int>& counts, const char* way = "");
    void Give(Items& items, const char* way = "");
    // Of several rewards at once, where each kind of thing counts as one.
    Items GiveTogether(const std::vector<int>& ids, const std::vector<int>& counts,
                       const char* way = "");
    // What was given, and how many there are now.
    Share::ItemChange ChangeBy(const Item& given);
    void Count(Deed deed, int times = 1);
    // What was noted at the start of a match or a training; its result counts once.
    int TakeStarted(const char* kind);
    // What the player can do, after anything that he wears or trains has changed.
    void Measure();
    // Advertisements are proved by tokens, each good for one use.
    std::string MakeAdToken();
    bool TakeAdToken(const std::string& token);
    // Stamina that has come back by now.
    void Recover();
    bool NewDay();  // whether one has begun since the last time

    template <class Push>
    void Notify(const Push& push) {
        pushes.push_back(std::make_unique<ResponseOf<Push>>(push));
    }
    std::string leadMission;                         // as the client knows it
    std::string redPoints;                           // likewise
    bool knowsSign = false;                          // he has heard of the sign-in
    bool hasPlayed = false;                          // a match has ended since the last answer
    std::vector<std::unique_ptr<IResponse>> pushes;  // to be sent after the answer

    void Save();
    bool IsKept() const { return !file_.IsFailing(); }
    // Where its damaged file lies, if it had to begin anew.
    const std::string& Lost() const { return file_.Lost(); }

  private:
    using States = std::map<std::string, std::unique_ptr<google::protobuf::Message>>;  // by type

    void Take(const nlohmann::json& kept);
    google::protobuf::Message& State(const google::protobuf::Message& prototype);
    Item& Entry(int item);
    void Receive(Item& item);
    void MeasureSkills();
    void TimeRecovery();  // it runs as long as some stamina is missing

    std::string texts_;
    KeptFile file_;
    States states_;
};

}  // namespace server
