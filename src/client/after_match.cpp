#include "client/after_match.h"

#include <vector>

#include "engine/engine.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"

namespace {

struct AfterMatchState {
    bool wasPlaying = false;
    std::vector<std::function<void()>> postponed;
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

void AfterMatch::Do(std::function<void()> action) {
    IsPlaying() ? State().postponed.push_back(std::move(action)) : action();
}

engine::Signal<>& AfterMatch::OnMatchStart() {
    return State().onMatchStart;
}

void AfterMatch::Tick() {
    const bool isPlaying = IsPlaying();
    if (std::exchange(State().wasPlaying, isPlaying) == isPlaying) return;
    if (isPlaying) return State().onMatchStart.Call();
    for (const auto& action : std::exchange(State().postponed, {})) action();
}

void AfterMatch::Clear() {
    State().wasPlaying = false;
    State().postponed.clear();
}
