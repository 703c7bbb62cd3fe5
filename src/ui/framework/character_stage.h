// The lobby's stage with the player's character, for those who dress and turn it.
#pragma once

#include "core/asked_of.h"

namespace engine {
class SceneObject;
}

class CharacterStage : public AskedOf<CharacterStage> {
  public:
    virtual ~CharacterStage() = default;
    // What turns with the character; null while there is none.
    virtual engine::SceneObject* RotationActor() { return nullptr; }
    // The character puts that on.
    virtual void ChangeSkinPart(int /*fashionId*/) {}
};
