// Lists all registered component classes, sorted by name.
#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace engine {

std::vector<const ComponentType*> AllComponentTypes();

}  // namespace engine
