#include "data/ask_in_turn.h"

#include "engine/tasks/wait.h"

static engine::Task<> AskLater(std::function<bool()> isFree, std::function<void()> ask) {
    co_await engine::WaitUntil(std::move(isFree));
    ask();
}

void WhenFree(std::int16_t identity, const engine::Life& asker, std::function<void()> ask) {
    // Looked up in each frame, because a new login may replace the server object.
    const auto isFree = [identity] {
        const Protocol::Proto* const server = ServerLink::Current().Server();
        return server && !server->IsInOnceEvent(identity);
    };
    engine::Forget(AskLater(isFree, std::move(ask)), "a request", asker);
}
