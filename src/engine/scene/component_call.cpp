/*
 * Calls methods of components by name. RegisterMethods() stores a table of methods for each
 * component class, and the CallMethod functions look up the name there and run the entry through
 * Call(), which logs exceptions. Calls on an object or a hierarchy go through CallAll(), which
 * skips components without the method, while a call on a single component logs an error for this.
 */
#include "engine/scene/component_call.h"

#include <fmt/format.h>

#include <map>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/files/records.h"
#include "engine/scene/scene_object.h"
#include "engine/tasks/log.h"

namespace engine {
namespace {

// A static inside a function exists from its first use on. COMPONENT() registers classes during
// static initialization, when a global map in this file might not be constructed yet.
std::map<const ComponentType*, std::span<const ComponentMethod>>& AllMethods() {
    static std::map<const ComponentType*, std::span<const ComponentMethod>> methods;
    return methods;
}

const ComponentMethod* FindMethod(const Component& component, std::string_view name) {
    const auto found = AllMethods().find(&component.Type());
    if (found == AllMethods().end()) return nullptr;
    for (const ComponentMethod& method : found->second)
        if (method.name == name) return &method;
    return nullptr;
}

bool Call(Component& component, const ComponentMethod& method, const CallArgument& argument) {
    return CallAndLogErrors("Scene", fmt::format("{}.{}", component.Type().name, method.name),
                            [&] { method.call(component, argument); });
}

// Collects all receivers before the first call, because a method can add or destroy components.
// The Refs are tested just before each call, so a component that an earlier method destroyed is
// skipped.
bool CallAll(const std::vector<Component*>& components, std::string_view method,
             const CallArgument& argument) {
    std::vector<Ref<Component>> receivers;
    for (Component* component : components)
        if (FindMethod(*component, method)) receivers.push_back(component);
    bool called = false;
    // |= evaluates Call() even if an earlier call succeeded, so one success does not stop the
    // others.
    for (const Ref<Component>& component : receivers)
        if (component) called |= Call(*component, *FindMethod(*component, method), argument);
    return called;
}

}  // namespace

// A bool is stored as the number 1 or 0. Null, lists and objects are rejected and leave the
// argument as it was.
bool ReadJson(RecordReader& reader, const Json& json, CallArgument& argument) {
    if (json.is_string())
        argument = json.get<std::string>();
    else if (json.is_boolean())
        argument = json.get<bool>();
    else if (json.is_number())
        argument = json.get<double>();
    else
        return reader.FailExpecting("a string, a number or a bool", json);
    return true;
}

// Without an argument, the JSON stays unchanged. A bool that was read is written as a number,
// since its kind was not kept.
void WriteJson(Json& json, const CallArgument& argument) {
    if (argument.kind == CallArgument::Kind::Number) json = argument.number;
    if (argument.kind == CallArgument::Kind::Text) json = argument.text;
}

// The span is stored without copying the methods, so their array must outlive the map. A second
// registration of a type changes nothing and returns false.
bool RegisterMethods(const ComponentType& type, std::span<const ComponentMethod> methods) {
    return AllMethods().emplace(&type, methods).second;
}

bool CallMethod(Component& component, std::string_view method, const CallArgument& argument) {
    if (const ComponentMethod* found = FindMethod(component, method))
        return Call(component, *found, argument);
    Log::Error("Scene", "{} on {} has no method {} to call", component.Type().name,
               component.Object().Name(), method);
    return false;
}

bool CallMethod(SceneObject& object, std::string_view method, const CallArgument& argument) {
    std::vector<Component*> components;
    for (auto& component : object.Components()) components.push_back(component.get());
    return CallAll(components, method, argument);
}

bool CallMethodBelow(SceneObject& object, std::string_view method, const CallArgument& argument) {
    return CallAll(object.GetAllInChildren<Component>(true), method, argument);
}

// Convert() calls this within the function that Call() guards, so an argument of the wrong kind
// makes the call fail before the method itself runs.
double CallArgument::Number() const {
    if (kind == Kind::Text)
        throw std::invalid_argument("expected a number, found the string " + text);
    return number;
}

const std::string& CallArgument::Text() const {
    if (kind == Kind::Number) throw std::invalid_argument("expected a string, found a number");
    return text;
}

}  // namespace engine
