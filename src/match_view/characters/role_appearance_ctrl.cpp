#include "match_view/characters/role_appearance_ctrl.h"

#include "config/tables/equip_1.h"
#include "config/tables/fashion.h"
#include "core/app.h"
#include "core/utils/json_helper.h"
#include "engine/draw/camera.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"
#include "match/actors/actor.h"
#include "match/player_facts.h"
#include "match_view/characters/person_look.h"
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

// Returns the table row of the equipment in a slot, or null if the slot is empty. Also returns null
// for the slots of coaches, because a coach has no model that the character could wear.
const Configs::Equip1* WornRow(Configs::EquipPart slot, int id) {
    using enum Configs::EquipPart;
    if (id == 0 || slot == Coach1 || slot == Coach2 || slot == Coach3) return nullptr;
    return Equip1Manager::Get(id);
}

}  // namespace

void RoleAppearanceCtrl::OnCreated() {
    if (badTip) {
        badTip->SetActive(false);
        badTip->Transform().SetLocalScale({badTipScale, badTipScale, badTipScale});
    }
    if (blinkVfx) blinkVfx->Stop();
    if (downVfx) downVfx->Stop();
}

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
    return !actor_ || actor_->isHomeCourt;
}

void RoleAppearanceCtrl::OnModel(const engine::AssetRef<ViewTemplate>& model) {
    if (!model || !actor_) return;
    SceneObject& object = model->Instantiate(actorRoot.Get());
    object.Transform().SetLocalPosition({});
    object.Transform().SetLocalRotation({});
    object.Transform().SetLocalScale({});
    actorGo = &object;
    boneCtrl = object.Get<BoneCtrl>();
    animator = object.Get<engine::Animator>();
    if (boneCtrl) badmintonView = boneCtrl->ballObj;
    if (badmintonView) badmintonView->SetActive(false);
    InitAnimation();
    if (!boneCtrl || !actor_) return;
    if (actor_->actorInfo.prefabPath.empty()) InitSkins();
    InitEquips();
    InitFVX();
}

void RoleAppearanceCtrl::InitAnimation() {
    JsonHelper::LoadJson<ActorAni>(this, RoleAssetHelper::GetRoleAnimJson(actor_->GetSexType()),
                                   [this](const ActorAni& list) {
                                       if (animator && onAniInitFinish_)
                                           onAniInitFinish_(list, *animator);
                                   });
}

void RoleAppearanceCtrl::InitSkins() {
    const int sex = actor_->GetSexType();
    boneCtrl->ReplacePart(
        ActorPart::Body, RoleAssetHelper::GetPartPath(sex, ActorPart::Body, true, "body01"),
        [this, life = GetLife()](SceneObject& body) {
            if (!life.Ended() && actor_ && actor_->IsRobot())
                ApplyAvatarLook(*boneCtrl, body, actor_->actorInfo.avatarData.avatarId);
        });
    if (!PlayerFacts::Current().HasCharacterStage()) return;
    for (const auto& [fashionPart, id] : actor_->actorInfo.skinDic) {
        const ActorPart part = ConvertFashionPartToActorPart(fashionPart);
        std::string model;
        if (fashionPart == Configs::FashionPart::Shoes) {
            if (const Configs::Equip1* row = Equip1Manager::Get(id)) model = row->Path;
        } else if (const Configs::Fashion* row = FashionManager::Get(id)) {
            model = row->Path;
        }
        boneCtrl->ReplacePart(part, RoleAssetHelper::GetPartPath(sex, part, true, model));
    }
}

void RoleAppearanceCtrl::InitEquips() {
    for (const auto& [slot, id] : actor_->actorInfo.wearEquipDic) {
        const Configs::Equip1* row = WornRow(slot, id);
        if (!row || row->Part == Configs::EquipPart::Bottle ||
            row->Part == Configs::EquipPart::ProteinPowder)
            continue;
        const ActorPart part = EquipModels::GetActorPartByEquipId(id);
        boneCtrl->ReplacePart(part, EquipModels::GetEquipModelPath(id, true, actor_->GetSexType()),
                              [this, life = GetLife(), part](SceneObject& worn) {
                                  if (!life.Ended() && part == ActorPart::Racket)
                                      racketHitPoint_ = worn.Find("Prop_R/hitPoint");
                              });
    }
}

void RoleAppearanceCtrl::InitFVX() {
    LoadAsset<ViewTemplate>(this, SmashEffect, [this](const auto& effect) {
        if (!effect || !boneCtrl) return;
        SceneObject& object = effect->Instantiate(boneCtrl->racketRoot.Get());
        object.Transform().SetLocalPosition({});
        object.Transform().SetLocalRotation({});
        object.Transform().SetLocalScale({1, 1, 1});
        smashVfx_ = object.GetInChildren<engine::ParticleSystem>(true);
        if (smashVfx_) smashVfx_->Stop();
    });
}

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
    if (smashVfx_ && ShotTypeHelper::IsSmash(shotType)) smashVfx_->Play();
    if (landing_) landing_->Finish();
    landing_ = nullptr;
    if (shotType != ShotType::Fly_Smash) return;
    ShowBlink();
    landing_ = App::Instance->timerSystem->GetTimer(
        GetLife(),
        [this] {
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
    if (sweat && sweat->Transform().LocalPosition() != position)
        sweat->Transform().SetLocalPosition(position);
}

void RoleAppearanceCtrl::OnLateFrame() {
    if (hitBone && racketHitPoint_)
        hitBone->Transform().SetPosition(racketHitPoint_->Transform().Position());
    const engine::Camera* camera = engine::Camera::Main();
    if (!badTip || !badTip->ActiveSelf() || !camera) return;
    const Vector3 toCamera = camera->Transform().Position() - badTip->Transform().Position();
    badTip->Transform().SetRotation(engine::Quaternion::Look(toCamera) *
                                    engine::Quaternion::AngleAxis(90, {1, 0, 0}));
}
