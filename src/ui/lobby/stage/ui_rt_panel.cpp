/*
 * Keeps one character stage alive behind the lobby, dresses the character and moves the camera.
 * Create() loads the stage, and OnCreated() registers it as the current one and loads the
 * character as soon as the player's sex is known. Parts requested before that are kept in a
 * waiting list and put on when the skeleton has arrived. ShowCamera() computes a target for the
 * camera, which OnFrame() then approaches in small steps. EnterGame() hands the camera over to the
 * match and takes it back.
 */
#include "ui/lobby/stage/ui_rt_panel.h"

#include <algorithm>

#include "assets/assets_manager.h"
#include "config/tables/fashion.h"
#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "core/events/event_dispatcher.h"
#include "core/events/player_events.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/growth/skin_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/draw/screen.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/tasks/log.h"
#include "match_view/characters/bone_ctrl.h"
#include "match_view/characters/play_animation_sample.h"
#include "match_view/scene/rv_game_scene.h"

using Configs::EquipPart;
using engine::Quaternion, engine::Vector3;

COMPONENT(UIRTPanel);

namespace {

int PlayerSex() {
    return Datas().userData->sexType;
}
bool HasChosenSex() {
    return PlayerSex() == 0 || PlayerSex() == 1;
}

// Screens with the ratio 9 : 16 are 1334 canvas units high. Returns by how much this screen is
// higher, or 0 if it is not. No phone exceeds the limit, but the game's window can be narrower: the
// camera would come too close to the character.
float ExtraHeight() {
    constexpr float Limit = 500;
    const engine::Vector2 size = engine::Screen::Size();
    // The canvas is 750 units wide. A screen of 1080 x 2400 pixels is 750 * 2400 / 1080 = 1667
    // units high, so the result is about 333. A screen of 750 x 1334 gives 0.
    return std::clamp(750 * size.y / size.x - 1334, 0.0f, Limit);
}

engine::Ref<UIRTPanel>& CurrentStage() {
    struct Stage {
        engine::Ref<UIRTPanel> panel;
    };
    return engine::Engine::Part<Stage>().panel;
}

}  // namespace

UIRTPanel* UIRTPanel::GetInstance() {
    return CurrentStage().Get();
}

void UIRTPanel::Create(std::function<void()> done) {
    if (GetInstance()) return done();
    AssetsManager::Load(
        Datas().userData.get(), "AssetRaw/Prefabs/Others/UIRTPanel.prefab",
        [done](const engine::AssetRef<engine::ViewTemplate>& stage) {
            // Checked again, because several calls of Create() can be loading at the same time.
            // The first to finish creates the stage, and the others find it and just call `done`.
            if (stage && !GetInstance()) stage->Instantiate();
            done();
        },
        [done](const std::string&) { done(); });
}

void UIRTPanel::OnCreated() {
    CurrentStage() = this;
    CharacterStage::Use(this);
    root_ = Object().Find("root");
    rotationActor_ = Object().Find("root/CharacterPos");
    initialRotation_ = rotationActor_->Transform().LocalRotation();
    rtCam_ = engine::Camera::Main();
    // Remembers where the camera stood before any page moved it. ShowCamera(None) returns it to
    // this place.
    if (rtCam_) {
        basePosition_ = rtCam_->Transform().Position();
        baseRotation_ = rtCam_->Transform().Rotation();
    }
    // If the list contains a type twice, the later entry wins.
    for (const ShowTargetConfig& config : lookAtConfigs) lookatMap_[config.lookatType] = config;
    Transform().SetLocalPosition({});
    EventDispatcher& events = Events();
    // The model depends on the sex, so a player who has not chosen yet gets no character until the
    // event arrives.
    if (HasChosenSex())
        OnLoadActor();
    else
        events.Register(EventsDef::PLAYER_SEX_UPDATE, this, &UIRTPanel::OnLoadActor);
    events.Register(EventsDef::ON_EQUIP_WEAR, this, &UIRTPanel::OnChangeEquip);
}

void UIRTPanel::OnDestroyed() {
    // An instance that is no longer the current one must not clear the registration of its
    // successor.
    if (CurrentStage() != this) return;
    CurrentStage() = {};
    CharacterStage::Use(nullptr);
}

void UIRTPanel::OnLoadActor() {
    // The event may be sent again later, and a second call would put another character on the
    // stage.
    Events().Unregister(EventsDef::PLAYER_SEX_UPDATE, this, &UIRTPanel::OnLoadActor);
    AssetsManager::Load(
        this, RoleAssetHelper::GetActorBipPath(PlayerSex(), false),
        [this](const engine::AssetRef<engine::ViewTemplate>& skeleton) {
            if (!skeleton) return;
            engine::SceneObject& actor = skeleton->Instantiate(rotationActor_.Get());
            actorBoneCtrl_ = &actor.GetOrAdd<BoneCtrl>();
            playSample_ = actor.Get<PlayAnimationSample>();
            // The order matters: the body comes first, then the skins, then the equipment. Parts
            // that were requested during the load come last, so that they replace what the
            // player's data says.
            ChangePart(ActorPart::Body,
                       RoleAssetHelper::GetPartPath(PlayerSex(), ActorPart::Body, false, "body01"));
            InitWearSkin();
            InitWearEquip();
            for (const auto& [part, path] : std::exchange(waitToLoadParts_, {}))
                actorBoneCtrl_->ReplacePart(part, path);
        });
}

bool UIRTPanel::IsDressed() const {
    return actorBoneCtrl_ && !actorBoneCtrl_->IsDressing();
}

void UIRTPanel::ChangePart(ActorPart part, const std::string& path) {
    if (actorBoneCtrl_)
        actorBoneCtrl_->ReplacePart(part, path);
    else
        waitToLoadParts_[part] = path;
}

void UIRTPanel::RemovePart(ActorPart part) {
    if (actorBoneCtrl_) actorBoneCtrl_->RemovePart(part);
}

void UIRTPanel::ChangeSkinPart(int skinId) {
    const Configs::Fashion* const fashion = FashionManager::Get(skinId);
    if (!fashion) return;
    const ActorPart part = SkinData::GetFashionPartByFashionId(skinId);
    ChangePart(part, RoleAssetHelper::GetPartPath(PlayerSex(), part, false, fashion->Path));
}

// On the stage, the character holds either the racket or the bottle.
void UIRTPanel::ChangEquipPart(int equipId) {
    const ActorPart part = EquipHelper::GetActorPartByEquipId(equipId);
    if (part == ActorPart::None) return;
    if (part == ActorPart::Racket) RemovePart(ActorPart::Bottle);
    if (part == ActorPart::Bottle) RemovePart(ActorPart::Racket);
    ChangePart(part, EquipHelper::GetEquipModelPath(equipId, false, PlayerSex()));
}

void UIRTPanel::InitWearSkin() {
    for (const auto& [part, id] : Datas().skinData->equippedSkins) ChangeSkinPart(id);
}

void UIRTPanel::WearEquips(bool isBottleView) {
    for (const auto& [part, id] : Datas().equipsData->equipMap) {
        // Ids of 0 or less stand for empty slots, and coaches are not part of the character.
        if (id <= 0 || part == EquipPart::Coach1 || part == EquipPart::Coach2 ||
            part == EquipPart::Coach3)
            continue;
        engine::Log::Info("Stage", "[Equip] id: {}", id);
        // Racket and bottle remove each other in ChangEquipPart(). If the bottle view did not
        // leave out the racket, the order of the map would decide which of them stays.
        const bool isSeen = isBottleView
                                ? part != EquipPart::Racket && part != EquipPart::ProteinPowder
                                : !EquipHelper::IsConsumable(part);
        if (isSeen) ChangEquipPart(id);
    }
}

void UIRTPanel::OnChangeEquip(EquipPart part) {
    if (!EquipHelper::IsConsumable(part)) ChangEquipPart(Datas().equipsData->GetCurEquipId(part));
}

void UIRTPanel::ResetRotation() {
    rotationActor_->Transform().SetLocalRotation(initialRotation_);
}

void UIRTPanel::SetBottleRotationY() {
    rotationActor_->Transform().SetLocalEuler({0, 223, 0});
}

void UIRTPanel::PlaceCamera(const Vector3& position, const Quaternion& rotation) const {
    if (!rtCam_) return;
    rtCam_->Transform().SetPosition(position);
    rtCam_->Transform().SetRotation(rotation);
}

void UIRTPanel::ShowCamera(ShowCameraLookatType lookatType) {
    using enum ShowCameraLookatType;
    if (lookatType == None) return PlaceCamera(basePosition_, baseRotation_);
    curLookAtType_ = lookatType;
    // Stored even if no view is found for this type. Otherwise OnFrame() would call this method
    // again in each frame.
    shownExtraHeight_ = ExtraHeight();
    if (rtCam_) rtCam_->fieldOfView = FOV;
    const auto found = lookatMap_.find(lookatType);
    if (found == lookatMap_.end()) return;
    // On a high screen, the camera is tilted. If only the lower end of the screen is covered, this
    // moves the character down, closer to the buttons. On other pages, it moves the character up,
    // so that the page covers less of it. Shoes stay in the middle.
    Vector3 position = found->second.position, turn = found->second.rotation;
    const bool isOnBottom = lookatType == Main || lookatType == Fashion || lookatType == Exercise ||
                            lookatType == Result;
    float tilt = isOnBottom ? -5.1f : 5.1f;  // in degrees, on a screen that is 333 units higher
    // 1 on a screen that is 333 units higher, and about 1.5 at the limit of 500. There, the main
    // view is tilted by -7.7 degrees and its position is scaled to 64 percent. On a screen without
    // extra height, the configured view stays unchanged.
    const float extra = ExtraHeight() / 333;
    if (lookatType == Shoe) tilt = 0;
    if (isOnBottom) {
        // The camera also comes closer, straight towards the character's feet, so that these stay
        // above the buttons.
        position = position * (1 - 0.24f * extra);
    }
    if (lookatType == ResultLv) {
        // The camera also comes closer, so that the character fills the space above the rewards.
        position.z += 0.8f * extra;
        // Leaves about 3.6 of the 5.1 degrees, because coming closer already changes the picture.
        tilt *= 0.7f;
    }
    turn.x += tilt * extra;
    // A zero vector means that no view has been shown yet. The first view is taken at once, and
    // OnFrame() glides to the later ones.
    const bool isFirst = targetPosition_ == Vector3();
    targetPosition_ = position;
    targetRotation_ = Quaternion::FromEuler(turn);
    if (isFirst) PlaceCamera(targetPosition_, targetRotation_);
}

void UIRTPanel::OnFrame() {
    if (isInGame_ || !rtCam_ || curLookAtType_ == ShowCameraLookatType::None) return;
    if (isDebugMode || shownExtraHeight_ != ExtraHeight()) ShowCamera(curLookAtType_);
    // Each frame covers a fifth of the remaining way: a distance of 10 shrinks to 8, then to 6.4,
    // and to about 1.1 after ten frames. The camera thus starts fast and slows down near the
    // target.
    constexpr float Part = 0.2f;
    const engine::Transform& camera = rtCam_->Transform();
    PlaceCamera(camera.Position() + (targetPosition_ - camera.Position()) * Part,
                Nlerp(camera.Rotation(), targetRotation_, Part));
}

void UIRTPanel::EnterGame(bool isEnterGame, bool force) {
    if (isEnterGame == isInGame_ && !force) return;
    // The brain is active just during a match, so that it does not compete with PlaceCamera() in
    // the lobby.
    if (auto* brain = rtCam_ ? rtCam_->Object().Get<engine::CameraBrain>() : nullptr)
        brain->SetEnabled(isEnterGame);
    root_->SetActive(!isEnterGame);
    // Jumps to the last target, since gliding there from the match's camera would be visible as a
    // long sweep.
    if (!isEnterGame) PlaceCamera(targetPosition_, targetRotation_);
    if (RVGameScene* scene = RVGameScene::GetInstance()) scene->EnterGame(isEnterGame);
    isInGame_ = isEnterGame;
}

void UIRTPanel::Play(StageClip clip) {
    using Start = void (PlayAnimationSample::*)();
    // The value of StageClip is the index into this list, so both must keep the same order. at()
    // throws if a clip has no entry here.
    static const std::vector<Start> Clips = {&PlayAnimationSample::PlayIdle,
                                             &PlayAnimationSample::PlayStaticIdle,
                                             &PlayAnimationSample::PlayIdle2Racket2Racket,
                                             &PlayAnimationSample::PlayRacket,
                                             &PlayAnimationSample::PlayRacket2Idle2Idle,
                                             &PlayAnimationSample::PlayShoes,
                                             &PlayAnimationSample::PlayBottle,
                                             &PlayAnimationSample::PlayWin,
                                             &PlayAnimationSample::PlayLose};
    // Requests that come before the character is loaded are dropped, not repeated later.
    if (playSample_) std::invoke(Clips.at(static_cast<std::size_t>(clip)), *playSample_);
}

void UIRTPanel::PlayTrain(int trainId) {
    if (playSample_) playSample_->PlayTrain(trainId);
}
