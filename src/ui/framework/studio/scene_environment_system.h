// Shows the 3D scenes behind the panels of the lobby: the court of a match, and the stage with the
// player's character.
#pragma once

#include "engine/draw/light.h"

enum class SceneEnvironmentType { Main, Battle, Other };

class SceneEnvironmentSystem {
  public:
    void SetSceneActive(bool active);
    void SetSceneLightEnabled(bool enabled);
    void ApplyEnvironmentForPage(SceneEnvironmentType pageType);

  private:
    engine::Ref<engine::Light> envLight_;  // the light of the current scene
};
