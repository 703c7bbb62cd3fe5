/*
 * On the player's own hit, feeds a preview of the shot to the ring's material as shader values,
 * then runs the predicted flight to its landing to draw the line and place the ring. A hit by
 * another actor clears both. The marks are hidden by scaling them to zero, not by removing them,
 * so the next own hit has to scale the ring up again. Without a scene, nothing is shown.
 */
#include "match_view/views/rv_auxiliary_show.h"

#include "core/app.h"
#include "engine/draw/shapes.h"
#include "match/flight/flight_prediction.h"
#include "match/rally/game_logic.h"
#include "match_view/rings/shot_preview.h"
#include "match_view/scene/draw_cylinder_outline.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"
#include "match_view/views/rv_game_view.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

// Bounds the loop in DrawFlight(). A flight that needs more steps ends its line there and leaves
// the ring where it was.
constexpr int MaxLinePoints = 1000;

// Returns the area in which the player's shot must land: the service box or the opponent's half.
Fix64Bounds TargetArea(const RVGameLogic& logic, ShotType shotType) {
    const BadmintonBaseConfig& config = logic.gameData.baseConfig;
    if (shotType == ShotType::Serve)
        return config.GetServeEffectBounds(true, logic.statisticsMgr.IsServeLeft(true));
    // The opponent's half is the one with the larger z. On a court 12 long and centred on z = 0,
    // the area is centred on z = 3 and 6 long, so it reaches from 0 to 6.
    const Fix64_3& center = config.courtData.venueBounds.Center();
    const Fix64_3& size = config.courtData.venueBounds.Size();
    return {{center.x, center.z + size.z * Fix64::Quarter}, {size.x, size.z * Fix64::Half}};
}

}  // namespace

RVAuxiliaryShow::RVAuxiliaryShow(RVGameView& gameView, RVGameScene& scene)
    : gameView_(gameView), scene_(&scene) {
    if (scene.downShowGo) ring_ = scene.downShowGo->Get<LandingRing>();
    ClearAll();
}

// Single numbers travel in x, with zeros in the other components. Without a ring this does
// nothing, so callers needn't check.
void RVAuxiliaryShow::SetOnRing(std::string_view property, Vector3 value) {
    if (ring_) ring_->OwnMaterial().SetVector(property, {value.x, value.y, value.z, 0});
}

void RVAuxiliaryShow::OnHit(const HitInfo& hitInfo) {
    const ActorView* player = gameView_.actorViewMgr.GetHomeView();
    // Comes before the check of scene_, because ClearAll() makes that check itself.
    if (!player || player->ActorLogic().id != hitInfo.hitActorID) return ClearAll();
    if (!scene_) return;
    const BadmintonBaseConfig& config = gameView_.gameLogic.gameData.baseConfig;
    const ShotPreview preview = PreviewShot(config, hitInfo, player->ActorLogic());
    const Fix64Bounds target = TargetArea(gameView_.gameLogic, hitInfo.shotType);
    SetOnRing("_BoundsMin", Vector3(target.Min()));
    SetOnRing("_BoundsMax", Vector3(target.Max()));
    SetOnRing("_Radius", {preview.radius, 0, 0});
    SetOnRing("_IsShowLine", {preview.netRisk == NetRisk::Some ? 1.0f : 0.0f, 0, 0});
    SetOnRing("_UseMaterialRate", {static_cast<float>(preview.netRisk) / 2, 0, 0});
    // The ring lies where the shuttle would land without a net. NetRisk doesn't tell whether this
    // shot crosses the net: most of those with some risk do.
    const bool isStopped = PredictLanding(config, hitInfo).z < config.courtData.netCenterZ;
    SetOnRing("_IsStopped", {isStopped ? 1.0f : 0.0f, 0, 0});
    // Undoes the zero scale from ClearAll().
    if (scene_->downShowGo) scene_->downShowGo->Transform().SetLocalScale({1, 1, 1});
    if (App::Instance->isDebugModel) ShowCubes(preview);
    DrawFlight(hitInfo);
}

// Needs scene_, which OnHit() has checked. Starts from the current state of the simulated shuttle,
// so that state must already belong to the new shot.
void RVAuxiliaryShow::DrawFlight(const HitInfo& hitInfo) {
    const RVGameLogic& logic = gameView_.gameLogic;
    PredictedFlight flight{logic.badmintonLogic.curPosition, logic.badmintonLogic.curVelocity};
    scene_->drawMgr->ResetBadmintonLine();
    for (int i = 0; i < MaxLinePoints; ++i) {
        const bool hasLanded = flight.Step(logic.gameData.baseConfig, hitInfo.shotType);
        // The point is drawn before the check for landing, so the line includes the landing point.
        scene_->drawMgr->DrawBadmintonLine(Vector3(flight.position));
        if (!hasLanded) continue;
        if (scene_->downShowGo)
            scene_->downShowGo->Transform().SetPosition(Vector3(flight.position.ProjectXZ()));
        return;
    }
}

// Removes only the line. The ring keeps its place until ClearAll().
void RVAuxiliaryShow::OnBadmintonOverNet() {
    const ActorView* player = gameView_.actorViewMgr.GetHomeView();
    if (scene_ && player && !player->ActorLogic().IsOpponentHitting())
        scene_->drawMgr->DisapearBadmintonLine();
}

void RVAuxiliaryShow::ClearAll() {
    if (!scene_) return;
    for (const auto& marker : {scene_->downShowGo, scene_->downPointGo})
        if (marker) marker->Transform().SetLocalScale({});
    scene_->drawMgr->ClearBadmintonLine();
}

// The simulated hits take the indices from 0 on, and 7 and 8 mark the corners of the landing area.
// More than seven simulated hits would move the corner cubes.
void RVAuxiliaryShow::ShowCubes(const ShotPreview& preview) {
    SetCubePosition(7, preview.landingMin);
    SetCubePosition(8, preview.landingMax);
    for (int i = 0; i < static_cast<int>(preview.simulateHits.size()); ++i)
        if (preview.simulateHits[i].hasLanded) SetCubePosition(i, preview.simulateHits[i].position);
}

void RVAuxiliaryShow::SetCubePosition(int index, const Fix64_3& position) {
    static constexpr engine::Color Colors[] = {
        {1, 0, 0}, {1, 0.5f, 0},   {1, 0.92156863f, 0.015686275f}, {0, 1, 0}, {0, 1, 1},
        {0, 0, 1}, {0.5f, 0, 0.5f}};
    engine::Ref<SceneObject>& cube = cubes_[index];
    // A cube is created when its index is first used, and later shots move the same one. Indices 7
    // and 8 lie beyond the seven colours and keep the shape's default colour.
    if (!cube) {
        cube = &SceneObject::Create(std::to_string(index), &scene_->Object());
        cube->Transform().SetLocalScale({0.1f, 0.1f, 0.1f});
        auto& shape = cube->AddComponent<engine::BoxShape>();
        if (index < static_cast<int>(std::size(Colors))) shape.color = Colors[index];
    }
    cube->Transform().SetPosition(Vector3(position));
}
