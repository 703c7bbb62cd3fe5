// Lets a character take steps that fit its movement. Each foot stays where it stands on the ground
// until the body has moved on, and then takes the next step. So the feet don't slide, however fast
// or short a run is.
//
// The component is on the character's model, next to the Animator. Clips that set takesSteps, such
// as those of runs, only define where the feet belong below the body. In all other clips, the feet
// move as animated. If such a clip begins with the feet elsewhere, a step takes them there.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/math.h"

class FootSteps : public engine::Component {
  public:
    std::vector<engine::Ref<engine::SceneObject>> feet;
    bool takesSteps = false;  // set by the animations

    // Called when another clip replaces the current one without a cross-fade, or during one.
    void OnClipReplaced() { isClipReplaced_ = true; }
    void OnLateFrame() override;
    static constexpr int FrameOrder = -70;  // updated after the animator and before LimbJoint
    BOOST_DESCRIBE_CLASS(FootSteps, (engine::Component), (feet, takesSteps), (), ())

  private:
    enum class State { Animated, Standing, Stepping };
    struct Foot {
        void Begin(State next, engine::Vector3 from) {
            state = next;
            position = from;
            progress = 0;
        }

        State state = State::Animated;
        engine::Vector3 position;  // where the foot stands, or where its step began
        float progress = 0;        // of the step, from 0 to 1
        // Where the foot was in the last frame. Empty if there was none since the body was placed.
        std::optional<engine::Vector3> shown;
    };

    void FollowBody(float seconds);
    void StartStep();
    void Step(Foot& foot, engine::SceneObject& node, float seconds) const;
    float StepSeconds() const;
    // Returns where a foot should land if its step ends after this time.
    engine::Vector3 Landing(const engine::SceneObject& node, float seconds) const;

    std::vector<Foot> states_;  // one for each of `feet`
    engine::Vector3 bodyPosition_, velocity_;
    bool tookSteps_ = false;  // takesSteps in the last frame
    bool isClipReplaced_ = false;
};
