/*
 * Works out what a tween shows at a given time, and runs the parts of a sequence. Run() sets the
 * time and has GoTo() turn it into a loop pass and a position in that pass, which Show() applies;
 * CallCallbacks() follows as a separate step. A tween on its own goes through RunAndNotify(),
 * which also ends it when complete, while a sequence calls the two steps for its parts and leaves
 * them alive for another pass. Callbacks can pause or kill a tween, so its flags are read again
 * after them.
 */
#include "engine/anim/tween_state.h"

#include "engine/scene/scene_object.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"

namespace engine {
namespace {

void Call(const std::function<void()>& callback) {
    if (callback) CallAndLogErrors("Tween", "a callback", callback);
}

}  // namespace

double TweenState::Length() const {
    // The delay counts once, and an endless tween counts as one pass: a delay of 0.5, a duration
    // of 2 and 3 loops give 6.5.
    return delay + static_cast<double>(duration) * std::max(loops, 1);
}

bool TweenState::BelongsTo(const Owner& other) const {
    const Owner* const mine = owner.Get();
    if (mine == &other) return true;
    const auto* component = dynamic_cast<const Component*>(mine);
    return component && &component->Object() == &other;
}

void TweenState::KillTweensOf(const Owner& other) {
    if (BelongsTo(other)) End();
}

void TweenState::End() {
    ended = true;
    finished.reset();
}

void TweenState::Run(double to, InnerCallbacks inner) {
    if (HasEnded()) return End();
    const double length = Length();
    // Snaps to the exact length, so that a rounding error does not leave the tween just short of
    // complete.
    elapsed = std::abs(to - length) < Clock::Tolerance ? length : to;
    // Begin() is held back until the delay is over. Once begun, a tween that runs back into its
    // delay still shows its start.
    if (elapsed < delay && !hasBegun_) return;
    if (!CallAndLogErrors("Tween", "a value", [&] { GoTo(std::max(elapsed - delay, 0.0), inner); }))
        End();
    if (!HasEnded() && !paused) complete = loops != Endless && elapsed >= length;
}

void TweenState::CallCallbacks() {
    if (!hasBegun_ || HasEnded()) return;
    Call(onUpdate);
    if (!complete || HasEnded()) return;
    Call(onComplete);
    if (finished) finished->SetResult();
}

void TweenState::RunAndNotify(double to, InnerCallbacks inner) {
    if (complete) return;  // a callback of this tween has called Complete()
    Run(to, inner);
    CallCallbacks();
    if (complete) End();
}

void TweenState::Complete(InnerCallbacks inner) {
    if (loops == Endless || inSequence) return;
    // Needed first, because Run() does not mark a paused tween as complete.
    paused = false;
    RunAndNotify(Length(), inner);
}

void TweenState::GoTo(double running, InnerCallbacks inner) {
    if (!std::exchange(hasBegun_, true)) Begin();
    const auto show = [&](double at) {
        const bool back = repeat == Repeat::BackAndForth && pass_ % 2 == 1;
        Show(static_cast<float>(back ? duration - at : at), inner);
    };
    int pass = 0;
    if (loops != 1 && duration > 0) {
        pass = static_cast<int>(running / duration);
        // With a duration of 2 and 3 loops, time 6 gives pass 3, which is held at 2, so the end of
        // the last pass is shown and not the start of another.
        if (loops != Endless) pass = std::min(pass, loops - 1);
    }
    while (pass_ < pass) {
        // Shows the end of passes that a long frame skips, so that callbacks inside them are still
        // reached. On a pause, pass_ stays as it is and the next call goes on in the same pass.
        show(duration);
        if (paused || HasEnded()) return;
        ++pass_;
        if (repeat == Repeat::FromStart) RewindInside();
    }
    pass_ = pass;
    show(std::min<double>(running - static_cast<double>(pass) * duration, duration));
}

void TweenState::Rewind() {
    elapsed = 0;
    pass_ = 0;
    complete = false;
    // hasBegun_ stays set, so Begin() does not run a second time in the next pass.
    if (hasBegun_ && !HasEnded()) RewindInside();
}

void SequenceState::Add(float start, std::shared_ptr<TweenState> tween) {
    tween->inSequence = true;
    if (tween->loops == Endless) tween->loops = 1;  // a sequence needs an end
    Extend(start, tween->Length());
    // Places a part after those with the same start, which keeps them in the order in which they
    // were added.
    const auto position = std::upper_bound(tweens_.begin(), tweens_.end(), start,
                                           [](float a, const auto& b) { return a < b.start; });
    tweens_.insert(position, {start, std::move(tween)});
}

void SequenceState::Add(float start, std::function<void()> callback) {
    Extend(start, 0);
    const auto position = std::upper_bound(callbacks_.begin(), callbacks_.end(), start,
                                           [](float a, const auto& b) { return a < b.start; });
    callbacks_.insert(position, {start, std::move(callback)});
}

void SequenceState::Extend(float start, double length) {
    lastStart = start;
    duration = std::max(duration, static_cast<float>(start + length));
}

void SequenceState::KillTweensOf(const Owner& other) {
    TweenState::KillTweensOf(other);
    for (auto& tween : tweens_) tween.part->KillTweensOf(other);
}

void SequenceState::Show(float at, InnerCallbacks inner) {
    // When the sequence runs forwards, it stops at each callback to call it. So everything happens
    // in order, and the callback can pause or end the sequence. When it runs backwards, no
    // callbacks are called.
    while (nextCallback_ < callbacks_.size() &&
           callbacks_[nextCallback_].start <= at + Clock::Tolerance) {
        // Copied, because the call may change the list.
        const auto callback = callbacks_[nextCallback_++];
        // The index has already moved on, so a callback that pauses the sequence is not called
        // again after Resume().
        ShowTweens(callback.start, inner);
        if (inner == InnerCallbacks::Called) Call(callback.part);
        if (paused || HasEnded()) return;
    }
    // Going back from 2.5 to 1.5 makes a callback at 2 due again for the next run forwards.
    while (nextCallback_ > 0 && callbacks_[nextCallback_ - 1].start > at + Clock::Tolerance)
        --nextCallback_;
    ShowTweens(at, inner);
}

void SequenceState::ShowTweens(float at, InnerCallbacks inner) {
    const auto show = [&](std::size_t i) {
        TweenState& tween = *tweens_[i].part;
        const double elapsed = std::min<double>(at - tweens_[i].start, tween.Length());
        // At time 0.4, a part that starts at 1 is left alone, unless it has run before; then it
        // goes back to its own time 0.
        if (elapsed < 0 && tween.elapsed <= 0) return;
        if (elapsed >= tween.Length() && tween.complete) return;
        tween.Run(std::max(elapsed, 0.0), inner);
        if (inner == InnerCallbacks::Called) tween.CallCallbacks();
    };
    // When the sequence runs backwards, the last tween is undone first. Callbacks may add tweens to
    // the list, so the loops use indexes.
    if (std::exchange(at_, at) <= at)
        for (std::size_t i = 0; i < tweens_.size(); ++i) show(i);
    else
        for (std::size_t i = tweens_.size(); i-- > 0;) show(i);
}

void SequenceState::RewindInside() {
    for (auto tween = tweens_.rbegin(); tween != tweens_.rend(); ++tween) tween->part->Rewind();
    nextCallback_ = 0;
    at_ = 0;
}

}  // namespace engine
