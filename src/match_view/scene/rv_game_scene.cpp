/*
 * Switches the shared objects of a match on and off and finds trails, effects and the current view
 * for other code. A new scene registers itself in OnCreated(), which also builds the two managers
 * that OnAllFinish() relies on. The serve marker is loaded on first use: the wanted area is stored
 * at once, and UpdateMarker() applies it as soon as the object exists.
 */
#include "match_view/scene/rv_game_scene.h"

#include "core/app.h"
#include "engine/draw/light.h"
#include "engine/engine.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/cameras/virtual_camera_manager.h"
#include "match_view/load_asset.h"
#include "match_view/maps/map_loader.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

COMPONENT(followActor);
COMPONENT(RVGameScene);

namespace {

// Holds the scene that GetInstance() returns. Each new scene replaces the one before.
struct Latest {
    Ref<RVGameScene> scene;
};

}  // namespace

void followActor::UpdatePos() {
    if (!target) return;
    // Takes over only x. The node's own height and depth stay as they are, however the target
    // moves.
    const Vector3 own = Transform().Position();
    Transform().SetPosition({target->Transform().Position().x, own.y, own.z});
}

RVGameScene* RVGameScene::GetInstance() {
    return engine::Engine::Part<Latest>().scene.Get();
}

RVGameView* RVGameScene::CurView() {
    const RVGameScene* const scene = GetInstance();
    return scene ? scene->gameView.Get() : nullptr;
}

MapLoader* RVGameScene::GetMapLoader() const {
    return Object().GetInChildren<MapLoader>(true);
}

void RVGameScene::OnCreated() {
    engine::Engine::Part<Latest>().scene = this;
    engine::Clock::SetTargetFrameRate(60);
    audienceRegionalManager = std::make_unique<AudienceRegionalManager>(Object());
    // The constructor copies the scene's colours, so a later change of them does not reach the
    // flight line.
    drawMgr = std::make_unique<DrawCylinderOutline>(*this);
    if (clickDownTran) clickDownTran->Transform().SetPosition(maxDisPosition);
    ShowBadminton(false);
    if (hitEff) hitEff->Stop();
    if (smashEff) smashEff->Stop();
    if (landEff) landEff->Stop();
}

void RVGameScene::OnLateFrame() {
    if (followTrans) followTrans->UpdatePos();
}

void RVGameScene::ShowBadminton(bool isShow) {
    if (badminton) badminton->SetActive(isShow);
    if (badmintonShadow) badmintonShadow->SetActive(isShow);
}

engine::TrailRenderer* RVGameScene::SelectTrail(int index) {
    if (index >= static_cast<int>(trailList.size())) index = 0;
    engine::TrailRenderer* chosen = nullptr;
    for (int i = 0; i < static_cast<int>(trailList.size()); ++i) {
        // If the chosen entry itself is empty, the others are still hidden and the result is null.
        if (!trailList[i]) continue;
        trailList[i]->Object().SetActive(i == index);
        if (i == index) chosen = trailList[i].Get();
    }
    return chosen;
}

const HitType2Asset* RVGameScene::GetAsset(int qualityLevel, ShotType shotType) const {
    // The exact quality is tried on the whole list before 0 is. A shot of quality 2 with an entry
    // only for quality 0 gets that one. Among duplicates the first wins. The result points into
    // showAsset, so it must not be kept across changes to that list.
    for (const int quality : {qualityLevel, 0})
        for (const HitType2Asset& asset : showAsset)
            if (asset.qualityLevel == quality && asset.shotType == shotType) return &asset;
    return nullptr;
}

void RVGameScene::ChangeCameraType(CameraType type) {
    const Ref<VirtualCameraManager>& cameras = App::Instance->virtualCameraManager;
    if (type != CameraType::None && cameras) cameras->SwitchTo(type);
}

void RVGameScene::OnAllFinish() {
    ShowBadminton(false);
    // The markers are shrunk to nothing but stay active, so showing one again means setting its
    // scale.
    for (const Ref<SceneObject>& marker : {downPointGo, downShowGo})
        if (marker) marker->Transform().SetLocalScale({});
    drawMgr->ClearBadmintonLine();
    audienceRegionalManager->ClearRegional();
}

void RVGameScene::EnterGame(bool isEnterGame) {
    SceneObject* const light = SceneObject::FindActive("SceneLight");
    if (auto* source = light ? light->Get<engine::Light>() : nullptr)
        source->renderingLayerMask = isEnterGame ? 3 : 1;
}

void RVGameScene::ShowServeAssist(bool isLeftServe, ServeAssistType type) {
    const RVGameLogic* logic = BattleManager::GetInstance().Logic();
    if (!logic) return;
    const BadmintonBaseConfig& config = logic->gameData.baseConfig;
    const Fix64Bounds& area = config.GetServeEffectBounds(true, isLeftServe);
    Vector3 size(area.Size()), position(area.Center());
    size.y = 0.1f;
    // Both halves are cut from the box along z, with the opponent's side at greater z than the
    // net. In each case the length has to be set first, because the shift of the centre is half of
    // the new length.
    if (type == ServeAssistType::HalfNear) {
        // Unlike serves, returns may land between the net and the service box, so the marked area
        // begins at the net.
        size.z = position.z - static_cast<float>(config.courtData.netCenterZ);
        // The area now ends at the old centre of the box. With the net at 0 and that centre at 4,
        // the length is 4 and the new centre 2, so it covers 0 to 4.
        position.z -= size.z / 2;
    } else if (type == ServeAssistType::HalfFar) {
        // A box of length 4 around 4 covers 2 to 6. Its length becomes 2 and its centre 5, which
        // leaves 4 to 6.
        size.z /= 2;
        position.z += size.z / 2;
    }
    ShowServeAssist(size, position);
}

void RVGameScene::ShowServeAssist(Vector3 size, Vector3 position) {
    // An area that is already marked wins: a new one is ignored until HideServeAssist() has been
    // called.
    if (serveAssist_) return;
    serveAssist_ = {size, position};
    // While the object is loading, storing the area is enough, since the callback reads it at the
    // end. A second load would create a second marker.
    if (serveAssistGo_ || isServeAssistLoading_) return UpdateMarker();
    isServeAssistLoading_ = true;
    LoadAsset<engine::ViewTemplate>(this, "AssetRaw/Prefabs/Map/serveAssist.prefab",
                                    [this](const auto& marker) {
                                        // Cleared even after a failure, so that the next call can
                                        // try again.
                                        isServeAssistLoading_ = false;
                                        if (marker)
                                            serveAssistGo_ = &marker->Instantiate(extentRoot.Get());
                                        // If the marker was hidden during loading, serveAssist_ is
                                        // empty by now and the new object is deactivated at once.
                                        UpdateMarker();
                                    });
}

void RVGameScene::HideServeAssist() {
    serveAssist_.reset();
    UpdateMarker();
}

// Makes the object match serveAssist_. It can be called at any time, because it does nothing
// before the object exists.
void RVGameScene::UpdateMarker() {
    if (!serveAssistGo_) return;
    serveAssistGo_->SetActive(serveAssist_.has_value());
    serveAssistGo_->Transform().SetLocalScale(serveAssist_ ? serveAssist_->size : Vector3());
    if (serveAssist_) serveAssistGo_->Transform().SetPosition(serveAssist_->position);
}
