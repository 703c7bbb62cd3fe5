/*
 * Keeps one World in a part of the engine, created on first use.
 */
#include "core/pools/world.h"

#include "engine/engine.h"

namespace {

std::unique_ptr<World>& Current() {
    return engine::Engine::Part<std::unique_ptr<World>>();
}

}  // namespace

World& World::Instance() {
    if (!Current()) Current() = std::make_unique<World>();
    return *Current();
}

void World::Dispose() {
    // The slot is emptied before `ending` destroys the World.
    const std::unique_ptr<World> ending = std::move(Current());
}
