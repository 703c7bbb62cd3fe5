// Prevents calls to objects that no longer exist. Code that calls back later stores the Life of the
// receiver and checks it before the call.
#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace engine {

// Keeps a registration, such as that of a listener, until this object is destroyed. Can be moved,
// but not copied.
class [[nodiscard]] Subscription {
  public:
    class Source {
      public:
        virtual ~Source() = default;
        virtual void Remove(std::uint64_t id) = 0;
    };

    Subscription() = default;
    Subscription(std::weak_ptr<Source> source, std::uint64_t id)
        : source_(std::move(source)), id_(id) {}
    Subscription(Subscription&& other) noexcept
        : source_(std::exchange(other.source_, {})), id_(other.id_) {}
    Subscription& operator=(Subscription&& other) noexcept {
        if (this != &other) {
            End();
            source_ = std::exchange(other.source_, {});
            id_ = other.id_;
        }
        return *this;
    }
    ~Subscription() { End(); }

    void End();

  private:
    std::weak_ptr<Source> source_;
    std::uint64_t id_ = 0;
};

// Shows whether an Owner still exists. A default Life never ends. Waits that get a Life are
// cancelled when it ends.
class Life {
  public:
    Life() = default;

    bool Ended() const { return state_ && state_->ended; }
    // Calls the function once when the life ends, or immediately if it has already ended.
    Subscription OnEnd(std::function<void()> callback) const;

  private:
    friend class Owner;

    struct State : Subscription::Source {
        void Remove(std::uint64_t id) override;
        void End();

        bool ended = false;
        std::uint64_t lastId = 0;
        std::vector<std::pair<std::uint64_t, std::function<void()>>> callbacks;
    };

    std::shared_ptr<State> state_;
};

// Base class of everything that receives callbacks. An Owner can also be used alone, to cancel
// tasks: its life ends when it is destroyed.
class Owner {
  public:
    Owner() = default;
    Owner(const Owner&) : Owner() {}
    Owner& operator=(const Owner&) { return *this; }
    virtual ~Owner();

    Life GetLife() const;
    // Ends the life now instead of in the destructor. From then on, the owner gets no callbacks,
    // not even those that are registered later.
    void EndLife();

  private:
    mutable Life life_;
};

// An Owner that is only used to cancel tasks and callbacks.
using CancellationSource = Owner;

// A pointer that becomes null when its object ends. T derives from Owner.
template <class T>
class Ref {
  public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(object) {
        if (object) life_ = object->GetLife();
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(other.Get()) {}

    T* Get() const { return life_.Ended() ? nullptr : object_; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }

  private:
    T* object_ = nullptr;
    Life life_;
};

// The listeners of a Signal, stored in the same way for all argument types.
class SignalListeners : public Subscription::Source {
  public:
    // Exists during a call of the signal. Until the last one is destroyed, ended listeners stay in
    // the list, so that indices remain valid.
    class Running {
      public:
        explicit Running(SignalListeners& listeners);
        ~Running();

      private:
        SignalListeners& listeners_;
    };

    std::uint64_t Add(Life owner, std::shared_ptr<void> handler);
    void Remove(std::uint64_t id) override;
    void Clear();
    bool Empty() const;
    std::size_t Count() const { return entries_.size(); }
    // Returns the handler, or null if the listener was removed or its owner's life has ended.
    void* Handler(std::size_t index) const;

  private:
    struct Entry {
        std::uint64_t id;
        Life owner;
        std::shared_ptr<void> handler;
        bool removed = false;

        bool Ended() const { return removed || owner.Ended(); }
    };

    void Sweep();

    std::vector<Entry> entries_;
    std::uint64_t lastId_ = 0;
    int calls_ = 0;
};

// Calls any number of listeners, in the order in which they were added. During a call, listeners
// may add and remove listeners and call the signal again. Removed listeners are skipped
// immediately; new ones are first called by the next call.
template <class... Args>
class Signal {
  public:
    using Handler = std::function<void(Args...)>;

    Subscription Add(Handler handler) {
        return {listeners_, listeners_->Add({}, std::make_shared<Handler>(std::move(handler)))};
    }
    // Adds a listener that is removed when the owner's life ends.
    void Add(const Life& owner, Handler handler) {
        listeners_->Add(owner, std::make_shared<Handler>(std::move(handler)));
    }

    void Call(Args... args) const {
        // Keeps the listeners until the call has ended, because one may destroy this signal.
        const std::shared_ptr<SignalListeners> listeners = listeners_;
        const SignalListeners::Running running(*listeners);
        for (std::size_t i = 0, count = listeners->Count(); i < count; ++i)
            if (void* const handler = listeners->Handler(i))
                (*static_cast<const Handler*>(handler))(args...);
    }
    void Clear() { listeners_->Clear(); }
    bool Empty() const { return listeners_->Empty(); }

  private:
    std::shared_ptr<SignalListeners> listeners_ = std::make_shared<SignalListeners>();
};

}  // namespace engine
