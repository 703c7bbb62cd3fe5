// Plays the clips of an object: by the states of a controller, or as an animation graph wants it.
#pragma once

#include <map>
#include <set>

#include "engine/anim/animator_controller.h"
#include "engine/anim/pose.h"

namespace engine {

class AnimationGraph;

class Animator : public Component {
  public:
    // Without a controller each clip is a state by its own name.
    AssetRef<AnimatorController> controller;
    std::vector<AssetRef<AnimationClip>> clips;
    float speed = 1;
    bool unscaled = false;  // goes on while time stands still
    // Gives everything its own values back when it is switched off.
    bool resetWhenDisabled = false;

    // At once, without a blend; 0 is the start of its clip, 1 the end. While it is switched off it
    // remembers what to play.
    void Play(std::string_view state, float normalizedTime = 0);
    void PlayState(const std::string& state) { Play(state); }  // for events and buttons

    // Parameters exist from when they are first set, and are 0 before.
    void SetBool(std::string_view name, bool value) { SetFloat(name, value); }
    void SetInteger(std::string_view name, int value) { SetFloat(name, static_cast<float>(value)); }
    void SetFloat(std::string_view name, float value);
    float GetFloat(std::string_view name) const;
    bool GetBool(std::string_view name) const { return GetFloat(name) != 0; }
    // True until a transition that asks for it is taken.
    void SetTrigger(const std::string& name);
    void ResetTrigger(std::string_view name) { SetFloat(name, 0); }

    const std::string& CurrentState() const { return state_; }
    // 0 at the start of its clip, 1 at the end, more behind it and in later rounds.
    float NormalizedTime() const;
    // 0 when there is no such clip.
    float ClipLength(std::string_view clip) const;

    Signal<const std::string&> stateEntered, stateExited;

    void OnEnabled() override { EnterFirst(); }
    void OnLateFrame() override;
    void OnDisabled() override;
    // Before all who correct what it shows.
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
    bool MayTake(const AnimatorController::Transition& transition) const;

    std::string state_;
    PlayingClip playing_, before_;
    float blendTime_ = 0, blendLength_ = 0;
    std::map<std::string, float, std::less<>> parameters_;
    std::set<std::string, std::less<>> triggers_;
    std::optional<Pose> pose_;
    Ref<AnimationGraph> graph_;
};

}  // namespace engine
