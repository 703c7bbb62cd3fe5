// The player's character on the stage of the lobby. Panels use it to move the camera, to change
// clothes and to play animations. Without a stage, all calls do nothing.
//
//   CharacterStage::Current().ShowCamera(ShowCameraLookatType::Equip);
//   CharacterStage::Current().Play(StageClip::Win);
#pragma once

#include <string>

#include "core/pluggable.h"

namespace engine {
class SceneObject;
}
enum class ActorPart : int;

// Positions of the lobby's camera. Each page of the lobby shows the character from another side or
// distance.
enum class ShowCameraLookatType {
    None,
    Main,
    Fashion,
    Equip,
    Result,
    Shoe,
    Exercise,
    Racket,
    ResultLv,
    Bottle,
    Coach
};

// Animations of the character. An animation that shows an item consists of several clips. The last
// clip repeats until the next call of Play().
enum class StageClip {
    Idle,  // random idle animations
    StaticIdle,
    Idle2Racket2Racket,  // takes out the racket and shows it
    Racket,
    Racket2Idle2Idle,  // puts the racket away
    Shoes,
    Bottle,
    Win,
    Lose
};

class CharacterStage : public Pluggable<CharacterStage> {
  public:
    virtual ~CharacterStage() = default;

    // Called with true when a match begins to control the camera, and with false when the lobby
    // controls the camera again.
    virtual void EnterGame(bool /*isEnterGame*/, bool /*force*/) {}
    virtual void ShowCamera(ShowCameraLookatType) {}
    virtual void SetActive(bool /*active*/) {}  // shows or hides the stage

    // Returns the node to rotate when the player turns the character. Null if there is no
    // character.
    virtual engine::SceneObject* RotationActor() { return nullptr; }
    virtual void ResetRotation() {}
    virtual void SetBottleRotationY() {}  // turns the character so that the bottle is visible

    // Change the clothes and the equipment of the character on the stage, for example for a
    // preview. The player's own selection does not change.
    virtual void ChangePart(ActorPart, const std::string& /*path*/) {}
    virtual void RemovePart(ActorPart) {}
    virtual void ChangeSkinPart(int /*fashionId*/) {}
    virtual void ChangEquipPart(int /*equipId*/) {}
    // End a preview: dress the character in the clothes and equipment that the player has selected.
    virtual void InitWearSkin() {}
    virtual void InitWearEquip() {}
    virtual void InitWearEquipWithBottle() {}

    virtual void Play(StageClip) {}
    virtual void PlayTrain(int /*trainId*/) {}
};
