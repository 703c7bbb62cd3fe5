// Calls methods of components by name: for animation events, timelines and buttons of templates.
// A class opens a method to them by listing it in its description:
//
//   BOOST_DESCRIBE_CLASS(Door, (Component), (width, Open, SetSpeed), (), ())
//
// A method may take nothing or one truth value, number, enum or text.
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
    CallArgument(double number) : kind(Kind::Number), number(number) {}  // 1 and 0 for truth values
    CallArgument(std::string text) : kind(Kind::Text), text(std::move(text)) {}
    CallArgument(const char* text) : CallArgument(std::string(text)) {}

    // What a method takes that wants one; throw when it is of the other kind.
    double Number() const;
    const std::string& Text() const;

    Kind kind = Kind::None;
    double number = 0;
    std::string text;
};

bool ReadJson(RecordReader& reader, const Json& json, CallArgument& argument);
void WriteJson(Json& json, const CallArgument& argument);

// Each says whether somebody was called. Whoever lacks the method, cannot take the argument or
// fails is logged and touches nobody else.
bool CallMethod(Component& component, std::string_view method, const CallArgument& argument = {});
// On every component of the object that has the method, and with those below it.
bool CallMethod(SceneObject& object, std::string_view method, const CallArgument& argument = {});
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
constexpr bool Simple = std::is_arithmetic_v<Argument> || std::is_enum_v<Argument> ||
                        std::is_same_v<Argument, std::string>;

}  // namespace detail

template <class T>
std::span<const ComponentMethod> MethodsOf() {
    using namespace boost::describe;
    static const std::vector<ComponentMethod> methods = [] {
        std::vector<ComponentMethod> found;
        boost::mp11::mp_for_each<describe_members<T, mod_public | mod_function | mod_inherited>>(
            [&]<class Member>(Member) {
                // The object itself, then what the method takes.
                using Pointer = std::remove_const_t<decltype(Member::pointer)>;
                using Takes = boost::callable_traits::args_t<Pointer>;
                if constexpr (std::tuple_size_v<Takes> == 1) {
                    found.push_back({Member::name, [](Component& component, const CallArgument&) {
                                         (static_cast<T&>(component).*Member::pointer)();
                                     }});
                } else if constexpr (std::tuple_size_v<Takes> == 2) {
                    using Argument = std::remove_cvref_t<std::tuple_element_t<1, Takes>>;
                    if constexpr (detail::Simple<Argument>)
                        found.push_back(
                            {Member::name, [](Component& component, const CallArgument& given) {
                                 (static_cast<T&>(component).*
                                  Member::pointer)(detail::Convert<Argument>(given));
                             }});
                }
            });
        return found;
    }();
    return methods;
}

}  // namespace engine
