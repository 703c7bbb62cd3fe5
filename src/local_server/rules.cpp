/*
 * Dispatches each request to the function registered for its identity. Without one, the client
 * gets the response stored in the account or, failing that, the code API_CLOSED. The constructor
 * fills the function map, and Answer() only reads it. After a registered function has run,
 * NotifyChanges() tells the client about follow-up changes; the two fallbacks skip this step.
 */
#include "local_server/rules.h"

#include <google/protobuf/descriptor.h>

#include <algorithm>
#include <random>

namespace server {

bool Contains(const std::vector<int>& ids, int id) {
    return std::ranges::find(ids, id) != ids.end();
}

int CountFor(const std::map<int, int>& counts, int key) {
    const auto found = counts.find(key);
    return found != counts.end() ? found->second : 0;
}

static std::mt19937& Random() {
    static std::mt19937 random{std::random_device()()};
    return random;
}

int RandomNumber(int min, int max) {
    // The distribution requires min <= max, so a reversed range collapses to min: (1, 0) gives 1.
    // DrawRow() needs this when all weights are 0.
    return std::uniform_int_distribution(min, std::max(min, max))(Random());
}

void SeedRandomNumbers(unsigned seed) {
    Random().seed(seed);
}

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

void Rules::Answer(PlayerAccount& account, const IRequest& request, IResponse& response) const {
    if (const auto rule = rules_.find(request.Identity()); rule != rules_.end()) {
        rule->second(account, request, response);
        return NotifyChanges(account);
    }
    if (const auto* state = account.FindState(response.Body()))
        return response.Body().CopyFrom(*state);
    Refuse(response, API_CLOSED);
}

void Rules::NotifyChanges(PlayerAccount& account) {
    UpdateStories(account);
    EndMissedChallenge(account);
    SendSignIn(account);
    SendRedPoints(account);
    SendLeadMission(account);
}

void Rules::Refuse(IResponse& response, Code reason) {
    google::protobuf::Message& body = response.Body();
    body.Clear();
    // Looks up the field by name because each response is a different message type.
    body.GetReflection()->SetEnumValue(&body, body.GetDescriptor()->FindFieldByName("code"),
                                       reason);
}

}  // namespace server
