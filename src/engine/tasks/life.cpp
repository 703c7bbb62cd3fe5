/*
 * Ends lives and removes listeners, even while callbacks are running. An Owner shares one State
 * with each Life it hands out, so ending it is visible to all of them at once. SignalListeners
 * only marks removed entries during a call and erases them when the outermost call is over.
 */
#include "engine/tasks/life.h"

#include "engine/tasks/erase.h"

namespace engine {

void Subscription::End() {
    if (auto source = std::exchange(source_, {}).lock()) source->Remove(id_);
}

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
    // Set before the callbacks run, so that they see the life as ended and OnEnd() calls new
    // callbacks immediately instead of adding them to this list.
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

Owner::~Owner() {
    EndLife();
}

Life Owner::GetLife() const {
    if (!life_.state_) life_.state_ = std::make_shared<Life::State>();
    return life_;
}

void Owner::EndLife() {
    // This copy keeps the State alive if a callback destroys the owner. GetLife() also creates a
    // missing State, so that a Life requested later has ended too.
    const Life life = GetLife();
    if (!life.Ended()) life.state_->End();
}

SignalListeners::Running::Running(SignalListeners& listeners) : listeners_(listeners) {
    ++listeners.calls_;
}

SignalListeners::Running::~Running() {
    if (--listeners_.calls_ == 0) listeners_.Sweep();
}

std::uint64_t SignalListeners::Add(Life owner, std::shared_ptr<void> handler) {
    if (calls_ == 0) Sweep();
    entries_.push_back({++lastId_, std::move(owner), std::move(handler)});
    return lastId_;
}

void SignalListeners::Remove(std::uint64_t id) {
    // The entry keeps its handler for now, so a listener can remove itself while it is running.
    for (Entry& entry : entries_)
        if (entry.id == id) entry.removed = true;
    if (calls_ == 0) Sweep();
}

void SignalListeners::Clear() {
    for (Entry& entry : entries_) entry.removed = true;
    if (calls_ == 0) Sweep();
}

bool SignalListeners::Empty() const {
    return std::ranges::all_of(entries_, &Entry::Ended);
}

void* SignalListeners::Handler(std::size_t index) const {
    const Entry& entry = entries_[index];
    return entry.Ended() ? nullptr : entry.handler.get();
}

void SignalListeners::Sweep() {
    EraseThenDestroy(entries_, std::mem_fn(&Entry::Ended));
}

}  // namespace engine
