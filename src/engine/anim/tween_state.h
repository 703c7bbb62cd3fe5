// The state of a running tween. Used only in engine/anim/. The tween runs `loops` times, and each
// repetition takes `duration` seconds.
#pragma once

#include <optional>
#include <vector>

#include "engine/anim/tween.h"
#include "engine/tasks/wait.h"

namespace engine {

class TweenState {
  public:
    explicit TweenState(const Ref<Owner>& owner, float duration)
        : duration(duration), owner(owner), ended(!owner) {}
    virtual ~TweenState() = default;

    // Returns the seconds that the delay and all repetitions take. An endless tween counts as one
    // repetition.
    double Length() const;
    // Goes to a time, in seconds since the start. If several repetitions end before this time,
    // shows the end of each, so that no callback in a sequence is skipped.
    void Run(double to, InnerCallbacks inner);
    // Calls onUpdate and, if the tween is complete, onComplete.
    void CallCallbacks();
    // Runs a tween that is not inside a sequence, calls its callbacks, and ends it when it is
    // complete.
    void RunAndNotify(double to, InnerCallbacks inner);
    void Complete(InnerCallbacks inner);
    // Returns to the beginning without callbacks, to run again.
    void Rewind();
    void End();
    virtual void KillTweensOf(const Owner& other);
    bool BelongsTo(const Owner& other) const;
    bool HasEnded() const { return ended || !owner; }

    float duration;
    float delay = 0;
    int loops = 1;
    Repeat repeat = Repeat::FromStart;
    Ease ease = Ease::OutQuad;
    float overshoot = DefaultOvershoot;
    TimeKind time = TimeKind::Scaled;
    std::function<void()> onUpdate, onComplete;
    std::optional<CompletionSource<>> finished;

    Ref<Owner> owner;
    double elapsed = 0;
    std::int64_t startFrame = 0;
    bool inSequence = false;
    bool paused = false;
    bool complete = false;
    bool ended = false;

  protected:
    virtual void Begin() {}
    // Shows the state at a time within one repetition, in seconds since its start.
    virtual void Show(float at, InnerCallbacks inner) = 0;
    virtual void RewindInside() = 0;

  private:
    void GoTo(double running, InnerCallbacks inner);

    int pass_ = 0;
    bool hasBegun_ = false;
};

class SequenceState final : public TweenState {
  public:
    explicit SequenceState(const Ref<Owner>& owner) : TweenState(owner, 0) {}

    void Add(float start, std::shared_ptr<TweenState> tween);
    void Add(float start, std::function<void()> callback);
    void Extend(float start, double length);
    void KillTweensOf(const Owner& other) override;

    float lastStart = 0;

  private:
    template <class T>
    struct Entry {
        float start;
        T part;
    };

    void Show(float at, InnerCallbacks inner) override;
    void RewindInside() override;
    void ShowTweens(float at, InnerCallbacks inner);

    std::vector<Entry<std::shared_ptr<TweenState>>> tweens_;  // sorted by start
    std::vector<Entry<std::function<void()>>> callbacks_;
    std::size_t nextCallback_ = 0;
    float at_ = 0;
};

// Runs the tween in each frame until it ends.
Tween Start(std::shared_ptr<TweenState> state);

}  // namespace engine
