// The engine runs while this object exists. There can be only one at a time. Each module stores its
// state in a part of the engine, so that nothing is left when the next engine starts.
#pragma once

#include <cstddef>
#include <vector>

namespace engine {

class Engine {
  public:
    Engine();
    Engine(const Engine&) = delete;
    Engine& operator=(const Engine&) = delete;
    ~Engine();

    static bool Running();

    // Returns the engine's only object of type T. The first call creates it. The engine destroys
    // its parts in reverse order, so a part's destructor can use the parts that its constructor has
    // used.
    template <class T>
    static T& Part() {
        static const std::size_t index = NextIndex();
        if (void* part = Find(index)) return *static_cast<T*>(part);
        T* made = new T;
        Add(index, made, [](void* part) { delete static_cast<T*>(part); });
        return *made;
    }

  private:
    struct Slot {
        void* part = nullptr;
        void (*destroy)(void*) = nullptr;
    };

    static std::size_t NextIndex();
    static void* Find(std::size_t index);
    static void Add(std::size_t index, void* part, void (*destroy)(void*));

    std::vector<Slot> slots_;
    std::vector<std::size_t> order_;
};

}  // namespace engine
