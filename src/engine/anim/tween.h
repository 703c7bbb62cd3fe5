// Values on their way from here to there.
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
// A tween runs by itself from the frame in which it is made, slowed by the time scale. It belongs
// to what it moves, or to the owner it was given: when that ends it falls silent, callbacks
// included. Which values there are stands in engine/anim/tween_values.h.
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

// A handle. Dropping it changes nothing; on an empty one every call does nothing.
class Tween {
  public:
    Tween() = default;
    explicit Tween(std::shared_ptr<TweenState> state) : state_(std::move(state)) {}

    // How it runs; to be said when it is made. Without an ease it is OutQuad.
    const Tween& Eased(Ease ease, float overshoot = DefaultOvershoot) const;
    const Tween& Delayed(float seconds) const;
    const Tween& Looped(int times = Endless, Repeat repeat = Repeat::FromStart) const;
    const Tween& Unscaled() const;
    const Tween& OnUpdate(std::function<void()> callback) const;
    const Tween& OnComplete(std::function<void()> callback) const;

    // Neither complete nor killed.
    bool IsActive() const;
    bool IsPaused() const;
    void Pause() const;
    void Resume() const;
    // Leaves everything where it is.
    void Kill() const;
    // Goes to the end at once and completes. A sequence may skip the callbacks inside it. An
    // endless tween has no end: it runs on.
    void Complete(InnerCallbacks inner = InnerCallbacks::Called) const;

    // Waits until it is complete; killed before, it throws Cancelled.
    Task<> Finished(const Life& cancel = {}) const;

  protected:
    static const std::shared_ptr<TweenState>& StateOf(const Tween& tween) { return tween.state_; }

    std::shared_ptr<TweenState> state_;
};

// Tweens, pauses and callbacks in one. What is put into it runs with it and no longer by itself; an
// endless tween counts as one pass.
class Sequence : public Tween {
  public:
    Sequence() = default;
    explicit Sequence(const Ref<Owner>& owner);

    // Behind everything so far.
    const Sequence& Append(const Tween& tween) const;
    const Sequence& Interval(float seconds) const;
    const Sequence& Call(std::function<void()> callback) const;
    // Beside what was put in last.
    const Sequence& Join(const Tween& tween) const;
    // At that time since the start.
    const Sequence& Insert(float seconds, const Tween& tween) const;
    const Sequence& Insert(float seconds, std::function<void()> callback) const;

  private:
    SequenceState* State() const;
};

// Those that belong to the owner, those inside sequences too. For an object that includes what
// belongs to its components.
void KillTweens(const Ref<Owner>& owner);
void CompleteTweens(const Ref<Owner>& owner, InnerCallbacks inner = InnerCallbacks::Called);

}  // namespace engine
