#include "data/ask_in_turn.h"

#include "engine/tasks/wait.h"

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
