/*
 * Delays a request until its kind is free, checking through the current server connection.
 */
#include "data/ask_in_turn.h"

#include "core/app.h"
#include "engine/tasks/wait.h"
#include "net/network_system.h"

static engine::Task<> SendWhenAllowed(std::int16_t identity, std::function<void()> send) {
    // Read before the wait, because `send` may run in a later frame; the action below restores the
    // value while `send` runs.
    const bool isAutomatic = AutomaticAction::IsRunning();
    co_await engine::WaitUntil([identity] { return IsRequestAllowed(identity); });
    const AutomaticAction action(isAutomatic);
    send();
}

// Gets the server object again for each call, because a new login may replace it.
bool IsRequestAllowed(std::int16_t identity) {
    const Protocol::Proto* const server = ServerProvider::Current().Server();
    // Without a server the answer is false, so a waiting request stays queued until there is a
    // connection.
    return server && !server->IsInOnceEvent(identity);
}

void ContinueInBackground(std::int16_t identity) {
    if (const auto& network = App::Instance->networkSystem)  // null in tests
        network->ContinueInBackground(identity);
}

void WhenRequestIsAllowed(std::int16_t identity, const engine::Life& owner,
                          std::function<void()> send) {
    engine::Detach(SendWhenAllowed(identity, std::move(send)), "a request", owner);
}
