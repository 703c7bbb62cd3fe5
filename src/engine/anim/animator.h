// Plays the clips of an object, selected by the states of a controller or by an animation graph.
#pragma once

#include <map>
#include <set>

#include "engine/anim/animator_controller.h"
#include "engine/anim/pose.h"

namespace engine {

class AnimationGraph;

class Animator : public Component {
  public:
    // Null: each clip is a state with the name of the clip, and there are no transitions.
    AssetRef<AnimatorController> controller;
    std::vector<AssetRef<AnimationClip>> clips;
    float speed = 1;
    bool unscaled = false;  // ignores the time scale
    // Restores the original values of all animated properties when disabled.
    bool resetWhenDisabled = false;

    // Enters a state without a blend. normalizedTime is the position in its clip: 0 is the start, 1
    // the end. If the animator is disabled, it plays the state when it is enabled.
    void Play(std::string_view state, float normalizedTime = 0);
    // Does the same as Play(). Animation events and buttons in templates can call it by name,
    // because it has only one parameter.
    void PlayState(const std::string& state) { Play(state); }

    // Return and set parameters. Those that were never set are 0.
    void SetBool(std::string_view name, bool value) { SetFloat(name, value); }
    void SetFloat(std::string_view name, float value);
    float GetFloat(std::string_view name) const;
    // Sets a parameter that becomes false again when a transition with this condition is taken.
    void SetTrigger(const std::string& name);
    void ResetTrigger(std::string_view name) { SetFloat(name, 0); }

    const std::string& CurrentState() const { return state_; }
    // Returns the position in the current clip: 0 at the start, 1 at the end, and more after the
    // end or in later rounds of a loop.
    float NormalizedTime() const;
    // Returns seconds, or 0 if there is no such clip.
    float ClipLength(std::string_view clip) const;

    Signal<const std::string&> stateEntered, stateExited;

    void OnEnabled() override { EnterFirst(); }
    void OnLateFrame() override;
    void OnDisabled() override;
    // Runs before the components that correct the pose, such as RigBuilder.
    static constexpr int FrameOrder = -100;

    BOOST_DESCRIBE_CLASS(Animator, (Component),
                         (controller, clips, speed, unscaled, resetWhenDisabled, PlayState,
                          SetTrigger),
                         (), ())

  private:
    friend class AnimationGraph;

    AssetRef<AnimationClip> FindClip(std::string_view clip) const;
    void EnterFirst();
    void Enter(std::string state, double normalizedTime, float blend);
    void Advance(double seconds, std::vector<AnimationClip::Event>& due);
    void TakeTransition();
    bool CanTake(const AnimatorController::Transition& transition) const;

    std::string state_;
    PlayingClip current_, previous_;
    float blendTime_ = 0, blendLength_ = 0;
    std::map<std::string, float, std::less<>> parameters_;
    std::set<std::string, std::less<>> triggers_;
    std::optional<Pose> pose_;
    Ref<AnimationGraph> graph_;
};

}  // namespace engine
