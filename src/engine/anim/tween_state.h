// What a tween is while it runs; only engine/anim/ looks in here.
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

    // With the delay and all passes; one pass when it is endless.
    double Length() const;
    // Goes to that moment since its beginning, through everything that comes before.
    void Run(double to, InnerCallbacks inner);
    // Calls its own callbacks about that.
    void Tell();
    // Both, for one that no sequence runs.
    void RunAlone(double to, InnerCallbacks inner);
    void Complete(InnerCallbacks inner);
    // Back to the beginning, silently, to run again.
    void Rewind();
    void End();
    virtual void KillOf(const Owner& other);
    bool BelongsTo(const Owner& other) const;
    bool Silent() const { return ended || !owner; }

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
    double moment = 0;
    std::int64_t bornInFrame = 0;
    bool inSequence = false;
    bool paused = false;
    bool complete = false;
    bool ended = false;

  protected:
    virtual void Begin() {}
    // To a moment within one pass.
    virtual void Show(float at, InnerCallbacks inner) = 0;
    virtual void RewindInside() = 0;

  private:
    void GoTo(double running, InnerCallbacks inner);

    int pass_ = 0;
    bool begun_ = false;
};

class SequenceState final : public TweenState {
  public:
    explicit SequenceState(const Ref<Owner>& owner) : TweenState(owner, 0) {}

    void Add(float start, std::shared_ptr<TweenState> tween);
    void Add(float start, std::function<void()> callback);
    void Extend(float start, double length);
    void KillOf(const Owner& other) override;

    float lastStart = 0;

  private:
    template <class T>
    struct Entry {
        float start;
        T what;
    };

    void Show(float at, InnerCallbacks inner) override;
    void RewindInside() override;
    void ShowTweens(float at, InnerCallbacks inner);

    std::vector<Entry<std::shared_ptr<TweenState>>> tweens_;  // both by their start
    std::vector<Entry<std::function<void()>>> callbacks_;
    std::size_t nextCallback_ = 0;
    float at_ = 0;
};

// Makes it run in every frame.
Tween Start(std::shared_ptr<TweenState> state);

}  // namespace engine
