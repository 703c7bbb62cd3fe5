// An animation of an object tree: curves for the properties that change, and events.
#pragma once

#include <string>
#include <vector>

#include "engine/anim/curve.h"
#include "engine/files/result.h"
#include "engine/scene/asset.h"
#include "engine/scene/component_call.h"

namespace engine {

class SceneObject;

class AnimationClip : public Asset {
  public:
    // The curves for one property, which can be:
    // - "position", "rotation" (in degrees), "scale" or "active" of the node
    // - a field of a component, such as "Image.color"; without a class name, as in "alpha", the
    //   field of the first component that has one
    // - a single part of these, such as "position.x" or "Image.color.a"
    struct Track {
        std::string node;  // path below the animated object; empty: the object itself
        std::string property;
        std::vector<Curve> curves;  // one for each number of the property, such as x, y and z
    };

    // An event calls a method of the components on the animated object.
    struct Event {
        float time = 0;
        std::string method;
        CallArgument argument;
    };

    float length = 0;
    bool loop = false;
    std::vector<Track> tracks;
    std::vector<Event> events;

    // Converts the time since the start into a position in the clip, from 0 to its length.
    float ToClipTime(double time) const;
    // Adds the events with from < time <= to. If a looping clip repeats in this time, its events
    // are added once for each loop.
    void FindEvents(double from, double to, std::vector<Event>& found) const;
    void Free() override {
        tracks = {};
        events = {};
    }
};

// Reads a clip. In a template, a clip is written like this:
//
//   clip Show
//     length = 0.3                                 default: the time of the last key
//     loop = false
//     position = {0: [0, -120], 0.3: [0, 0]}       a property of the animated object itself
//     @Title.CanvasGroup.alpha = {0: 0, 0.3: 1, ease: OutCirc}
//     events = [{time: 0.3, call: OnFinish, with: 1}]
Result<AssetRef<AnimationClip>> ReadClip(std::string_view name, const Json& fields);

// A clip that is playing.
class PlayingClip {
  public:
    PlayingClip() = default;
    explicit PlayingClip(AssetRef<AnimationClip> played) : clip(std::move(played)) { GoTo(0); }

    // Advances the clip by this time and adds the events in this time to `due`. In the frame in
    // which GoTo() was called, the clip does not advance, so that this frame shows the requested
    // position.
    void Advance(double seconds, std::vector<AnimationClip::Event>& due);
    void GoTo(double to);
    float Length() const { return clip ? clip->length : 0; }

    AssetRef<AnimationClip> clip;
    double time = 0;  // seconds since the start; keeps increasing after the end
    float speed = 1;
    bool done = false;  // true after the last frame was shown; always false for loops

  private:
    double calledUntil_ = -1;  // the time up to which events were called; -1: none
    std::int64_t setInFrame_ = -1;
};

void CallEvents(SceneObject& object, const std::vector<AnimationClip::Event>& events);

}  // namespace engine
