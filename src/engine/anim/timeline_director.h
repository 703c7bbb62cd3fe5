// Plays clips, calls their events, and activates objects at given times.
#pragma once

#include "engine/anim/pose.h"

namespace engine {

class TimelineDirector : public Component {
  public:
    struct ClipPart {
        Ref<SceneObject> node;
        AssetRef<AnimationClip> clip;
        float start = 0;
        float blend = 0;  // seconds of the transition from the previous clip on this node
    };
    // Makes the node active from start to end, and inactive before and after.
    struct ActivePart {
        Ref<SceneObject> node;
        float start = 0;
        float end = 0;  // 0: never ends
    };

    std::vector<ClipPart> clips;  // the clips of each node must be sorted by start
    std::vector<ActivePart> activations;
    float length = 0;  // 0: until the end of the last part
    bool loop = false;
    bool playOnAwake = false;

    // Continues from the current time, or starts again if it is at the end.
    void Play();
    void Pause() { isPlaying_ = false; }
    // Stops and sets the time to 0. The objects keep their state until Evaluate() or Play() is
    // called.
    void Stop();
    void SetTime(float seconds);
    float Time() const { return static_cast<float>(time_); }
    float Length() const;
    bool IsPlaying() const { return isPlaying_; }
    // Applies the clips and activations at the current time to the objects.
    void Evaluate();

    // Called when the timeline ends, and when Stop() ends it early.
    Signal<> stopped;

    void OnEnabled() override {
        if (playOnAwake) Play();
    }
    void OnLateFrame() override;
    static constexpr int FrameOrder = -100;

    BOOST_DESCRIBE_CLASS(TimelineDirector, (Component),
                         (clips, activations, length, loop, playOnAwake, Play, Pause, Stop, SetTime,
                          Evaluate),
                         (), ())

  private:
    struct NodePose {
        Ref<SceneObject> node;
        Pose pose;
    };

    Pose& PoseOf(SceneObject& node);
    void CallClipEvents(double from, double to);

    double time_ = 0;
    double calledUntil_ = -1;  // the time up to which events were called
    std::int64_t startedInFrame_ = -1;
    bool isPlaying_ = false;
    std::vector<NodePose> poses_;
};
BOOST_DESCRIBE_STRUCT(TimelineDirector::ClipPart, (), (node, clip, start, blend))
BOOST_DESCRIBE_STRUCT(TimelineDirector::ActivePart, (), (node, start, end))

}  // namespace engine
