#include "data/ask_in_turn.h"

#include "engine/tasks/wait.h"

static engine::Task<> SendWhenFree(std::function<bool()> isFree, std::function<void()> send) {
    co_await engine::WaitUntil(std::move(isFree));
    send();
}

void WhenRequestIsAllowed(std::int16_t identity, const engine::Life& owner,
                          std::function<void()> send) {
    // Gets the server object again in each frame, because a new login may replace it.
    const auto isFree = [identity] {
        const Protocol::Proto* const server = ServerProvider::Current().Server();
        return server && !server->IsInOnceEvent(identity);
    };
    engine::Forget(SendWhenFree(isFree, std::move(send)), "a request", owner);
}
