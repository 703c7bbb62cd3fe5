#include "match/actors/actor_mgr.h"

#include "engine/tasks/step.h"
#include "match/rally/game_logic.h"

void ActorMgr::OnStartGame(const ActorInfo& home, const ActorInfo& away) {
    OnAllFinish();
    const RVAnimationConfig& names = gameLogic_.gameData.animationNameConfig;
    const std::int64_t homeId = std::max<std::int64_t>(home.id, 0);
    std::int64_t awayId = std::max<std::int64_t>(away.id, 1);
    // The two actors need different IDs, but the player may have the same ID as the opponent: every
    // ball launcher has ID 1.
    if (awayId == homeId) ++awayId;
    AddActor(true, homeId, home).PlayAnimation(names.GetWaitServeAniName(), 0);
    AddActor(false, awayId, away).PlayAnimation(names.GetWaitBeServeAniName(), 0);
}

Actor& ActorMgr::AddActor(bool isHomeCourt, std::int64_t id, const ActorInfo& info) {
    Actor& actor =
        *actorMap.emplace_back(std::make_shared<Actor>(gameLogic_, isHomeCourt, id, info));
    actor.ResetPosition(true);
    return actor;
}

void ActorMgr::OnAllFinish() {
    // Keeps the actors until the end of the frame, because one of their methods may have ended the
    // match and still be running.
    for (auto& actor : std::exchange(actorMap, {})) engine::KeepForThisFrame(std::move(actor));
}

// Uses an index instead of iterators, because an event listener may end the match and clear the
// list during the loop.
template <class... Args>
void ActorMgr::Each(void (Actor::*method)(Args...), Args... args) {
    for (std::size_t i = 0; i < actorMap.size(); ++i) (actorMap[i].get()->*method)(args...);
}

void ActorMgr::UpdateFrame() {
    Each(&Actor::UpdateFrame);
}

void ActorMgr::OnReady() {
    Each(&Actor::OnReady);
}

void ActorMgr::OnSingleGameStart() {
    Each(&Actor::SetState, ActorState::PLAYING);
}

void ActorMgr::OnSingleFinish() {
    Each(&Actor::OnSingleFinish);
}

void ActorMgr::OnFinish() {
    Each(&Actor::OnFinish);
}

void ActorMgr::ClearActorsWaitHit() {
    for (auto& actor : actorMap) actor->hitMgr.ClearWaitHit();
}

Actor* ActorMgr::GetActor(std::int64_t id) const {
    for (auto& actor : actorMap)
        if (actor->id == id) return actor.get();
    return nullptr;
}

Actor* ActorMgr::GetActor(bool isHomeCourt) const {
    for (auto& actor : actorMap)
        if (actor->isHomeCourt == isHomeCourt) return actor.get();
    return nullptr;
}

bool ActorMgr::IsHomeField(std::int64_t id) const {
    const Actor* actor = GetActor(id);
    return actor && actor->isHomeCourt;
}
