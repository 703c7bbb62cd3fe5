/*
 * Runs the states of an object and writes the mixed clips to it once per frame. Play(), the first
 * state and transitions all go through Enter(), which swaps the clips and tells the listeners.
 * Each frame then advances the current clip and, during a blend, the previous one, and adds both
 * to the pose by weight. Transitions test parameters, which are all stored as numbers. A graph, if
 * set, takes the place of the states.
 */
#include "engine/anim/animator.h"

#include "engine/anim/animation_graph.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"

namespace engine {

COMPONENT(Animator);

void Animator::Play(std::string_view state, float normalizedTime) {
    if (controller ? !controller->Find(state) : !FindClip(state))
        return Log::Warning("Animation", "{} has no state \"{}\" to play", Object().Name(), state);
    Enter(std::string(state), normalizedTime, 0);
}

void Animator::SetFloat(std::string_view name, float value) {
    const auto found = parameters_.find(name);
    if (found == parameters_.end())
        parameters_.emplace(name, value);
    else
        found->second = value;
}

float Animator::GetFloat(std::string_view name) const {
    const auto found = parameters_.find(name);
    return found == parameters_.end() ? 0 : found->second;
}

void Animator::SetTrigger(const std::string& name) {
    // The name stays in this set for good. It only marks the parameters that TakeTransition() sets
    // back to 0.
    triggers_.insert(name);
    SetFloat(name, 1);
}

float Animator::NormalizedTime() const {
    const float length = current_.Length();
    // Dividing by 1 instead of a length of 0 avoids a division by zero. In a clip of 2 seconds,
    // the time 3 gives 1.5.
    return static_cast<float>(current_.time) / (length > 0 ? length : 1);
}

AssetRef<AnimationClip> Animator::FindClip(std::string_view name) const {
    for (const AssetRef<AnimationClip>& clip : clips)
        if (clip && clip->name == name) return clip;
    return nullptr;
}

float Animator::ClipLength(std::string_view name) const {
    const AssetRef<AnimationClip> clip = FindClip(name);
    return clip ? clip->length : 0;
}

void Animator::EnterFirst() {
    // Keeps a state that Play() entered while the animator was disabled.
    if (!state_.empty()) return;
    if (controller && !controller->states.empty())
        Enter(controller->states.front().name, 0, 0);
    else if (!controller && !clips.empty() && clips.front())
        Enter(clips.front()->name, 0, 0);
}

void Animator::OnDisabled() {
    // When the animator is enabled again, it starts from the first state.
    state_.clear();
    current_ = previous_ = {};
    // Nothing was added to the pose since it was last shown, so this writes the original values.
    if (resetWhenDisabled && pose_) pose_->Show();
}

void Animator::Enter(std::string state, double normalizedTime, float blend) {
    const std::string left = std::exchange(state_, std::move(state));
    const AnimatorController::State* const entered =
        controller ? controller->Find(state_) : nullptr;
    // A previous clip exists only with a blend above 0, so Advance() never divides by a blend
    // length of 0.
    previous_ = blend > 0 ? std::exchange(current_, {}) : PlayingClip();
    blendTime_ = 0;
    blendLength_ = blend;
    current_ = PlayingClip(FindClip(entered && !entered->clip.empty() ? entered->clip : state_));
    current_.speed = entered ? entered->speed : 1;
    if (normalizedTime > 0) current_.GoTo(normalizedTime * current_.Length());
    // Listeners may call Play(), so they are called last.
    if (!left.empty()) stateExited.Call(left);
    // Passes a copy, because a listener that calls Play() changes state_ while others may still
    // read the argument.
    stateEntered.Call(std::string(state_));
}

void Animator::OnLateFrame() {
    if (!pose_) pose_.emplace(Object());
    const double passed = unscaled ? Clock::UnscaledDeltaTime() : Clock::DeltaTime();
    const double seconds = passed * speed;
    std::vector<AnimationClip::Event> due;
    if (graph_)
        graph_->Show(*pose_, seconds, due);
    else
        Advance(seconds, due);
    pose_->Show();
    // Events can start another state by name, so they are called after the pose is complete.
    CallEvents(Object(), due);
}

void Animator::Advance(double seconds, std::vector<AnimationClip::Event>& due) {
    // If the animator had no clips when it was enabled, it enters its first state here.
    EnterFirst();
    current_.Advance(seconds, due);
    previous_.Advance(seconds, due);
    blendTime_ += static_cast<float>(seconds);
    // Transitions are tested only when no blend is running. Without a blend, the length is 0 and
    // this is true at once.
    if (blendTime_ >= blendLength_) {
        previous_ = {};
        TakeTransition();
    }
    // After 0.025 seconds of a blend of 0.1, the current clip has the weight 0.25 and the previous
    // one 0.75. If a blend has just begun above, the new clip starts at 0.
    const float weight = previous_.clip ? blendTime_ / blendLength_ : 1;
    pose_->Add(previous_, 1 - weight);
    pose_->Add(current_, weight);
}

void Animator::TakeTransition() {
    const AnimatorController::State* const state = controller ? controller->Find(state_) : nullptr;
    if (!state) return;
    // Transitions from any state come before those of the current one, and the first that can be
    // taken wins.
    for (const auto* transitions : {&std::as_const(*controller).fromAny, &state->next})
        for (const AnimatorController::Transition& transition : *transitions) {
            if (!CanTake(transition)) continue;
            // Triggers are reset before Enter(), so that a listener can set them again without
            // losing them.
            for (const AnimatorController::Condition& condition : transition.when)
                if (triggers_.contains(condition.parameter)) ResetTrigger(condition.parameter);
            return Enter(transition.to, 0, transition.blend);
        }
}

bool Animator::CanTake(const AnimatorController::Transition& transition) const {
    const float after = transition.after.value_or(transition.when.empty() ? 1 : 0);
    if (NormalizedTime() < after) return false;
    for (const AnimatorController::Condition& condition : transition.when)
        if (!condition.Holds(GetFloat(condition.parameter))) return false;
    return true;
}

}  // namespace engine
