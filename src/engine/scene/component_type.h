// Makes a class of components known by name, with what it describes, to templates, to clips that
// move its fields and to whoever calls its methods by name. For .cpp files only.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/component_call.h"
#include "engine/scene/component_field.h"

// COMPONENT(Spinner) registers a class; what it describes is what a template may set.
#define COMPONENT(T) static const bool registered##T = engine::RegisterComponent<T>()

namespace engine {

bool Register(const ComponentType& type);
const ComponentType* FindComponentType(std::string_view name);

template <class T>
bool RegisterComponent() {
    const ComponentType& type = TypeOf<T>();
    if constexpr (boost::describe::has_describe_members<T>::value) {
        RegisterMethods(type, MethodsOf<T>());
        RegisterFields(type, FieldsOf<T>());
    }
    return Register(type);
}

}  // namespace engine
