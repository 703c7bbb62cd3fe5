/*
 * Finds native classes by name, creates their objects and calls their methods. NativeClass objects
 * add and remove entries in one shared list. A NativeObject made by name looks its class up once,
 * and CallWith() then searches that type's methods and calls the stored function pointer.
 */
#include "engine/device/native.h"

#include <fmt/format.h>

#include <algorithm>

namespace engine {
namespace {

// All native classes. Static NativeClass objects add theirs before main() starts. After that, only
// tests change this list.
std::vector<std::shared_ptr<const detail::NativeType>>& RegisteredTypes() {
    // A static inside the function is constructed by the first call, whichever .cpp registers
    // first. A global could still be unconstructed then.
    static std::vector<std::shared_ptr<const detail::NativeType>> types;
    return types;
}

std::shared_ptr<const detail::NativeType> FindType(std::string_view name) {
    const auto& types = RegisteredTypes();
    // Searches backwards because RegisterType() appends: the last match is the newest.
    const auto found =
        std::find_if(types.rbegin(), types.rend(), [&](auto& type) { return type->name == name; });
    return found == types.rend() ? nullptr : *found;
}

}  // namespace

void detail::RegisterType(std::shared_ptr<const NativeType> type) {
    RegisteredTypes().push_back(std::move(type));
}

void detail::UnregisterType(const NativeType& type) {
    // Compares addresses, not names, so removing a test's replacement uncovers the older class of
    // the same name.
    std::erase_if(RegisteredTypes(), [&](auto& registered) { return registered.get() == &type; });
}

void detail::ThrowWrongValue(std::string_view expected) {
    throw NativeError(fmt::format("wrong argument or result type: expected {}", expected));
}

NativeObject::NativeObject(std::string_view className) : type_(FindType(className)) {
    if (!type_) throw NativeError(fmt::format("the device has no class {}", className));
    object_ = type_->make();
}

bool NativeObject::HasClass(std::string_view className) {
    return FindType(className) != nullptr;
}

detail::NativeValue NativeObject::CallWith(std::string_view method,
                                           std::span<const detail::NativeValue> arguments) const {
    if (!object_) throw NativeError(fmt::format("{} is called on no object", method));
    const auto found = std::ranges::find(type_->methods, method, &detail::NativeMethod::name);
    if (found == type_->methods.end())
        throw NativeError(fmt::format("{} has no method {}", type_->name, method));
    return found->call(object_.get(), arguments);
}

}  // namespace engine
