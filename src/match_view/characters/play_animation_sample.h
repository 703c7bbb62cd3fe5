// Plays the animations of the player's character outside of matches: idle movements in random
// order, and animations that present a racket, shoes or a victory. The character's template
// contains this component and sets its clips.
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

    // Plays idle movements one after the other until another animation is requested.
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
    // 1: running, 2: high knees, 3: boxing, 4: push-ups, any other: archery.
    void PlayTrain(int trainId);

    AnimationState CurrentState() const { return currentState_; }
    // Returns the clip that is visible now, or null if there is none.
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
    std::vector<Clip> currentSequence_;  // the clips to play one after the other
    std::size_t currentStep_ = 0;
    float playTime_ = 0;  // seconds since the current clip started
    AnimationState currentState_ = AnimationState::None;
    std::vector<int> idlePlayOrder_;
    std::size_t currentIdleIndex_ = 0;  // index of the next movement in idlePlayOrder_
    float idlePlayDuration_ = 3, idlePlayTimer_ = 0;  // seconds
};
