// The player's character behind the panels of the lobby, in the clothes and equipment that the
// player wears. Moves the camera to the view that the current page needs. During a match, the match
// controls the camera. Other modules use this class through ui/framework/character_stage.h.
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
    engine::Vector3 position, rotation;  // the camera's position, and its rotation in degrees
};
BOOST_DESCRIBE_STRUCT(ShowTargetConfig, (), (lookatType, position, rotation))

class UIRTPanel : public engine::Component, public CharacterStage {
  public:
    std::vector<ShowTargetConfig> lookAtConfigs;
    float FOV = 70;            // in degrees, see Camera::fieldOfView
    bool isDebugMode = false;  // for developers: applies changes of FOV in each frame

    // Loads the only instance if it does not exist yet. Calls `done` when it exists, and also if it
    // can't be loaded.
    static void Create(std::function<void()> done);
    static UIRTPanel* GetInstance();
    // Returns whether the character and everything that it wears are loaded.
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
    // ExtraHeight() when the camera was placed. If the value has changed, the window was resized
    // and the camera is placed again.
    float shownExtraHeight_ = 0;
    bool isInGame_ = false;

    engine::Ref<BoneCtrl> actorBoneCtrl_;  // null until the character is loaded
    engine::Ref<PlayAnimationSample> playSample_;
    std::map<ActorPart, std::string> waitToLoadParts_;
};
