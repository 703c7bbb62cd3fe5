/*
 * Keeps one graph clip per state and shows states by setting the weights of these clips. Init()
 * requests the clips, and AddClip() makes a state available by name once its clip has arrived.
 * PlayClip() chooses the current and the last state; ManualUpdate() then moves the weight from the
 * last to the current one, and follows autoSwitchTo when a clip that doesn't loop reaches its end.
 * Destroy() gives the clips back.
 */
#include "match_view/characters/playable_animation_controller.h"

#include "engine/tasks/log.h"
#include "match_view/characters/foot_steps.h"
#include "match_view/characters/playable_clip_creator.h"

using engine::AnimationClip;
using engine::AssetRef;
using engine::GraphClip;

void PlayableAnimationController::Init(engine::Animator& animator,
                                       const std::vector<AnimState>& states,
                                       const std::string& animSign) {
    static int index = 1;
    graph_ = std::make_unique<engine::AnimationGraph>(fmt::format("{}_{}", index++, animSign));
    graph_->SetOutput(animator);
    feet_ = animator.Object().Get<FootSteps>();
    arrived_ = 0;
    // All inputs must exist before the first request, because pooled clips call AddClip() at once.
    // If they were added one by one, the first pooled clip would make arrived_ and the size both
    // 1, and loading would seem finished.
    for (const AnimState& state : states) inputs_.push_back({state, {}, {}, {}});
    for (std::size_t i = 0; i < states.size(); ++i)
        PlayableClipCreator::GetInstance().GetClip(
            states[i].url, GetLife(),
            [this, i](const std::string& key, const auto& clip) { AddClip(i, key, clip); });
    graph_->Play();
}

void PlayableAnimationController::AddClip(std::size_t index, const std::string& key,
                                          const AssetRef<AnimationClip>& clip) {
    Input& input = inputs_[index];
    if (clip) {
        input.key = key;
        // The original is kept even if a changed copy is played, because Destroy() returns the
        // original to the pool.
        input.pooled = clip;
        AssetRef<AnimationClip> played = clip;
        // Change a copy of the clip, because other characters may use the original.
        if (clip->loop != input.state.loop) {
            played = std::make_shared<AnimationClip>(*clip);
            played->loop = input.state.loop;
        }
        input.clip = graph_->Add(played);
        // Only states with a clip get into this map, so callers of Find() can use the clip of its
        // result without a null check.
        stateIndexMap_[input.state.name] = static_cast<int>(index);
    }
    // A clip that could not be loaded is also counted, so that the character can use the others.
    if (++arrived_ == inputs_.size() && OnAnimLoadFinish) OnAnimLoadFinish();
}

const PlayableAnimationController::Input* PlayableAnimationController::Find(
    std::string_view stateName) const {
    const auto found = stateIndexMap_.find(stateName);
    if (found != stateIndexMap_.end()) return &inputs_[found->second];
    engine::Log::Error("Animation", "找不到片段 {}", stateName);
    return nullptr;
}

void PlayableAnimationController::PlayClip(std::string_view stateName, int blendFrames) {
    const Input* input = stateName.empty() ? nullptr : Find(stateName);
    if (!input) return;
    const int index = static_cast<int>(input - inputs_.data());
    const bool loops = input->state.loop;
    if (index == currentIndex_) {
        if (!loops && input->clip->done) Restart(*input->clip);
        return;
    }
    lastIndex_ = std::exchange(currentIndex_, index);
    blendTime_ = 0;
    blendDuration_ = FrameDelta * static_cast<float>(blendFrames);
    // If a cross-fade is interrupted, the pose also changes at once.
    const bool wasBlending = playState_ == AnimPlayState::Blending;
    playState_ = blendDuration_ > 0 ? AnimPlayState::Blending : AnimPlayState::Playing;
    // Clips that don't loop start at 0 with normal speed. A looping clip is not rewound and keeps
    // the speed from SetSpeed().
    if (!loops) Restart(*input->clip);
    // Show() sets only the last and the current clip. If a fade from A to B is interrupted by C, A
    // would otherwise keep part of its weight.
    for (const Input& other : inputs_)
        if (other.clip) other.clip->weight = 0;
    Show(playState_ == AnimPlayState::Blending ? 0 : 1);
    // The pose jumps if there is no cross-fade or if one was interrupted, so the feet are told.
    if (feet_ && (wasBlending || playState_ == AnimPlayState::Playing)) feet_->OnClipReplaced();
}

void PlayableAnimationController::PlayEnd(std::string_view stateName, float seconds) {
    // At least one frame, so that there is a cross-fade: 0.5 s gives 15 frames, and 0.01 s rounds
    // to 0 and becomes 1.
    PlayClip(stateName, std::max(static_cast<int>(std::lround(seconds / FrameDelta)), 1));
    // If the state was not found, another one is still current, and its clip must not jump to the
    // end.
    if (currentIndex_ < 0 || inputs_[currentIndex_].state.name != stateName) return;
    GraphClip& clip = *inputs_[currentIndex_].clip;
    clip.GoTo(clip.Length());
}

void PlayableAnimationController::Show(float weight) {
    if (lastIndex_ >= 0) inputs_[lastIndex_].clip->weight = 1 - weight;
    inputs_[currentIndex_].clip->weight = weight;
}

void PlayableAnimationController::Restart(GraphClip& clip) {
    clip.GoTo(0);
    clip.speed = 1;
}

void PlayableAnimationController::SetSpeed(float speed) {
    if (currentIndex_ >= 0) inputs_[currentIndex_].clip->speed = speed;
}

void PlayableAnimationController::ManualUpdate(float deltaTime) {
    if (currentIndex_ < 0) return;
    if (playState_ == AnimPlayState::Blending) {
        blendTime_ += deltaTime;
        // blendDuration_ is above 0 in the state Blending. 0.1 s into a fade of 10 frames, the
        // weight is 0.3.
        const float weight = std::clamp(blendTime_ / blendDuration_, 0.0f, 1.0f);
        Show(weight);
        if (weight >= 1) playState_ = AnimPlayState::Playing;
    }
    const Input& current = inputs_[currentIndex_];
    // If autoSwitchTo is empty, PlayClip() returns at once and this state stays current.
    if (!current.state.loop && !current.clip->done && current.clip->time >= current.clip->Length())
        PlayClip(current.state.autoSwitchTo, SwitchFrames);
}

float PlayableAnimationController::GetLength(std::string_view stateName) const {
    const Input* input = stateName.empty() ? nullptr : Find(stateName);
    return input ? input->clip->Length() : 0;
}

// Unlike GetLength(), this logs no error for an unknown state.
float PlayableAnimationController::GetWeight(std::string_view stateName) const {
    const auto found = stateIndexMap_.find(stateName);
    return found == stateIndexMap_.end() ? 0 : inputs_[found->second].clip->weight;
}

void PlayableAnimationController::Destroy() {
    // Comes first, so that clips that are still loading go to the pool and don't reach AddClip()
    // after inputs_ is cleared.
    EndLife();
    // The prefix is put back because ReturnToPool() would turn a key without it into lower case
    // and file the clip elsewhere.
    for (Input& input : inputs_)
        if (input.pooled)
            PlayableClipCreator::GetInstance().ReturnToPool("asset://" + input.key, input.pooled);
    inputs_.clear();
    stateIndexMap_.clear();
    currentIndex_ = lastIndex_ = -1;
    graph_.reset();
}
