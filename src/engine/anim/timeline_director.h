// Plays what is laid out in time: clips, sounds, objects that come and go.
#pragma once

#include "engine/anim/pose.h"
#include "engine/sound/audio_clip.h"

namespace engine {

class TimelineDirector : public Component {
  public:
    struct ClipPart {
        Ref<SceneObject> node;
        AssetRef<AnimationClip> clip;
        float start = 0;
        float blend = 0;  // seconds in which it takes over from the one before it on that node
    };
    struct SoundPart {
        AssetRef<AudioClip> clip;
        float start = 0;
        float volume = 1;
    };
    // Active in between, inactive before and behind.
    struct ActivePart {
        Ref<SceneObject> node;
        float start = 0;
        float end = 0;  // 0 is never
    };

    std::vector<ClipPart> clips;  // those of one node in the order of their starts
    std::vector<SoundPart> sounds;
    std::vector<ActivePart> activations;
    float length = 0;  // 0 is to the end of the last part
    bool loop = false;
    bool playOnAwake = false;

    // On from where it stands; at its end it begins anew.
    void Play();
    void Pause() { playing_ = false; }
    // Back to the beginning, without showing it; whoever listens is told.
    void Stop();
    void SetTime(float seconds);
    float Time() const { return static_cast<float>(time_); }
    float Length() const;
    bool IsPlaying() const { return playing_; }
    // Shows the moment at which it stands.
    void Evaluate();

    // It has come to its end, or was stopped before.
    Signal<> stopped;

    void OnEnabled() override {
        if (playOnAwake) Play();
    }
    void OnLateFrame() override;
    static constexpr int FrameOrder = -100;

    BOOST_DESCRIBE_CLASS(TimelineDirector, (Component),
                         (clips, sounds, activations, length, loop, playOnAwake, Play, Pause, Stop,
                          SetTime, Evaluate),
                         (), ())

  private:
    struct NodePose {
        Ref<SceneObject> node;
        Pose pose;
    };

    Pose& PoseOf(SceneObject& node);
    void CallWhatComes(double from, double to);

    double time_ = 0;
    double heard_ = -1;  // sounds and events up to there were called
    std::int64_t startedInFrame_ = -1;
    bool playing_ = false;
    std::vector<NodePose> poses_;
};
BOOST_DESCRIBE_STRUCT(TimelineDirector::ClipPart, (), (node, clip, start, blend))
BOOST_DESCRIBE_STRUCT(TimelineDirector::SoundPart, (), (clip, start, volume))
BOOST_DESCRIBE_STRUCT(TimelineDirector::ActivePart, (), (node, start, end))

}  // namespace engine
