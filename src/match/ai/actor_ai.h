// What an actor does on its own. A robot plays the whole match. The player's actor runs to the
// shuttle and plays the shot that the player has swiped when it can be hit.
#pragma once

#include <array>
#include <memory>

#include "match/fix/fix64_3.h"

class Actor;
class AIStateBase;
class RVGameLogic;

enum class AIActorState {
    None,
    ReadyToServe,
    ReadyBeSeved,
    Playing,      // controlled by the player
    AutoPlaying,  // controlled by a robot
    Finish,
    AutoServe,
    Free,
    Wait,
};

class ActorAI {
  public:
    ActorAI(Actor& actor, RVGameLogic& logic);
    ~ActorAI();

    void UpdateFrame();
    // Changes to the state that fits the situation of the actor.
    void Thinking();
    // Changes to this state. Thinking() has no effect from then on.
    void ForceChangeState(std::unique_ptr<AIStateBase> state);
    // Marks the current state as finished, because the rally is over.
    void OnSingleFinish();

    AIActorState curAIState = AIActorState::None;

  private:
    AIActorState TransformState() const;
    void Enter(AIStateBase* state);
    std::unique_ptr<AIStateBase>& State(AIActorState key) {
        return aiStateMap_[static_cast<int>(key)];
    }

    Actor& actor_;
    std::array<std::unique_ptr<AIStateBase>, 9> aiStateMap_;
    std::unique_ptr<AIStateBase> forcedState_;
    AIStateBase* curStateLogic_ = nullptr;
};
