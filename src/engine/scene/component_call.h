// Calls component methods by name, for animation events, timelines and buttons in templates. To
// make a method callable, list it in the description of its class:
//
//   BOOST_DESCRIBE_CLASS(Door, (Component), (width, Open, SetSpeed), (), ())
//
// A method can have no parameter or one bool, number, enum or string.
#pragma once

#include <boost/callable_traits/args.hpp>
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/files/json.h"
#include "engine/scene/component.h"

namespace engine {

struct CallArgument {
    enum class Kind { None, Number, Text };

    CallArgument() = default;
    CallArgument(double number) : kind(Kind::Number), number(number) {}  // bools are 1 and 0
    CallArgument(std::string text) : kind(Kind::Text), text(std::move(text)) {}
    CallArgument(const char* text) : CallArgument(std::string(text)) {}

    // Return the argument as a number or as a string, and throw if it is of the other kind. Without
    // an argument, they return 0 and "".
    double Number() const;
    const std::string& Text() const;

    Kind kind = Kind::None;
    double number = 0;
    std::string text;
};

bool ReadJson(RecordReader& reader, const Json& json, CallArgument& argument);
void WriteJson(Json& json, const CallArgument& argument);

// Calls a method of this component. Returns whether the call succeeded. Logs an error if there is
// no such method, if the argument has the wrong type, or if the method throws.
bool CallMethod(Component& component, std::string_view method, const CallArgument& argument = {});
// Calls this method on each component of the object that has such a method. Returns whether at
// least one call succeeded. Logs exceptions.
bool CallMethod(SceneObject& object, std::string_view method, const CallArgument& argument = {});
// Calls this method on each component that has such a method, of this object and all objects below
// it. Returns whether at least one call succeeded. Logs exceptions.
bool CallMethodBelow(SceneObject& object, std::string_view method,
                     const CallArgument& argument = {});

struct ComponentMethod {
    std::string_view name;
    void (*call)(Component&, const CallArgument&);
};

bool RegisterMethods(const ComponentType& type, std::span<const ComponentMethod> methods);

namespace detail {

template <class Argument>
Argument Convert(const CallArgument& argument) {
    if constexpr (std::is_same_v<Argument, bool>)
        return argument.Number() != 0;
    else if constexpr (std::is_arithmetic_v<Argument> || std::is_enum_v<Argument>)
        return static_cast<Argument>(argument.Number());
    else
        return argument.Text();
}

template <class Argument>
constexpr bool IsSupported = std::is_arithmetic_v<Argument> || std::is_enum_v<Argument> ||
                             std::is_same_v<Argument, std::string>;

}  // namespace detail

template <class T>
std::span<const ComponentMethod> MethodsOf() {
    using namespace boost::describe;
    static const std::vector<ComponentMethod> methods = [] {
        std::vector<ComponentMethod> found;
        boost::mp11::mp_for_each<describe_members<T, mod_public | mod_function | mod_inherited>>(
            [&]<class Member>(Member) {
                // ArgumentTypes begins with the class itself. The parameters of the method follow.
                using Pointer = std::remove_const_t<decltype(Member::pointer)>;
                using ArgumentTypes = boost::callable_traits::args_t<Pointer>;
                if constexpr (std::tuple_size_v<ArgumentTypes> == 1) {
                    found.push_back({Member::name, [](Component& component, const CallArgument&) {
                                         (static_cast<T&>(component).*Member::pointer)();
                                     }});
                } else if constexpr (std::tuple_size_v<ArgumentTypes> == 2) {
                    using Argument = std::remove_cvref_t<std::tuple_element_t<1, ArgumentTypes>>;
                    if constexpr (detail::IsSupported<Argument>)
                        found.push_back(
                            {Member::name, [](Component& component, const CallArgument& value) {
                                 (static_cast<T&>(component).*
                                  Member::pointer)(detail::Convert<Argument>(value));
                             }});
                }
            });
        return found;
    }();
    return methods;
}

}  // namespace engine
