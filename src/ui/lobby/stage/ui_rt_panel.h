// The player's character behind the panels of the lobby: dressed as he is, seen from where the
// present page wants it. A match takes the camera and gives it back. Others reach it through
// ui/framework/character_stage.h.
#pragma once

#include <boost/describe/enum.hpp>
#include <map>

#include "engine/draw/virtual_camera.h"
#include "match/actors/actor_part.h"
#include "ui/framework/character_stage.h"

class BoneCtrl;
class PlayAnimationSample;
enum class Tab : int;

BOOST_DESCRIBE_ENUM(ShowCameraLookatType, None, Main, Fashion, Equip, Result, Shoe, Exercise,
                    Racket, ResultLv, Bottle, Coach)

struct ShowTargetConfig {
    ShowCameraLookatType lookatType = ShowCameraLookatType::None;
    engine::Vector3 position, rotation;  // of the camera; the rotation in degrees
};
BOOST_DESCRIBE_STRUCT(ShowTargetConfig, (), (lookatType, position, rotation))

class UIRTPanel : public engine::Component, public CharacterStage {
  public:
    std::vector<ShowTargetConfig> lookAtConfigs;
    float FOV = 70;            // on a screen of 9 : 16; taller ones see more above and below
    bool isDebugMode = false;  // follows changes of the configs

    // The one of this login; there is one at most. Calls back when it is there.
    static void Create(std::function<void()> done);
    static UIRTPanel* GetInstance();
    // Whether he is there, with all that he wears.
    bool IsDressed() const;

    void EnterGame(bool isEnterGame, bool force) override;
    void ShowCamera(ShowCameraLookatType lookatType) override;
    void SetActive(bool active) override { Object().SetActive(active); }
    engine::SceneObject* RotationActor() override { return rotationActor_.Get(); }
    void ResetRotation() override;
    void SetBottleRotationY() override;
    void ChangePart(ActorPart part, const std::string& path) override;
    void RemovePart(ActorPart part) override;
    void ChangeSkinPart(int skinId) override;
    void ChangEquipPart(int equipId) override;
    void InitWearSkin() override;
    void InitWearEquip() override { WearEquips(false); }
    void InitWearEquipWithBottle() override { WearEquips(true); }
    void Play(StageClip clip) override;
    void PlayTrain(int trainId) override;

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;
    BOOST_DESCRIBE_CLASS(UIRTPanel, (engine::Component), (lookAtConfigs, FOV, isDebugMode), (), ())

  private:
    void OnLoadActor();
    void OnChangeEquip(Configs::EquipPart part);
    void WearEquips(bool isBottleView);
    void PlaceCamera(const engine::Vector3& position, const engine::Quaternion& rotation) const;

    engine::Ref<engine::SceneObject> root_, rotationActor_;
    engine::Ref<engine::Camera> rtCam_;
    engine::Quaternion initialRotation_, baseRotation_, targetRotation_;
    engine::Vector3 basePosition_, targetPosition_;
    std::map<ShowCameraLookatType, ShowTargetConfig> lookatMap_;
    ShowCameraLookatType curLookAtType_ = ShowCameraLookatType::None;
    float shownTallness_ = 0;  // of the screen that the camera was placed for
    bool isInGame_ = false;

    engine::Ref<BoneCtrl> actorBoneCtrl_;  // none until the character is there
    engine::Ref<PlayAnimationSample> playSample_;
    std::map<ActorPart, std::string> waitToLoadParts_;
};
