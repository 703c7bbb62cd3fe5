#include "engine/tasks/type_name.h"

#include <boost/core/demangle.hpp>

namespace engine {

std::string TypeName(const std::type_info& type) {
    std::string name = boost::core::demangle(type.name());
    // Only searches before the first "<", because template arguments keep their namespaces.
    const std::size_t colons = name.substr(0, name.find('<')).rfind("::");
    return colons == name.npos ? name : name.substr(colons + 2);
}

}  // namespace engine
