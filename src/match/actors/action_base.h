// The base class of actions that keep an actor busy, such as stumbling. The actor can neither run
// nor hit until its action is finished.
#pragma once

#include "match/fix/fix64.h"

class Actor;
class RVGameLogic;

enum class ActionState { None, Playing, Finish };

class ActionBase {
  public:
    ActionBase(RVGameLogic& gameLogic, Actor& actor) : gameLogic(gameLogic), actor(actor) {}
    virtual ~ActionBase() = default;

    virtual void OnStart() { curState = ActionState::Playing; }
    virtual void OnEnd() {}
    virtual void UpdateFrame();
    virtual void Finish();
    // Ends the action early, without a call of OnEnd().
    virtual void Terminal() { curState = ActionState::Finish; }
    bool IsFinish() const { return curState == ActionState::Finish; }

    RVGameLogic& gameLogic;
    Actor& actor;
    ActionState curState = ActionState::None;
    Fix64 updateTime;   // seconds
    Fix64 updateFrame;  // logic frames
};
