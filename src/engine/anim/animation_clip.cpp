#include "engine/anim/animation_clip.h"

#include <cmath>

#include "engine/scene/scene_object.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"

namespace engine {

float AnimationClip::At(double time) const {
    if (!loop || length <= 0) return static_cast<float>(std::clamp<double>(time, 0, length));
    return static_cast<float>(time - std::floor(time / length) * length);
}

void PlayingClip::Advance(double seconds, std::vector<AnimationClip::Event>& due) {
    if (!clip) return;
    const double length = clip->length;
    if (wentInFrame_ == Clock::FrameCount()) seconds = 0;
    done = !clip->loop && time >= length && seconds > 0;
    time = std::max(time + seconds * speed, 0.0);
    const double from = std::exchange(heard_, time);
    double pass = clip->loop && length > 0 ? std::floor(std::max(from, 0.0) / length) * length : 0;
    do {
        for (const AnimationClip::Event& event : clip->events)
            if (pass + event.time > from && pass + event.time <= time) due.push_back(event);
        pass += length;
    } while (clip->loop && length > 0 && pass <= time);
}

void PlayingClip::GoTo(double to) {
    time = to;
    heard_ = to > 0 ? to : -1;
    done = false;
    wentInFrame_ = Clock::FrameCount();
}

void CallEvents(SceneObject& object, const std::vector<AnimationClip::Event>& events) {
    const Ref<SceneObject> ref = &object;
    for (const AnimationClip::Event& event : events)
        if (ref && !CallMethod(object, event.method, event.argument))
            Log::Warning("Animation", "nothing on {} hears the event {}", object.Name(),
                         event.method);
}

}  // namespace engine
