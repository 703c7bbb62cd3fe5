#pragma once

#include "match/ai/ai_states.h"
#include "match/records/hit_info.h"

// The state of a coach or a ball launcher: it feeds a shuttle whenever none is in play.
class AIGuideAutoServeState : public AIStateBase {
  public:
    using AIStateBase::AIStateBase;
    void UpdateFrame() override;
    void OnEnter() override {}
    void OnExit() override {}

  private:
    struct Shot {
        ShotType type;
        int qualityLevel;
    };

    void Reset();
    Shot ChooseShot() const;
    HitInfo ConvertCommon(const HitOp& op, int qualityLevel) const;
    void Feed();

    int curFrame_ = 0;
    bool shouldReset_ = true;
};
