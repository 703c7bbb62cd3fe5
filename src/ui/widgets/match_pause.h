// Pauses the match while its node is visible. Added to views that need an answer from the player.
#pragma once

#include "core/utils/pause_utils.h"
#include "engine/scene/component.h"

class MatchPause : public engine::Component {
  public:
    void OnFrame() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(MatchPause, (engine::Component), (), (), ())

  private:
    PauseUtils::Pause pause_;
};
