#include "engine/tasks/life.h"

#include <algorithm>

namespace engine {

void Life::State::Remove(std::uint64_t id) {
    const auto found =
        std::ranges::find(callbacks, id, [](const auto& entry) { return entry.first; });
    if (found == callbacks.end()) return;
    // The callback is destroyed after the list has changed, because it may own another subscription
    // of this life.
    const auto removed = std::move(*found);
    callbacks.erase(found);
}

void Life::State::End() {
    ended = true;
    // Removes each callback from the list before calling it, because a callback may remove others.
    while (!callbacks.empty()) {
        auto callback = std::move(callbacks.front().second);
        callbacks.erase(callbacks.begin());
        callback();
    }
}

Subscription Life::OnEnd(std::function<void()> callback) const {
    if (!state_) return {};
    if (state_->ended) {
        callback();
        return {};
    }
    state_->callbacks.emplace_back(++state_->lastId, std::move(callback));
    return {state_, state_->lastId};
}

Life Owner::GetLife() const {
    if (!life_.state_) life_.state_ = std::make_shared<Life::State>();
    return life_;
}

void Owner::EndLife() {
    const Life life = GetLife();
    if (!life.Ended()) life.state_->End();
}

}  // namespace engine
