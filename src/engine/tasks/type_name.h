#pragma once

#include <string>
#include <typeinfo>

namespace engine {

// Returns the name of a class without its namespaces.
std::string TypeName(const std::type_info& type);

}  // namespace engine
