// Requests recovered stamina from the server when a recovery period is over, and repeats this every
// two seconds until the server starts the next period.
#pragma once

#include "engine/scene/component.h"

class RecoverStaminaHelper : public engine::Component {
  public:
    void OnFrame() override;

  private:
    double nextDetectTime_ = 0;  // as Clock::Time()

    BOOST_DESCRIBE_CLASS(RecoverStaminaHelper, (engine::Component), (), (), ())
};
