// Shows the 3D scenes for a page: the court of a match, or the lobby's stage with the character.
// Switches off the additional light of the scene.
#pragma once

#include "engine/draw/light.h"

enum class SceneEnvironmentType { Main, Battle, Other };

class SceneEnvironmentSystem {
  public:
    void SetSceneActive(bool active);
    void SetSceneLightEnabled(bool enabled);
    void ApplyEnvironmentForPage(SceneEnvironmentType pageType);

  private:
    engine::Ref<engine::Light> envLight_;  // of the current scene
};
