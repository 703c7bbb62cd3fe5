/*
 * Keeps one view per simulated actor, keyed by actor id, and forwards frame updates and rally or
 * match results to these views. UpdateTime() is the only place where views are added or removed,
 * so the other methods reach just the views that its last call left in the map.
 */
#include "match_view/views/actor_view_mgr.h"

#include "core/events/match_events.h"
#include "match/rally/game_logic.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"
#include "match_view/views/rv_game_view.h"

ActorViewMgr::ActorViewMgr(RVGameView& gameView) : gameView_(gameView) {
    UpdateTime(0);
}

// Defined here because destroying the map's unique_ptrs needs the complete ActorView type, which
// the header only declares.
ActorViewMgr::~ActorViewMgr() = default;

void ActorViewMgr::UpdateTime(float deltaTime) {
    const ActorMgr& actors = gameView_.gameLogic.actorMgr;
    // Remove the views of the previous match. Its actors may have the same ids as the new ones.
    std::erase_if(actorViewMap_, [&](const auto& entry) {
        // Comparing addresses is reliable: each view shares ownership of its actor, so a new actor
        // can't reuse the old one's address.
        return actors.GetActor(entry.first) != &entry.second->ActorLogic();
    });
    RVGameScene* const scene = gameView_.gameScene.Get();
    if (!scene) return;
    for (const std::shared_ptr<Actor>& actor : actors.actorMap) {
        if (ActorView* const view = TryGetView(actor->id)) {
            view->UpdateTime(deltaTime);
            continue;
        }
        // The actor stays without a view, and the next call tries again.
        if (!scene->player) continue;
        engine::SceneObject& object = scene->player->Instantiate(scene->playerRoot.Get());
        object.Transform().SetPosition({});
        object.SetActive(true);
        actorViewMap_[actor->id] = std::make_unique<ActorView>(object, gameView_, actor);
        // The view must already be in the map, so that TryGetView() finds it during this call and
        // the event.
        actor->SendStateToView();
        gameView_.gameLogic.Dispatcher().Dispatch(EventsDef::OnActorInit);
        if (actor->isHomeCourt && scene->followTrans) scene->followTrans->target = &object;
    }
}

void ActorViewMgr::FinishRuns(float deltaTime) {
    for (const auto& [id, view] : actorViewMap_) view->FinishRun(deltaTime);
}

void ActorViewMgr::OnSingleFinish(const FinishState& finishState) {
    for (const auto& [id, view] : actorViewMap_) view->OnSingleFinish(finishState);
}

void ActorViewMgr::OnAllFinish(bool isInRally) {
    for (const auto& [id, view] : actorViewMap_) view->OnAllFinish(isInRally);
}

ActorView* ActorViewMgr::TryGetView(std::int64_t actorId) const {
    const auto found = actorViewMap_.find(actorId);
    return found == actorViewMap_.end() ? nullptr : found->second.get();
}

ActorView* ActorViewMgr::GetOpponentView(bool isHomeCourt) const {
    // GetHomeView() passes false, so this picks the first view on the home side.
    for (const auto& [id, view] : actorViewMap_)
        if (view->IsHomeCourt() != isHomeCourt) return view.get();
    return nullptr;
}
