// Asks the server for the stamina that has recovered: as soon as a period is over, every two
// seconds until the server has begun the next one.
#pragma once

#include "engine/scene/component.h"

class RecoverStaminaHelper : public engine::Component {
  public:
    void OnFrame() override;

  private:
    double nextDetectTime_ = 0;  // on the clock of the game

    BOOST_DESCRIBE_CLASS(RecoverStaminaHelper, (engine::Component), (), (), ())
};
