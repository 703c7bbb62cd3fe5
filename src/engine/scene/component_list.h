// All classes of components that are registered, in the order of their names.
#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace engine {

std::vector<const ComponentType*> AllComponentTypes();

}  // namespace engine
