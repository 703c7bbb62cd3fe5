#include "client/after_match.h"

#include <vector>

#include "engine/engine.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"

namespace {

struct Waiting {
    bool wasPlaying = false;
    std::vector<std::function<void()>> actions;
    engine::Signal<> begins;
};

Waiting& Now() {
    return engine::Engine::Part<Waiting>();
}

}  // namespace

bool AfterMatch::IsPlaying() {
    const BattleManager& matches = BattleManager::GetInstance();
    const RVGameLogic* const match = matches.Logic();
    return matches.isInBattle && match && match->curState != GameState::SHOW_RESULT;
}

void AfterMatch::Do(std::function<void()> action) {
    IsPlaying() ? Now().actions.push_back(std::move(action)) : action();
}

engine::Signal<>& AfterMatch::Begins() {
    return Now().begins;
}

void AfterMatch::Tick() {
    const bool isPlaying = IsPlaying();
    if (std::exchange(Now().wasPlaying, isPlaying) == isPlaying) return;
    if (isPlaying) return Now().begins.Call();
    for (const auto& action : std::exchange(Now().actions, {})) action();
}

void AfterMatch::Forget() {
    Now().wasPlaying = false;
    Now().actions.clear();
}
