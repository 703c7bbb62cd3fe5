#include "local_server/rules.h"

#include <google/protobuf/descriptor.h>

namespace server {

Rules::Rules() {
    AddPlayer();
    AddBattle();
    AddShop();
    AddBoxes();
    AddMissions();
    AddMails();
    AddRanks();
    AddGrowth();
    AddCoaches();
    AddTraining();
    AddStories();
}

void Rules::Answer(PlayerAccount& account, const IRequest& request, IResponse& answer) const {
    if (const auto rule = rules_.find(request.Identity()); rule != rules_.end()) {
        rule->second(account, request, answer);
        return TellNews(account);
    }
    if (const auto* state = account.Find(answer.Body())) return answer.Body().CopyFrom(*state);
    Refuse(answer, API_CLOSED);
}

void Rules::TellNews(PlayerAccount& account) {
    TellStories(account);
    TellSign(account);
    TellRedPoints(account);
    TellLeadMission(account);
}

void Rules::Refuse(IResponse& answer, Code why) {
    google::protobuf::Message& body = answer.Body();
    body.Clear();
    body.GetReflection()->SetEnumValue(&body, body.GetDescriptor()->FindFieldByName("code"), why);
}

}  // namespace server
