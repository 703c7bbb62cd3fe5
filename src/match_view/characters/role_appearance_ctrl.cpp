/*
 * Builds a character's visible body in steps that each wait for the one before. BindActor stores
 * the actor and requests the model, OnModel attaches it and collects its parts, and from there the
 * animation list, the clothes and the smash effect are requested. Results can arrive late or not
 * at all, so the methods test the parts they use and do nothing when one is missing. Once per
 * frame, OnLateFrame makes the hit node follow the racket and turns the bad shot tip to the
 * camera.
 */
#include "match_view/characters/role_appearance_ctrl.h"

#include "config/tables/equip_1.h"
#include "core/app.h"
#include "core/utils/json_helper.h"
#include "engine/draw/camera.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"
#include "match/actors/actor.h"
#include "match_view/characters/dress_actor.h"
#include "match_view/load_asset.h"

using engine::SceneObject;
using engine::Vector3;
using engine::ViewTemplate;

COMPONENT(RoleAppearanceCtrl);

namespace {

constexpr Vector3 FarPosition{0, -999, 0};
constexpr float LandingDelay = 0.43f;  // seconds from a jump smash to the landing
constexpr const char* SmashEffect =
    "AssetRaw/Art/Effects/FX_prefabs/FX_jn_qiupaifenwei/FX_jn_qiupaifenwei.prefab";

}  // namespace

// The tip and the effects may be active in the template, so they are switched off here until a
// Show method or a landing needs them.
void RoleAppearanceCtrl::OnCreated() {
    if (badTip) {
        badTip->SetActive(false);
        badTip->Transform().SetLocalScale({badTipScale, badTipScale, badTipScale});
    }
    if (blinkVfx) blinkVfx->Stop();
    if (downVfx) downVfx->Stop();
}

// The actor and the callback are stored before the load is requested, because OnModel and
// InitAnimation read them. A robot with a prefab path of its own uses that model instead of the
// one for its sex.
void RoleAppearanceCtrl::BindActor(const Actor& actor, OnAniInitFinish onAniInitFinish) {
    actor_ = &actor;
    onAniInitFinish_ = std::move(onAniInitFinish);
    std::string path = RoleAssetHelper::GetActorBipPath(actor.GetSexType(), true);
    if (actor.IsRobot() && !actor.actorInfo.prefabPath.empty()) {
        path = actor.actorInfo.prefabPath;
        engine::Log::Info("Character", "机器人模型路径：{}", path);
    }
    LoadAsset<ViewTemplate>(this, path, [this](const auto& model) { OnModel(model); });
}

bool RoleAppearanceCtrl::IsHomeCourt() const {
    // A character without an actor counts as a home player, so SideColor leaves its shape
    // unchanged.
    return !actor_ || actor_->isHomeCourt;
}

void RoleAppearanceCtrl::OnModel(const engine::AssetRef<ViewTemplate>& model) {
    // The actor is held by a Ref and may be gone by the time the model arrives.
    if (!model || !actor_) return;
    SceneObject& object = model->Instantiate(actorRoot.Get());
    object.Transform().SetLocalPosition({});
    object.Transform().SetLocalRotation({});
    // The empty vector is a scale of zero, which keeps the model invisible. Nothing in this class
    // enlarges it again, so whoever takes over the animator has to do that.
    object.Transform().SetLocalScale({});
    actorGo = &object;
    boneCtrl = object.Get<BoneCtrl>();
    animator = object.Get<engine::Animator>();
    if (boneCtrl) badmintonView = boneCtrl->ballObj;
    if (badmintonView) badmintonView->SetActive(false);
    InitAnimation();
    if (!boneCtrl || !actor_) return;
    // The racket may arrive after this component has ended. The callback therefore holds its own
    // copy of the life and checks it before it touches a member.
    DressActor(*boneCtrl, actor_->actorInfo, actor_->GetSexType(), true,
               [this, life = GetLife()](const SceneObject& racket) {
                   if (!life.Ended()) racketHitPoint_ = racket.Find("Prop_R/hitPoint");
               });
    InitFVX();
}

// Needs a bound actor, which OnModel has checked. Without an animator on the model,
// onAniInitFinish_ is not called.
void RoleAppearanceCtrl::InitAnimation() {
    JsonHelper::LoadJson<ActorAni>(this, RoleAssetHelper::GetRoleAnimJson(actor_->GetSexType()),
                                   [this](const ActorAni& list) {
                                       if (animator && onAniInitFinish_)
                                           onAniInitFinish_(list, *animator);
                                   });
}

void RoleAppearanceCtrl::InitFVX() {
    LoadAsset<ViewTemplate>(this, SmashEffect, [this](const auto& effect) {
        // boneCtrl is tested again because the model may have been removed while the effect was
        // loading.
        if (!effect || !boneCtrl) return;
        SceneObject& object = effect->Instantiate(boneCtrl->racketRoot.Get());
        object.Transform().SetLocalPosition({});
        object.Transform().SetLocalRotation({});
        object.Transform().SetLocalScale({1, 1, 1});
        smashVfx_ = object.GetInChildren<engine::ParticleSystem>(true);
        // The effect stays on the racket and waits, stopped, until TryShowSmashSt plays it.
        if (smashVfx_) smashVfx_->Stop();
    });
}

// A call before the model is loaded has no effect and is not repeated later.
void RoleAppearanceCtrl::LoadBottlePartEquip() {
    if (!actor_ || !boneCtrl) return;
    for (const auto& [slot, id] : actor_->actorInfo.wearEquipDic) {
        const Configs::Equip1* row = WornRow(slot, id);
        if (row && row->Part == Configs::EquipPart::Bottle)
            boneCtrl->ReplacePart(ActorPart::Bottle,
                                  EquipModels::GetEquipModelPath(id, true, actor_->GetSexType()));
    }
}

void RoleAppearanceCtrl::RemoveBottlePartEquip() {
    if (boneCtrl) boneCtrl->RemovePart(ActorPart::Bottle);
}

void RoleAppearanceCtrl::ShowBadTip() {
    if (!badTip) return;
    // Each call starts its own timer. A tip that is shown again is therefore hidden by the timer of
    // the first call, a little too early.
    App::Instance->timerSystem->GetTimer(
        GetLife(), [this] { badTip->SetActive(false); }, badTipShowTime);
    badTip->SetActive(true);
}

void RoleAppearanceCtrl::TryShowSmashSt(ShotType shotType) {
    // Any kind of smash plays the racket effect, but only Fly_Smash goes on to the blink and the
    // landing.
    if (smashVfx_ && ShotTypeHelper::IsSmash(shotType)) smashVfx_->Play();
    // Each new shot, whatever its type, ends a landing that is still pending, so there is at most
    // one at a time.
    if (landing_) landing_->Finish();
    landing_ = nullptr;
    if (shotType != ShotType::Fly_Smash) return;
    ShowBlink();
    landing_ = App::Instance->timerSystem->GetTimer(
        GetLife(),
        [this] {
            // The task is forgotten once it has run, so the next shot does not finish it a second
            // time.
            landing_ = nullptr;
            if (downVfx) downVfx->Play();
        },
        LandingDelay);
}

void RoleAppearanceCtrl::ShowBlink() {
    if (blinkVfx) blinkVfx->Play();
}

void RoleAppearanceCtrl::ShowSweat(bool isShow) {
    // The effect is moved out of sight, not hidden, so that it keeps running.
    const Vector3 position = isShow ? Vector3() : FarPosition;
    // The position is written only when it changes, so repeated calls with the same value cost
    // little.
    if (sweat && sweat->Transform().LocalPosition() != position)
        sweat->Transform().SetLocalPosition(position);
}

void RoleAppearanceCtrl::OnLateFrame() {
    if (hitBone && racketHitPoint_)
        hitBone->Transform().SetPosition(racketHitPoint_->Transform().Position());
    const engine::Camera* camera = engine::Camera::Main();
    if (!badTip || !badTip->ActiveSelf() || !camera) return;
    const Vector3 toCamera = camera->Transform().Position() - badTip->Transform().Position();
    // Look points the z axis at the camera. The quarter turn about x is applied first, so it is
    // the tip's y axis that ends up facing the camera.
    badTip->Transform().SetRotation(engine::Quaternion::Look(toCamera) *
                                    engine::Quaternion::AngleAxis(90, {1, 0, 0}));
}
