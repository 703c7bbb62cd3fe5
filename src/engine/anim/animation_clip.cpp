/*
 * Keeps the time of a playing clip and collects the events that it passes. Advance() moves the
 * time and gathers due events through FindEvents(); CallEvents() then runs them on the animated
 * object. ToClipTime() maps the ever-growing time to a position in the clip.
 */
#include "engine/anim/animation_clip.h"

#include <cmath>

#include "engine/scene/scene_object.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"

namespace engine {

float AnimationClip::ToClipTime(double time) const {
    if (!loop || length <= 0) return static_cast<float>(std::clamp<double>(time, 0, length));
    // With a length of 2, the time 5 becomes 5 - 2 * 2 = 1.
    return static_cast<float>(time - std::floor(time / length) * length);
}

void AnimationClip::FindEvents(double from, double to, std::vector<Event>& found) const {
    if (events.empty()) return;
    const bool repeats = loop && length > 0;
    // Begins with the loop that contains `from`.
    double start = repeats ? std::floor(std::max(from, 0.0) / length) * length : 0;
    do {
        for (const Event& event : events)
            if (start + event.time > from && start + event.time <= to) found.push_back(event);
        start += length;
    } while (repeats && start <= to);
}

void PlayingClip::Advance(double seconds, std::vector<AnimationClip::Event>& due) {
    if (!clip) return;
    if (setInFrame_ == Clock::FrameCount()) seconds = 0;
    // Uses the time before this step, so that the last frame is shown before the clip is done.
    done = !clip->loop && time >= clip->length && seconds > 0;
    time = std::max(time + seconds * speed, 0.0);
    clip->FindEvents(std::exchange(calledUntil_, time), time, due);
}

void PlayingClip::GoTo(double to) {
    time = to;
    // The start is exclusive in FindEvents(), so -1 lets events at time 0 fire.
    calledUntil_ = to > 0 ? to : -1;
    done = false;
    setInFrame_ = Clock::FrameCount();
}

void CallEvents(SceneObject& object, const std::vector<AnimationClip::Event>& events) {
    // An event may destroy the object, so each call checks it again.
    const Ref<SceneObject> ref = &object;
    for (const AnimationClip::Event& event : events)
        if (ref && !CallMethod(object, event.method, event.argument))
            Log::Warning("Animation", "no component on {} has the method {} that an event calls",
                         object.Name(), event.method);
}

}  // namespace engine
