// Makes a class of components known by name, with the list of its fields, to templates and to
// whoever calls its methods by name (animation events, buttons of a template). For .cpp files only.
#pragma once

#include "engine/scene/component.h"

// COMPONENT(Spinner) registers a described class; what it describes is what a template may set.
#define COMPONENT(T) static const bool registered##T = engine::Register(engine::TypeOf<T>())

namespace engine {

bool Register(const ComponentType& type);
const ComponentType* FindComponentType(std::string_view name);

}  // namespace engine
