/*
 * Owns the AI states of one actor and runs the current one. Thinking() derives a key from the
 * actor's flags and its match state, and changes the state only when the key changes.
 * UpdateFrame() never chooses a state, so it does nothing until Thinking() or ForceChangeState()
 * has entered one.
 */
#include "match/ai/actor_ai.h"

#include "match/actors/actor.h"
#include "match/ai/ai_states.h"
#include "match/ai/launcher_state.h"
#include "match/rally/game_logic.h"

ActorAI::ActorAI(Actor& actor, RVGameLogic& logic) : actor_(actor) {
    using enum AIActorState;
    // The value of the key is the index in aiStateMap_, so a new AIActorState also needs a larger
    // array and an entry here.
    State(ReadyToServe) = std::make_unique<AIReadyToServeState>(actor, logic);
    State(ReadyBeSeved) = std::make_unique<AIReadyBeServedState>(actor, logic);
    State(Playing) = std::make_unique<AIPlayingPlayerState>(actor, logic);
    State(AutoPlaying) = std::make_unique<AIPlayingAutoHitState>(actor, logic);
    State(Finish) = std::make_unique<AIStateBase>(actor, logic);
    State(AutoServe) = std::make_unique<AIGuideAutoServeState>(actor, logic);
    State(Free) = std::make_unique<AIFreeState>(actor, logic);
    State(Wait) = std::make_unique<AIWaitState>(actor, logic);
}

// Defined here because the header only declares AIStateBase, and unique_ptr needs the complete
// type to delete it.
ActorAI::~ActorAI() = default;

void ActorAI::UpdateFrame() {
    if (curStateLogic_) curStateLogic_->UpdateFrame();
}

void ActorAI::Thinking() {
    if (forcedState_) return;
    const AIActorState key = TransformState();
    if (key == curAIState) return;
    // State() returns null for AIActorState::None. The previous state then stays active.
    if (AIStateBase* state = State(key).get()) Enter(state);
    // Also stored for None. If the earlier key then returns, its state is left and entered again.
    curAIState = key;
}

AIActorState ActorAI::TransformState() const {
    // These flags take precedence over the match state, and isCoach over the other two.
    if (actor_.isCoach) return AIActorState::AutoServe;
    if (actor_.isFree) return AIActorState::Free;
    if (actor_.isWait) return AIActorState::Wait;
    switch (actor_.curState) {
        case ActorState::READY:
            return actor_.gameLogic.gameData.isHomeCourtServe == actor_.isHomeCourt
                       ? AIActorState::ReadyToServe
                       : AIActorState::ReadyBeSeved;
        case ActorState::PLAYING:
            return actor_.isPlayerControl ? AIActorState::Playing : AIActorState::AutoPlaying;
        case ActorState::FINISH:
            return AIActorState::Finish;
        case ActorState::NONE:
            break;
    }
    return AIActorState::None;
}

void ActorAI::Enter(AIStateBase* state) {
    if (curStateLogic_) curStateLogic_->OnExit();
    curStateLogic_ = state;
    state->OnEnter();
}

void ActorAI::ForceChangeState(std::unique_ptr<AIStateBase> state) {
    curAIState = AIActorState::None;
    // Keeps the previous forced state alive until Enter() has called its OnExit().
    const auto previous = std::exchange(forcedState_, std::move(state));
    Enter(forcedState_.get());
}

void ActorAI::OnSingleFinish() {
    if (curStateLogic_) curStateLogic_->isFinish = true;
}
