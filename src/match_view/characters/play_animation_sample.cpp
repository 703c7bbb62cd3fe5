/*
 * Plays sequences of clips through a graph and swaps the old clip for the new one without a
 * cross-fade. The public methods hand a state and its clips to Play(), and OnFrame() steps through
 * them with its own clock. In the state Idle, a second timer also starts the next idle movement,
 * which NextIdle() takes from a shuffled order.
 */
#include "match_view/characters/play_animation_sample.h"

#include <numeric>

#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/random.h"

COMPONENT(PlayAnimationSample);

void PlayAnimationSample::OnFirstFrame() {
    if (auto* const animator = Object().Get<engine::Animator>())
        playableGraph_.SetOutput(*animator);
    idlePlayOrder_.resize(clipIdles.size());
    std::iota(idlePlayOrder_.begin(), idlePlayOrder_.end(), 0);
    Shuffle();
    const Clip first = NextIdle();
    if (!first) return;
    // Keep an animation that was requested before the first frame.
    if (currentState_ == AnimationState::None) Play(AnimationState::Idle, {first});
    playableGraph_.Play();
}

void PlayAnimationSample::OnFrame() {
    const float passed = engine::Clock::DeltaTime();
    if (currentStep_ < currentSequence_.size()) {
        playTime_ += passed;
        const Clip& current = currentSequence_[currentStep_];
        // After the last clip, currentStep_ equals the size of the sequence, so this block rests
        // and the last clip stays in the graph. A null clip counts as 0 seconds long and is passed
        // over in the next frame.
        if (playTime_ >= (current ? current->length : 0) &&
            ++currentStep_ < currentSequence_.size())
            SwitchTo(currentSequence_[currentStep_]);
    }
    if (currentState_ != AnimationState::Idle || currentSequence_.empty()) return;
    idlePlayTimer_ += passed;
    if (idlePlayDuration_ <= idlePlayTimer_) PlayIdle();
}

// The sequence needs at least one entry, because the first is read without a check. The entry
// itself may be null; then the previous clip stays visible.
void PlayAnimationSample::Play(AnimationState state, std::vector<Clip> sequence) {
    currentState_ = state;
    currentSequence_ = std::move(sequence);
    currentStep_ = 0;
    SwitchTo(currentSequence_[0]);
}

void PlayAnimationSample::SwitchTo(const Clip& clip) {
    if (!clip) return;
    playableGraph_.Remove(currentPlayable_);
    currentPlayable_ = playableGraph_.Add(clip, 1);
    playTime_ = 0;
}

void PlayAnimationSample::PlayIdle() {
    const Clip clip = NextIdle();
    if (!clip) return;
    Play(AnimationState::Idle, {clip});
    idlePlayTimer_ = 0;
    idlePlayDuration_ = clip->length;
}

void PlayAnimationSample::PlayRacket2Idle2Idle() {
    if (const Clip idle = NextIdle()) Play(AnimationState::Racket2Idle, {clipRacket2Idle, idle});
}

void PlayAnimationSample::PlayTrain(int trainId) {
    using enum AnimationState;
    switch (trainId) {
        case 1:
            return Play(TrainRun, {clipTrainRun});
        case 2:
            return Play(TrainHighKnees, {clipTrainHighKnees});
        case 3:
            return Play(TrainBoxing, {clipTrainBoxing});
        case 4:
            return Play(TrainPushUp, {clipTrainPushUp});
        default:
            return Play(TrainArchery, {clipTrainArchery});
    }
}

PlayAnimationSample::Clip PlayAnimationSample::NextIdle() {
    // The order is empty until OnFirstFrame() fills it, so an earlier request gets the first clip.
    if (idlePlayOrder_.empty()) return clipIdles.empty() ? nullptr : clipIdles[0];
    if (currentIdleIndex_ >= idlePlayOrder_.size()) Shuffle();
    return clipIdles[idlePlayOrder_[currentIdleIndex_++]];
}

// Swaps the last open place with a random one up to and including it, then closes it. With three
// clips, place 2 swaps with one of 0 to 2, then place 1 with 0 or 1.
void PlayAnimationSample::Shuffle() {
    for (int left = static_cast<int>(idlePlayOrder_.size()); left > 1; --left)
        std::swap(idlePlayOrder_[left - 1], idlePlayOrder_[engine::Random::Range(0, left)]);
    currentIdleIndex_ = 0;
}
