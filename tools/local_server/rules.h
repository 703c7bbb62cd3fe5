// How the game server answers. Each request has a function of its own, which changes the account,
// fills the answer and says how it went:
//
//   Code OpenGift(PlayerAccount& account, const Shop::OpenGiftReq&, Shop::OpenGiftRsp& answer);
//
// Requests without one are answered with the state or the text of their answer's name.
#pragma once

#include <functional>
#include <map>

#include "common/errors.common.pb.h"
#include "config/table.h"
#include "config/tables/enums.h"
#include "local_server/player_account.h"

namespace server {

using namespace CommonProtocol::Commonerror;

// The record with that id, or null.
template <class Record>
Record* With(google::protobuf::RepeatedPtrField<Record>* records, std::int64_t id) {
    for (Record& record : *records)
        if (record.id() == id) return &record;
    return nullptr;
}

// One of the rows, each as likely as its weight says; null when none has any.
template <class Record, class Weight>
const Record* DrawFrom(Configs::Rows<Record> rows, Weight weightOf) {
    int sum = 0;
    for (const Record* row : rows) sum += weightOf(*row);
    int drawn = PlayerAccount::Draw(1, sum);
    for (const Record* row : rows)
        if ((drawn -= weightOf(*row)) <= 0) return row;
    return nullptr;
}

// Whether a new day has begun for the player since the last time; then he has all that it brings.
bool BeginDay(PlayerAccount& account);

// Lists the stories and guides of the snapshot anew, and tells the client if that changed any.
void TellStories(PlayerAccount& account);

// As the client asks whether a feature is open.
bool IsOpen(PlayerAccount& account, Configs::FunctionMark feature);

// The gift for new players, as it stands. The client shows its button once it has heard of it.
void TellOfGift(PlayerAccount& account);
bool HasTakenGift(PlayerAccount& account);  // all of it

// A mail with these presents.
void SendMail(PlayerAccount& account, const std::string& title, const std::vector<int>& items,
              const std::vector<int>& counts);

// Rewards for the places of last week, once a new one has begun.
void RewardPlaces(PlayerAccount& account);

// Whether a reward for missions of that type can be taken.
bool HasDueMission(PlayerAccount& account, int type);
// Whether the shops have something for nothing.
bool HasFreeGoods(PlayerAccount& account);
// Whether one of today's free trainings is left.
bool HasFreeTraining(PlayerAccount& account);

// The item that brings that coach; 0 when there is none.
int CardOf(int coach);
// Each coach leaves one when he has risen far enough.
void GiveKeepsakes(PlayerAccount& account);

class Rules {
  public:
    Rules();

    void Answer(PlayerAccount& account, const IRequest& request, IResponse& answer) const;
    // What has changed for the player since he last heard of it.
    static void TellNews(PlayerAccount& account);
    // Leaves nothing in the answer but the reason.
    static void Refuse(IResponse& answer, Code why);

  private:
    static void TellLeadMission(PlayerAccount& account);
    static void TellSign(PlayerAccount& account);
    static void TellRedPoints(PlayerAccount& account);

    template <class Request>
    void On(Code (*rule)(PlayerAccount&, const Request&, typename Request::Response&)) {
        rules_[Request::IDENTITY] = [rule](PlayerAccount& account, const IRequest& request,
                                           IResponse& answer) {
            auto& message = answer.As<typename Request::Response>();
            message.set_code(rule(account, request.As<Request>(), message));
        };
    }

    // One for each file of rules.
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
