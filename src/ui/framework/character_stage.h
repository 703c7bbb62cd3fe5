// The lobby's stage with the player's character, for whoever looks at it from another side, dresses
// it or lets it move. Without a stage nothing happens.
//
//   CharacterStage::Current().ShowCamera(ShowCameraLookatType::Equip);
//   CharacterStage::Current().Play(StageClip::Win);
#pragma once

#include <string>

#include "core/asked_of.h"

namespace engine {
class SceneObject;
}
enum class ActorPart : int;

// From where the camera looks.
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

// What the character does. Whatever shows a thing ends in its last movement until the next word.
enum class StageClip {
    Idle,  // now this, now that, for as long as nobody wants anything else
    StaticIdle,
    Idle2Racket2Racket,  // takes up the racket and shows it
    Racket,
    Racket2Idle2Idle,  // puts it down again
    Shoes,
    Bottle,
    Win,
    Lose
};

class CharacterStage : public AskedOf<CharacterStage> {
  public:
    virtual ~CharacterStage() = default;

    // A match takes the camera, or gives it back.
    virtual void EnterGame(bool /*isEnterGame*/, bool /*force*/) {}
    virtual void ShowCamera(ShowCameraLookatType) {}
    virtual void SetActive(bool /*active*/) {}  // the stage's object

    // What turns with the character; null while there is none.
    virtual engine::SceneObject* RotationActor() { return nullptr; }
    virtual void ResetRotation() {}
    virtual void SetBottleRotationY() {}  // so that the bottle is seen

    // The character puts that on, if only to be looked at.
    virtual void ChangePart(ActorPart, const std::string& /*path*/) {}
    virtual void RemovePart(ActorPart) {}
    virtual void ChangeSkinPart(int /*fashionId*/) {}
    virtual void ChangEquipPart(int /*equipId*/) {}
    // Back to what is really worn.
    virtual void InitWearSkin() {}
    virtual void InitWearEquip() {}
    virtual void InitWearEquipWithBottle() {}

    virtual void Play(StageClip) {}
    virtual void PlayTrain(int /*trainId*/) {}
};
