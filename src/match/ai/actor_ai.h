// What an actor does by itself: a robot plays the whole match, the player's actor runs to the
// shuttle and plays the shot that the player has chosen when its moment comes.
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
    Playing,      // by the player
    AutoPlaying,  // by a robot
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
    // Chooses the state that fits the actor's phase and mode.
    void Thinking();
    // From now on the actor stays in this state, whatever happens.
    void ForceChangeState(std::unique_ptr<AIStateBase> state);
    // The point is over: the current state rests.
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
