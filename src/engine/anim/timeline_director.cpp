/*
 * Moves a timeline forward and shows its state on objects. While it plays, OnLateFrame() advances
 * the time, calls the clip events that have come due, then has Evaluate() switch objects and mix
 * clips into one Pose for each node. calledUntil_ remembers where the events left off, so that the
 * next range of time continues from there. Events may stop the timeline, so isPlaying_ is read
 * again after them.
 */
#include "engine/anim/timeline_director.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"

namespace engine {

COMPONENT(TimelineDirector);

float TimelineDirector::Length() const {
    if (length > 0) return length;
    float end = 0;
    for (const ClipPart& part : clips)
        if (part.clip) end = std::max(end, part.start + part.clip->length);
    // An open end is stored as 0, so such a part counts with its start.
    for (const ActivePart& part : activations) end = std::max(end, std::max(part.start, part.end));
    return end;
}

void TimelineDirector::Play() {
    if (time_ >= Length() - Clock::Tolerance) SetTime(0);
    // A late update in this same frame then shows the starting time itself, without adding the
    // frame's delta.
    if (!isPlaying_) startedInFrame_ = Clock::FrameCount();
    isPlaying_ = true;
}

void TimelineDirector::Stop() {
    SetTime(0);
    if (std::exchange(isPlaying_, false)) stopped.Call();
}

void TimelineDirector::SetTime(float seconds) {
    time_ = seconds;
    // At time 0, the next range of events begins at -1, so that events at 0 lie inside it.
    calledUntil_ = seconds > 0 ? seconds : -1;
}

void TimelineDirector::Evaluate() {
    for (const ActivePart& part : activations) {
        const bool active = time_ >= part.start && (part.end == 0 || time_ < part.end);
        if (part.node && part.node->ActiveSelf() != active) part.node->SetActive(active);
    }
    for (std::size_t i = 0; i < clips.size(); ++i) {
        const ClipPart& part = clips[i];
        if (!part.node || time_ < part.start) continue;
        const auto weightAt = [this](const ClipPart& other) {
            const double since = time_ - other.start;
            return since < other.blend ? static_cast<float>(since / other.blend) : since >= 0;
        };
        float weight = weightAt(part);
        for (std::size_t later = i + 1; later < clips.size(); ++later)
            if (clips[later].node == part.node) weight *= 1 - weightAt(clips[later]);
        PoseOf(*part.node).Add(part.clip, time_ - part.start, weight);
    }
    // Poses stay in the list, so a node with no clip added this time gets its original values
    // back.
    for (NodePose& shown : poses_)
        if (shown.node) shown.pose.Show();
}

Pose& TimelineDirector::PoseOf(SceneObject& node) {
    for (NodePose& shown : poses_)
        if (shown.node.Get() == &node) return shown.pose;
    return poses_.emplace_back(&node, Pose(node)).pose;
}

void TimelineDirector::CallClipEvents(double from, double to) {
    for (std::size_t i = 0; i < clips.size(); ++i) {
        const ClipPart part = clips[i];
        std::vector<AnimationClip::Event> due;
        if (part.clip) part.clip->FindEvents(from - part.start, to - part.start, due);
        if (part.node) CallEvents(*part.node, due);
    }
}

void TimelineDirector::OnLateFrame() {
    if (!isPlaying_) return;
    const double end = Length();
    if (startedInFrame_ != Clock::FrameCount()) time_ += Clock::DeltaTime();
    if (time_ >= end - Clock::Tolerance) {
        // Events may call Stop() or SetTime(), so the time is updated before the events are called.
        time_ = loop && end > 0 ? std::fmod(std::max(time_, end), end) : end;
        // With a length of 2, a loop that goes from 1.9 to 2.1 calls the events up to 2 here and
        // those from -1 to 0.1 below.
        CallClipEvents(std::exchange(calledUntil_, loop ? -1 : end), end);
        if (!isPlaying_) return;
    }
    CallClipEvents(std::exchange(calledUntil_, time_), time_);
    if (!isPlaying_) return;  // an event has called Stop()
    Evaluate();
    if (loop || time_ < end) return;
    // Cleared before the signal, so that a handler can call Play() again.
    isPlaying_ = false;
    stopped.Call();
}

}  // namespace engine
