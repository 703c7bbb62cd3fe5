// Tweens change values over time.
//
//   TweenScale(icon, 2, 0.4f).Eased(Ease::InQuart).OnComplete([this] { ShowNext(); });
//   TweenNumber(this, 0, score, 1.5f, [this](int now) { label->SetText(std::to_string(now)); });
//
//   Sequence(this)
//       .Append(TweenScale(star, 1.5f, 0.2f))
//       .Join(TweenEuler(star, {0, 0, 360}, 0.2f))
//       .Interval(1)
//       .Call([this] { Close(); });
//
// A tween starts by itself in the frame in which it is created and follows the time scale. Its
// owner is the object that it changes, or the object that was given as the owner. When the owner is
// destroyed, the tween ends without calling any callbacks. tween_values.h lists the available
// tweens.
#pragma once

#include <functional>
#include <memory>

#include "engine/anim/ease.h"
#include "engine/tasks/task.h"

namespace engine {

class TweenState;
class SequenceState;

enum class Repeat { FromStart, BackAndForth };
enum class InnerCallbacks { Called, Skipped };
constexpr int Endless = -1;

// A handle to a tween. The tween continues without it. Calls on an empty handle do nothing.
class Tween {
  public:
    Tween() = default;
    explicit Tween(std::shared_ptr<TweenState> state) : state_(std::move(state)) {}

    // Change the settings. Call these functions right after creating the tween. The default ease is
    // OutQuad.
    const Tween& Eased(Ease ease, float overshoot = DefaultOvershoot) const;
    const Tween& Delayed(float seconds) const;
    const Tween& Looped(int times = Endless, Repeat repeat = Repeat::FromStart) const;
    const Tween& Unscaled() const;
    const Tween& OnUpdate(std::function<void()> callback) const;
    const Tween& OnComplete(std::function<void()> callback) const;

    // Returns false if the tween is complete or was killed, or if its owner was destroyed.
    bool IsActive() const;
    bool IsPaused() const;
    void Pause() const;
    void Resume() const;
    // Ends the tween without callbacks. All values stay as they are.
    void Kill() const;
    // Goes to the end now and calls the callbacks. For a sequence, the callbacks of its parts can
    // be skipped. Has no effect on endless tweens and on tweens inside a sequence.
    void Complete(InnerCallbacks inner = InnerCallbacks::Called) const;

    // Waits until the tween is complete. Throws Cancelled if it is killed before.
    Task<> Finished(const Life& cancel = {}) const;

  protected:
    static const std::shared_ptr<TweenState>& StateOf(const Tween& tween) { return tween.state_; }

    std::shared_ptr<TweenState> state_;
};

// A tween that runs other tweens, pauses and callbacks in a given order. Tweens inside a sequence
// run only as part of it. There, an endless tween runs only once.
class Sequence : public Tween {
  public:
    Sequence() = default;
    explicit Sequence(const Ref<Owner>& owner);

    // Add a tween, a pause or a callback after everything that the sequence contains so far.
    const Sequence& Append(const Tween& tween) const;
    const Sequence& Interval(float seconds) const;
    const Sequence& Call(std::function<void()> callback) const;
    // Adds a tween that starts together with the part that was added last.
    const Sequence& Join(const Tween& tween) const;
    // Add a tween or a callback at a time in seconds since the start of the sequence.
    const Sequence& Insert(float seconds, const Tween& tween) const;
    const Sequence& Insert(float seconds, std::function<void()> callback) const;

  private:
    SequenceState* State() const;
};

// End the tweens of an owner. For an object, this includes the tweens of its components. Tweens
// inside a sequence of another owner can be killed, but not completed.
void KillTweens(const Ref<Owner>& owner);
void CompleteTweens(const Ref<Owner>& owner, InnerCallbacks inner = InnerCallbacks::Called);

}  // namespace engine
