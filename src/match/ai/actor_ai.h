// Controls what an actor does by itself. A robot plays the whole match by itself. The player's
// actor runs to the shuttle by itself, and plays the shots that the player swipes.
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
    // Changes to the AI state that fits the actor's situation, such as serving or playing.
    void Thinking();
    // Changes to this state and keeps it: Thinking() has no effect afterwards.
    void ForceChangeState(std::unique_ptr<AIStateBase> state);
    // Called when a rally is over. Marks the current state as finished.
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
