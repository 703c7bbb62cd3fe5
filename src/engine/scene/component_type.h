// Registers component classes by name, so that templates can create them, clips can change their
// fields and other code can call their methods. Include this in .cpp files only.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/component_call.h"
#include "engine/scene/component_field.h"

// COMPONENT(Spinner) registers a class. Templates can set the fields that it describes.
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
