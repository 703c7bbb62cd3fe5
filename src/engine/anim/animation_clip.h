// A movement of an object tree: curves for what changes in it, and events on the way.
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
    // What one track moves: "position", "rotation" (degrees), "scale" or "active" of a node, or a
    // described field, "alpha" of whichever component has one or "Image.color" of a certain one.
    // One part of it alone is "position.x" or "Image.color.a".
    struct Track {
        std::string node;  // its path below the object that is animated; empty for that itself
        std::string property;
        std::vector<Curve> curves;  // one for each part of the value
    };

    // Calls a method of the components on the object that is animated.
    struct Event {
        float time = 0;
        std::string method;
        CallArgument argument;
    };

    float length = 0;
    bool loop = false;
    std::vector<Track> tracks;
    std::vector<Event> events;

    // Where in the clip that much playing leads.
    float At(double time) const;
    // Adds the events behind the one moment and up to the other, in every round.
    void FindEvents(double from, double to, std::vector<Event>& found) const;
    void Free() override { tracks = {}, events = {}; }
};

// How a clip is written, here as a part of a template:
//
//   clip Show
//     length = 0.3                                 where the last key is, if not given
//     loop = false
//     position = {0: [0, -120], 0.3: [0, 0]}       of the animated object itself
//     @Title.CanvasGroup.alpha = {0: 0, 0.3: 1, ease: OutCirc}
//     events = [{time: 0.3, call: OnFinish, with: 1}]
Result<AssetRef<AnimationClip>> ReadClip(std::string_view name, const Json& fields);

// A clip that is being played.
class PlayingClip {
  public:
    PlayingClip() = default;
    explicit PlayingClip(AssetRef<AnimationClip> played) : clip(std::move(played)) { GoTo(0); }

    // Events in between are added to those due. In the frame in which it went somewhere it stays.
    void Advance(double seconds, std::vector<AnimationClip::Event>& due);
    void GoTo(double to);
    float Length() const { return clip ? clip->length : 0; }

    AssetRef<AnimationClip> clip;
    double time = 0;  // grows on behind the end
    float speed = 1;
    bool done = false;  // has rested at its end for a frame; never when it loops

  private:
    double heard_ = -1;  // events up to there were called
    std::int64_t wentInFrame_ = -1;
};

void CallEvents(SceneObject& object, const std::vector<AnimationClip::Event>& events);

}  // namespace engine
