/*
 * Keeps the engine's parts in a table of slots, where a type's index is drawn once per process,
 * and records the order in which they were made. Lookups go through `running`, so parts exist only
 * between the engine's constructor and the end of its destructor.
 */
#include "engine/engine.h"

#include <stdexcept>

namespace engine {
namespace {

Engine* running = nullptr;
// Keeps counting across engines, because Part() stores each index in a static variable.
std::size_t indexes = 0;

}  // namespace

Engine::Engine() {
    if (running) throw std::logic_error("an engine runs already: end it before making another");
    running = this;
}

Engine::~Engine() {
    while (!order_.empty()) {
        const std::size_t index = order_.back();
        order_.pop_back();
        // The pointer to the part is cleared last, because the part's destructor may still use it.
        slots_[index].destroy(slots_[index].part);
        slots_[index] = {};
    }
    running = nullptr;
}

bool Engine::Running() {
    return running != nullptr;
}

std::size_t Engine::NextIndex() {
    return indexes++;
}

void* Engine::Find(std::size_t index) {
    if (!running) throw std::logic_error("no engine runs: make an engine::Engine first");
    return index < running->slots_.size() ? running->slots_[index].part : nullptr;
}

void Engine::Add(std::size_t index, void* part, void (*destroy)(void*)) {
    if (running->slots_.size() <= index) running->slots_.resize(index + 1);
    running->slots_[index] = {part, destroy};
    running->order_.push_back(index);
}

}  // namespace engine
