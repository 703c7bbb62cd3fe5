// Moves the player's character outside of matches: idle movements in an order that is new each
// time, and what shows a racket, shoes, a victory. On the character's template, with its clips.
#pragma once

#include "engine/anim/animation_graph.h"

enum class AnimationState {
    None,
    Idle,
    StaticIdle,
    Idle2Racket,
    Racket,
    Racket2Idle,
    Win,
    Lose,
    Bottle,
    TrainRun,
    TrainHighKnees,
    TrainBoxing,
    TrainPushUp,
    TrainArchery,
    Shoes
};

class PlayAnimationSample : public engine::Component {
  public:
    using Clip = engine::AssetRef<engine::AnimationClip>;

    std::vector<Clip> clipIdles;
    Clip clipStaticIdle, clipIdle2Racket, clipRacket, clipRacket2Idle, clipShoes, clipWin, clipLose,
        clipBottle;
    Clip clipTrainRun, clipTrainHighKnees, clipTrainBoxing, clipTrainPushUp, clipTrainArchery;

    // One idle movement after the other, for as long as nothing else is wanted.
    void PlayIdle();
    void PlayStaticIdle() { Play(AnimationState::StaticIdle, {clipStaticIdle}); }
    void PlayIdle2Racket2Racket() {
        Play(AnimationState::Idle2Racket, {clipIdle2Racket, clipRacket});
    }
    void PlayRacket() { Play(AnimationState::Racket, {clipRacket}); }
    void PlayRacket2Idle2Idle();
    void PlayShoes() { Play(AnimationState::Shoes, {clipShoes}); }
    void PlayBottle() { Play(AnimationState::Bottle, {clipBottle}); }
    void PlayWin() { Play(AnimationState::Win, {clipWin}); }
    void PlayLose() { Play(AnimationState::Lose, {clipLose}); }
    // 1 runs, 2 lifts its knees, 3 boxes, 4 does push-ups; any other draws the bow.
    void PlayTrain(int trainId);

    AnimationState CurrentState() const { return currentState_; }
    // What is seen now; null without idle movements.
    Clip CurrentClip() const { return currentPlayable_ ? currentPlayable_->clip : nullptr; }

    void OnFirstFrame() override;
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(PlayAnimationSample, (engine::Component),
                         (clipIdles, clipStaticIdle, clipIdle2Racket, clipRacket, clipRacket2Idle,
                          clipShoes, clipWin, clipLose, clipBottle, clipTrainRun,
                          clipTrainHighKnees, clipTrainBoxing, clipTrainPushUp, clipTrainArchery),
                         (), ())

  private:
    void Play(AnimationState state, std::vector<Clip> sequence);
    void SwitchTo(const Clip& clip);
    Clip NextIdle();
    void Shuffle();

    engine::AnimationGraph playableGraph_{"Animation"};
    engine::Ref<engine::GraphClip> currentPlayable_;
    std::vector<Clip> currentSequence_;  // one after the other; the last one goes on
    std::size_t currentStep_ = 0;
    float playTime_ = 0;  // of the present clip
    AnimationState currentState_ = AnimationState::None;
    std::vector<int> idlePlayOrder_;
    std::size_t currentIdleIndex_ = 0;                // the next one in that order
    float idlePlayDuration_ = 3, idlePlayTimer_ = 0;  // of the present idle movement
};
