// Pools that keep unused objects to reuse them. RuntimeCore::ObjectPool is shared by all types and
// threads. Core::ObjectPool::ObjectPool is for one type and one thread.
#pragma once

#include <deque>
#include <functional>

#include "core/pools/world.h"

namespace RuntimeCore {

// Keeps up to 1001 unused objects of each type, so that Fetch() can return them again. Recycle()
// does not reset an object: the caller must do that first.
class ObjectPool : public Singleton<ObjectPool> {
  public:
    template <class T>
    std::unique_ptr<T> Fetch() {
        {
            const std::lock_guard lock(mutex_);
            Pool& pool = pools_[typeid(T)];
            Idle object = std::move(pool.next);
            if (!object && !pool.others.empty()) {
                object = std::move(pool.others.front());
                pool.others.pop_front();
            }
            if (object) return std::unique_ptr<T>(static_cast<T*>(object.release()));
        }
        return std::make_unique<T>();
    }

    template <class T>
    void Recycle(std::unique_ptr<T> object) {
        Idle idle(object.release(), [](void* object) { delete static_cast<T*>(object); });
        const std::lock_guard lock(mutex_);
        Pool& pool = pools_[typeid(T)];
        if (!pool.next)
            pool.next = std::move(idle);
        else if (pool.others.size() < MaxCapacity)
            pool.others.push_back(std::move(idle));
    }

    static constexpr std::size_t MaxCapacity = 1000;

  private:
    using Idle = std::unique_ptr<void, void (*)(void*)>;
    struct Pool {
        Idle next{nullptr, nullptr};  // returned by the next Fetch()
        std::deque<Idle> others;      // returned after it, the oldest first
    };

    std::mutex mutex_;
    std::map<std::type_index, Pool> pools_;
};

}  // namespace RuntimeCore

namespace Core::ObjectPool {

template <class T>
class ObjectPool {
  public:
    using Object = std::shared_ptr<T>;
    using Handler = std::function<void(T&)>;

    struct Options {
        int capacity = 0;          // number of objects that are created in advance
        int maximumRetained = -1;  // maximum number of unused objects to keep; -1: unlimited
        Handler onCreate = nullptr;
        Handler onRelease = nullptr;
        Handler onDispose = nullptr;
        std::function<Object()> make = [] { return std::make_shared<T>(); };
    };

    explicit ObjectPool(Options options = {}) : options_(std::move(options)) {
        for (int i = 0; i < options_.capacity; ++i) queue_.push_back(Create());
    }

    Object Get(const Handler& onGet = nullptr) {
        Object object;
        if (queue_.empty()) {
            object = Create();
        } else {
            object = std::move(queue_.front());
            queue_.pop_front();
        }
        if (onGet) onGet(*object);
        return object;
    }
    void Release(Object object) {
        if (options_.onRelease) options_.onRelease(*object);
        if (options_.maximumRetained < 0 || Count() < options_.maximumRetained)
            queue_.push_back(std::move(object));
    }
    void OnDispose() {
        for (; !queue_.empty(); queue_.pop_front())
            if (options_.onDispose) options_.onDispose(*queue_.front());
    }
    int Count() const { return static_cast<int>(queue_.size()); }

  private:
    Object Create() const {
        Object object = options_.make();
        if (options_.onCreate) options_.onCreate(*object);
        return object;
    }

    Options options_;
    std::deque<Object> queue_;
};

}  // namespace Core::ObjectPool

// A std::vector from RuntimeCore::ObjectPool. When the returned pointer is destroyed, the vector is
// cleared and returned to the pool:
//
//   auto shots = ListComponent<int>::Create();
//   shots->push_back(3);
template <class T>
class ListComponent : public std::vector<T> {
  public:
    struct Return {
        void operator()(ListComponent* list) const {
            std::unique_ptr<ListComponent> owned(list);
            owned->clear();
            if (auto* pool = RuntimeCore::ObjectPool::Instance()) pool->Recycle(std::move(owned));
        }
    };
    using Pooled = std::unique_ptr<ListComponent, Return>;

    static Pooled Create() {
        auto* pool = RuntimeCore::ObjectPool::Instance();
        return Pooled(pool ? pool->Fetch<ListComponent>().release() : new ListComponent);
    }
};
