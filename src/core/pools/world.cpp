#include "core/pools/world.h"

namespace {

std::unique_ptr<World>& Current() {
    static std::unique_ptr<World> world;
    return world;
}

}  // namespace

World& World::Instance() {
    if (!Current()) Current() = std::make_unique<World>();
    return *Current();
}

void World::Dispose() {
    const std::unique_ptr<World> ending = std::move(Current());
}
