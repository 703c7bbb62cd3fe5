// Owns the objects of classes that derive from Singleton. Each class has at most one object:
//
//   class Score : public Singleton<Score> { ... };
//   World::Instance().AddSingleton<Score>();
//   Score::Instance()->Add(1);
#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <string>
#include <typeindex>

#include "engine/tasks/type_name.h"

class ASingleton {
  public:
    virtual ~ASingleton() = default;
    virtual void Register() = 0;
    virtual void Dispose() = 0;
};

template <class T>
class Singleton : public ASingleton {
  public:
    ~Singleton() override { Singleton::Dispose(); }

    static T* Instance() { return instance_; }

    void Register() override {
        if (instance_)
            throw std::logic_error("singleton register twice! " + engine::TypeName(typeid(T)));
        instance_ = static_cast<T*>(this);
    }
    void Dispose() override {
        if (instance_ == this) instance_ = nullptr;
    }

  private:
    static inline T* instance_ = nullptr;
};

class World {
  public:
    static World& Instance();
    // Destroys the World and all singletons. This also happens when the engine ends. The next call
    // of Instance() creates a new World.
    static void Dispose();

    template <class T, class... Args>
    T& AddSingleton(Args&&... args) {
        return AddSingleton(std::make_unique<T>(std::forward<Args>(args)...));
    }
    template <class T>
    T& AddSingleton(std::unique_ptr<T> singleton) {
        T& added = *singleton;
        // Throws if this class already has a singleton. The existing one is kept.
        added.Register();
        const std::lock_guard lock(mutex_);
        singletons_[typeid(added)] = std::move(singleton);
        return added;
    }

  private:
    std::mutex mutex_;
    std::map<std::type_index, std::unique_ptr<ASingleton>> singletons_;
};
