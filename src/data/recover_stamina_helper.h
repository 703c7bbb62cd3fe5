// Asks the server for the recovered stamina when a recovery period is over. Repeats this every two
// seconds until the server starts the next period.
#pragma once

#include "engine/scene/component.h"

class RecoverStaminaHelper : public engine::Component {
  public:
    void OnFrame() override;

  private:
    double nextDetectTime_ = 0;  // the Clock::Time() of the next check

    BOOST_DESCRIBE_CLASS(RecoverStaminaHelper, (engine::Component), (), (), ())
};
