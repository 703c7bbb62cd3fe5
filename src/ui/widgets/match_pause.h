// On a view that the player has to answer at once: a match that runs stands still until it closes.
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
