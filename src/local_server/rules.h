// The rules of the game server. Each request has a function that changes the account, fills in the
// response and returns the result code:
//
//   Code OpenGift(PlayerAccount& account, const Shop::OpenGiftReq&, Shop::OpenGiftRsp& response);
//
// If a request has no function, the client receives the response that the account stores for it
// (see player_account.h).
#pragma once

#include <functional>
#include <map>

#include "common/errors.common.pb.h"
#include "config/table.h"
#include "config/tables/enums.h"
#include "local_server/player_account.h"

namespace server {

using namespace CommonProtocol::Commonerror;

// Returns the element of a message's list that has this id, or null.
template <class Record>
Record* FindById(google::protobuf::RepeatedPtrField<Record>* records, std::int64_t id) {
    for (Record& record : *records)
        if (record.id() == id) return &record;
    return nullptr;
}
bool Contains(const std::vector<int>& ids, int id);
// Returns the count with this key, or 0.
int CountFor(const std::map<int, int>& counts, int key);

// Returns a random number in [min, max].
int RandomNumber(int min, int max);
// Makes the following random numbers the same in each run.
void SeedRandomNumbers(unsigned seed);
// Returns a random row, with a probability in proportion to its weight. Null if all weights are 0.
template <class Record, class Weight>
const Record* DrawRow(Configs::Rows<Record> rows, Weight weightOf) {
    int sum = 0;
    for (const Record* row : rows) sum += weightOf(*row);
    int drawn = RandomNumber(1, sum);
    for (const Record* row : rows)
        if ((drawn -= weightOf(*row)) <= 0) return row;
    return nullptr;
}

// How often a request can repeat a level or a drill. No player has enough stamina or vouchers for
// more, and the rewards of all repetitions still fit into an int.
constexpr int MaxRepetitions = 9999;

// Returns whether a match could not be played, for example because its court was not loaded. The
// player then gets back what it has cost.
template <class Result>
bool IsUnplayed(const Result& result) {
    return result.result() == decltype(result.result())::Draw && result.duration() == 0;
}

// Updates the account if a new day has begun since the last call. Returns whether it has.
bool BeginDayIfNew(PlayerAccount& account);

// Sends the player's equipment, attributes, guides, red dots and so on again. To be called after a
// reconnection: if the connection broke right after a response, the client lacks the notifications
// that followed it. Items and stories are sent before the response. Rewards are not shown again.
void RepeatNotifications(PlayerAccount& account);

// Updates the lists of stories and guides in the snapshot, and notifies the client if they changed.
void UpdateStories(PlayerAccount& account);

// Returns whether the player has unlocked a feature, by the same rules as the client.
bool IsOpen(PlayerAccount& account, Configs::FunctionMark feature);

// Notifies the client of the gift for new players. Before the first notification, the client does
// not show the gift's button.
void SendGift(PlayerAccount& account);
// Returns whether the player has claimed all daily rewards of the gift for new players.
bool HasClaimedGift(PlayerAccount& account);

// Ends the challenge of the club president if its time is over. The next matches then count for a
// new challenge.
void EndMissedChallenge(PlayerAccount& account);

// Adds a mail with these items to the mailbox.
void SendMail(PlayerAccount& account, const std::string& title, const std::vector<int>& items,
              const std::vector<int>& counts);

// Sends the rewards for last week's ranks when a new week has begun.
void RewardRanks(PlayerAccount& account);

// Returns whether the player can claim a daily mission or a reward for its activity points.
bool HasClaimableDailyReward(PlayerAccount& account);
bool HasClaimableAchievement(PlayerAccount& account);
// Returns whether the shops offer something for free.
bool HasFreeGoods(PlayerAccount& account);
// Returns whether the player can still train for free today.
bool HasFreeTraining(PlayerAccount& account);

// Returns the item that unlocks this coach, or 0.
int CardOfCoach(int coach);
// Coaches with enough stars give the player a keepsake. Gives the player all keepsakes that are
// still missing.
void GiveKeepsakes(PlayerAccount& account);

class Rules {
  public:
    Rules();

    // Calls the request's function, then NotifyChanges().
    void Answer(PlayerAccount& account, const IRequest& request, IResponse& response) const;
    // Notifies the client of changes that any request can cause, such as new stories and red dots.
    static void NotifyChanges(PlayerAccount& account);
    // Clears the response and sets this result code.
    static void Refuse(IResponse& response, Code reason);

  private:
    static void SendLeadMission(PlayerAccount& account);
    static void SendSignIn(PlayerAccount& account);
    static void SendRedPoints(PlayerAccount& account);

    template <class Request>
    void Register(Code (*rule)(PlayerAccount&, const Request&, typename Request::Response&)) {
        rules_[Request::IDENTITY] = [rule](PlayerAccount& account, const IRequest& request,
                                           IResponse& response) {
            auto& message = response.As<typename Request::Response>();
            message.set_code(rule(account, request.As<Request>(), message));
        };
    }

    // Register the functions for one subject. Each is defined in a file in rules/.
    void AddPlayer();
    void AddBattle();
    void AddShop();
    void AddBoxes();
    void AddMissions();
    void AddMails();
    void AddRanks();
    void AddGrowth();
    void AddCoaches();
    void AddTraining();
    void AddStories();

    std::map<int, std::function<void(PlayerAccount&, const IRequest&, IResponse&)>> rules_;
};

}  // namespace server
