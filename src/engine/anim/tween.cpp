/*
 * Keeps the list of running tweens and gives callers handles to them. Start() puts a state into
 * the list, and in the tasks phase Run() moves the listed states forward by the time that has
 * passed, then drops those that have ended or joined a sequence. A Tween shares its state with the
 * list, so its calls act on the running tween directly. A Sequence is itself such a tween, and its
 * state runs the parts.
 */
#include "engine/anim/tween.h"

#include "engine/anim/tween_state.h"
#include "engine/engine.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/erase.h"
#include "engine/tasks/step.h"

namespace engine {
namespace {

// Runs the tweens that are not inside a sequence.
class Tweens {
  public:
    Tweens() {
        During(Phase::Tasks).Add(life_.GetLife(), [this] { Run(); });
    }
    ~Tweens() {
        // Empties the list first, because destroying a tween may start others.
        while (!running_.empty()) std::exchange(running_, {}).clear();
    }

    void Add(std::shared_ptr<TweenState> state) {
        // Run() gives a tween no time in the frame in which it was added, so that it shows its
        // first value before moving on.
        state->startFrame = Clock::FrameCount();
        running_.push_back(std::move(state));
    }

    // Ended states stay in the list until Run() has finished its loop, so a callback can end
    // tweens without shifting the indexes. The list holds pointers, which keeps the reference
    // valid if it grows.
    template <class Function>
    void Each(Function&& function) {
        // Callbacks may add tweens to this list. This loop leaves the new ones out.
        for (std::size_t i = 0, count = running_.size(); i < count; ++i)
            if (TweenState& state = *running_[i]; !state.ended && !state.inSequence)
                function(state);
    }

  private:
    void Run() {
        // Indexed by TimeKind, so the order of these two entries has to match that enum.
        const double passed[] = {Clock::Time() - time_, Clock::UnscaledTime() - unscaledTime_};
        time_ += passed[0];
        unscaledTime_ += passed[1];
        Each([&](TweenState& state) {
            if (state.paused) return;
            const bool isNew = state.startFrame == Clock::FrameCount();
            const double step = isNew ? 0 : passed[static_cast<int>(state.time)];
            state.RunAndNotify(state.elapsed + step, InnerCallbacks::Called);
        });
        EraseThenDestroy(running_,
                         [](const auto& state) { return state->ended || state->inSequence; });
    }

    std::vector<std::shared_ptr<TweenState>> running_;
    double time_ = Clock::Time();
    double unscaledTime_ = Clock::UnscaledTime();
    CancellationSource life_;
};

Tweens& Running() {
    return Engine::Part<Tweens>();
}

}  // namespace

Tween Start(std::shared_ptr<TweenState> state) {
    Running().Add(state);
    return Tween(std::move(state));
}

void KillTweens(const Ref<Owner>& owner) {
    Running().Each([&](TweenState& state) {
        // A sequence passes this on to its parts, which Each() itself leaves out.
        if (owner) state.KillTweensOf(*owner);
    });
}

// A tween that a callback starts meanwhile is not completed, even if it has the same owner.
void CompleteTweens(const Ref<Owner>& owner, InnerCallbacks inner) {
    Running().Each([&](TweenState& state) {
        if (owner && state.BelongsTo(*owner)) state.Complete(inner);
    });
}

const Tween& Tween::Eased(Ease ease, float overshoot) const {
    if (state_) {
        state_->ease = ease;
        state_->overshoot = overshoot;
    }
    return *this;
}

const Tween& Tween::Delayed(float seconds) const {
    if (state_) state_->delay = seconds;
    return *this;
}

// A sequence reads the length of a tween when it is added, so loops and delays set afterwards do
// not extend the sequence.
const Tween& Tween::Looped(int times, Repeat repeat) const {
    if (state_) {
        state_->loops = times;
        state_->repeat = repeat;
    }
    return *this;
}

const Tween& Tween::Unscaled() const {
    if (state_) state_->time = TimeKind::Unscaled;
    return *this;
}

const Tween& Tween::OnUpdate(std::function<void()> callback) const {
    if (state_) state_->onUpdate = std::move(callback);
    return *this;
}

const Tween& Tween::OnComplete(std::function<void()> callback) const {
    if (state_) state_->onComplete = std::move(callback);
    return *this;
}

bool Tween::IsActive() const {
    return state_ && !state_->HasEnded();
}

bool Tween::IsPaused() const {
    return IsActive() && state_->paused;
}

void Tween::Pause() const {
    if (state_) state_->paused = true;
}

void Tween::Resume() const {
    if (state_) state_->paused = false;
}

void Tween::Kill() const {
    if (state_) state_->End();
}

void Tween::Complete(InnerCallbacks inner) const {
    if (state_) state_->Complete(inner);
}

Task<> Tween::Finished(const Life& cancel) const {
    CompletionSource<> source;
    // Completeness is checked first, because a tween that has reached its end is inactive too. If
    // it was killed instead, the source is dropped without a result, which ends the wait with
    // Cancelled.
    if (!state_ || state_->complete) {
        source.SetResult();
    } else if (IsActive()) {
        if (!state_->finished) state_->finished = source;
        source = *state_->finished;
    }
    return source.Wait(cancel);
}

Sequence::Sequence(const Ref<Owner>& owner)
    : Tween(Start(std::make_shared<SequenceState>(owner))) {}

// The cast holds, since a Sequence is either empty or made with a SequenceState.
SequenceState* Sequence::State() const {
    return static_cast<SequenceState*>(state_.get());
}

const Sequence& Sequence::Insert(float seconds, const Tween& tween) const {
    if (SequenceState* state = State())
        if (const auto& inner = StateOf(tween)) state->Add(seconds, inner);
    return *this;
}

const Sequence& Sequence::Insert(float seconds, std::function<void()> callback) const {
    if (SequenceState* state = State()) state->Add(seconds, std::move(callback));
    return *this;
}

const Sequence& Sequence::Append(const Tween& tween) const {
    return Insert(state_ ? state_->duration : 0, tween);
}

const Sequence& Sequence::Join(const Tween& tween) const {
    return Insert(state_ ? State()->lastStart : 0, tween);
}

const Sequence& Sequence::Call(std::function<void()> callback) const {
    return Insert(state_ ? state_->duration : 0, std::move(callback));
}

// After a first part of 0.2 seconds, Interval(1) moves the end to 1.2, where the next Append() or
// Call() begins. The pause also counts as the last part, so a Join() right after it starts at 0.2.
const Sequence& Sequence::Interval(float seconds) const {
    if (SequenceState* state = State()) state->Extend(state->duration, seconds);
    return *this;
}

}  // namespace engine
