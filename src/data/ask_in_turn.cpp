#include "data/ask_in_turn.h"

#include "core/app.h"
#include "engine/tasks/wait.h"
#include "net/network_system.h"
#include "ui/panels/messages.h"

static engine::Task<> SendWhenAllowed(std::int16_t identity, std::function<void()> send) {
    co_await engine::WaitUntil([identity] { return IsRequestAllowed(identity); });
    send();
}

// Gets the server object again for each call, because a new login may replace it.
bool IsRequestAllowed(std::int16_t identity) {
    const Protocol::Proto* const server = ServerProvider::Current().Server();
    return server && !server->IsInOnceEvent(identity);
}

void WhenRequestIsAllowed(std::int16_t identity, const engine::Life& owner,
                          std::function<void()> send) {
    engine::Detach(SendWhenAllowed(identity, std::move(send)), "a request", owner);
}

void ContinueInBackground(std::int16_t identity) {
    if (const auto& network = App::Instance->networkSystem) network->ContinueInBackground(identity);
}

engine::Task<bool> PreviousResultArrives(std::int16_t identity, engine::Life owner) {
    constexpr int LONGEST_WAIT = 1000;  // milliseconds
    engine::Task<> arrival =
        engine::WaitUntil([identity] { return IsRequestAllowed(identity); }, owner);
    if (co_await engine::FinishedWithin(arrival, LONGEST_WAIT)) co_return true;
    UITips::Show("上一场比赛的结果还没有送达，请稍后再试");
    co_return false;
}

static engine::Task<> RequestMatch(std::int16_t identity, engine::Life owner,
                                   std::function<void()> requestMatch) {
    const engine::Task<bool> arrival = PreviousResultArrives(identity, owner);
    if (co_await arrival) requestMatch();
}

void AfterPreviousResult(std::int16_t identity, const engine::Life& owner,
                         std::function<void()> requestMatch) {
    engine::Detach(RequestMatch(identity, owner, std::move(requestMatch)), "a match", owner);
}
