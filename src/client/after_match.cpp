/*
 * Keeps a queue of named actions while a match runs. Do and Tick both ask IsPlaying whether that
 * is so. Tick compares the answer with that of its previous call: a start calls the signal, and an
 * end runs the queue.
 */
#include "client/after_match.h"

#include <string>
#include <vector>

#include "engine/engine.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"

namespace {

struct PostponedAction {
    std::string name;
    std::function<void()> run;
};

struct AfterMatchState {
    bool wasPlaying = false;
    std::vector<PostponedAction> postponed;
    engine::Signal<> onMatchStart;
};

AfterMatchState& State() {
    return engine::Engine::Part<AfterMatchState>();
}

}  // namespace

bool AfterMatch::IsPlaying() {
    const BattleManager& matches = BattleManager::GetInstance();
    const RVGameLogic* const match = matches.Logic();
    return matches.isInBattle && match && match->curState != GameState::SHOW_RESULT;
}

void AfterMatch::Do(std::string_view name, std::function<void()> action) {
    if (!IsPlaying()) return action();
    auto& postponed = State().postponed;
    // A repeated action moves to the end: after "a", "b", "a" the queue holds "b", "a".
    std::erase_if(postponed, [name](const PostponedAction& other) { return other.name == name; });
    postponed.push_back({std::string(name), std::move(action)});
}

engine::Signal<>& AfterMatch::OnMatchStart() {
    return State().onMatchStart;
}

void AfterMatch::Tick() {
    const bool isPlaying = IsPlaying();
    if (std::exchange(State().wasPlaying, isPlaying) == isPlaying) return;
    if (isPlaying) return State().onMatchStart.Call();
    // The queue is moved out first, so an action can call Do or Clear without changing the vector
    // that this loop reads.
    for (const PostponedAction& action : std::exchange(State().postponed, {})) action.run();
}

void AfterMatch::Clear() {
    State().wasPlaying = false;
    State().postponed.clear();
}
