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

    void End() {
        if (auto source = std::exchange(source_, {}).lock()) source->Remove(id_);
    }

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
    virtual ~Owner() { EndLife(); }

    Life GetLife() const;
    // Ends the life now instead of in the destructor. From then on, the owner gets no callbacks,
    // not even those that are registered later.
    void EndLife();

  private:
    mutable Life life_;
};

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

// Calls any number of listeners, in the order in which they were added. During a call, listeners
// may add and remove listeners and call the signal again. Removed listeners are skipped
// immediately; new ones are first called by the next call.
template <class... Args>
class Signal {
  public:
    using Handler = std::function<void(Args...)>;

    Subscription Add(Handler handler) { return {list_, list_->Add({}, std::move(handler))}; }
    // Adds a listener that is removed when the owner's life ends.
    void Add(const Life& owner, Handler handler) { list_->Add(owner, std::move(handler)); }

    void Call(Args... args) const {
        // Keeps the list until the call has ended, because a listener may destroy this signal.
        const std::shared_ptr<List> list = list_;
        list->Call(args...);
    }
    void Clear() { list_->Clear(); }
    bool Empty() const { return list_->Empty(); }

  private:
    struct Entry {
        std::uint64_t id;
        Life owner;
        Handler handler;
        bool removed = false;

        bool Ended() const { return removed || owner.Ended(); }
    };

    struct List : Subscription::Source {
        std::uint64_t Add(Life owner, Handler handler) {
            if (calls == 0) Sweep();
            entries.push_back(
                std::make_shared<Entry>(Entry{++lastId, std::move(owner), std::move(handler)}));
            return lastId;
        }
        void Remove(std::uint64_t id) override {
            for (auto& entry : entries)
                if (entry->id == id) entry->removed = true;
            if (calls == 0) Sweep();
        }
        void Clear() {
            for (auto& entry : entries) entry->removed = true;
            if (calls == 0) Sweep();
        }
        bool Empty() const {
            for (auto& entry : entries)
                if (!entry->Ended()) return false;
            return true;
        }
        void Call(Args&... args) {
            struct Depth {
                explicit Depth(List& list) : list(list) { ++list.calls; }
                ~Depth() {
                    if (--list.calls == 0) list.Sweep();
                }
                List& list;
            } depth(*this);
            for (std::size_t i = 0, count = entries.size(); i < count; ++i) {
                const std::shared_ptr<Entry> entry = entries[i];
                if (!entry->Ended()) entry->handler(args...);
            }
        }
        void Sweep() {
            // The listeners are destroyed after the list has changed, because they may own other
            // subscriptions of this signal.
            const auto ended = std::stable_partition(
                entries.begin(), entries.end(), [](const auto& entry) { return !entry->Ended(); });
            const std::vector removed(ended, entries.end());
            entries.erase(ended, entries.end());
        }

        std::vector<std::shared_ptr<Entry>> entries;
        std::uint64_t lastId = 0;
        int calls = 0;
    };

    std::shared_ptr<List> list_ = std::make_shared<List>();
};

}  // namespace engine
