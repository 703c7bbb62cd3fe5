// The engine, which runs from the construction of this object to its destruction; one at a time.
// Each module keeps its state in a part of it, so that nothing survives from one run to the next.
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

    // The one T of this run, made at its first use. Parts end in reverse order, so a part may use
    // in its destructor those that it asked for in its constructor.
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
