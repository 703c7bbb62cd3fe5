// Switches the three-dimensional places on for a page: the stage of matches, the lobby's with the
// character. The extra light of the place goes out then.
#pragma once

#include "engine/draw/light.h"

enum class SceneEnvironmentType { Main, Battle, Other };

class SceneEnvironmentSystem {
  public:
    void SetSceneActive(bool active);
    void SetSceneLightEnabled(bool enabled);
    void ApplyEnvironmentForPage(SceneEnvironmentType pageType);

  private:
    engine::Ref<engine::Light> envLight_;  // of the present place
};
