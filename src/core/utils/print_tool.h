// Converts structs with BOOST_DESCRIBE to indented text, for debugging. A null pointer becomes an
// empty string.
#pragma once

#include <fmt/format.h>

#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <string>
#include <type_traits>

#include "engine/tasks/type_name.h"

// Turns a value into text by recursion. Render() chooses a branch at compile time from what the
// type supports, and each nested level adds four spaces. The order of the branches matters:
// strings and maps also have begin(), so they must be recognised before the general container
// branch.
class PrintTool {
  public:
    template <class T>
    static std::string ToString(const T& object) {
        if constexpr (std::is_pointer_v<T>)
            return object ? ToString(*object) : "";
        else
            return fmt::format("[{}]打印\n{}", engine::TypeName(typeid(T)), Render(object, 0));
    }

  private:
    template <class T>
    static constexpr bool IsPlain =
        std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_convertible_v<T, std::string_view>;

    template <class T>
    static std::string Text(const T& value) {
        // Enums are printed as their underlying value, because fmt has no built-in formatter for
        // scoped enums.
        if constexpr (std::is_enum_v<T>)
            return fmt::format("{}", static_cast<std::underlying_type_t<T>>(value));
        else
            return fmt::format("{}", value);
    }

    template <class T>
    static std::string Render(const T& value, int depth) {
        const std::string indent(depth * 4, ' ');
        std::string text;
        if constexpr (IsPlain<T>) {
            text = indent + Text(value);
        } else if constexpr (requires { *value; }) {
            // Covers pointers and optionals. The depth stays the same because dereferencing adds
            // no level, and an empty one gives no text.
            if (value) text = Render(*value, depth);
        } else if constexpr (requires { typename T::mapped_type; }) {
            // Keys go through Text() instead of Render(), so a key must be an enum or a type that
            // fmt can format.
            for (const auto& [key, entry] : value)
                text += fmt::format("{}[{}] : {}", indent, Text(key), Render(entry, depth + 1));
        } else if constexpr (requires { value.begin(); }) {
            int index = 0;
            // At depth 0, a vector with 7 and 8 gives "[0] : ", then 7 on its own line after four
            // spaces, then "[1] : " and 8 likewise.
            for (const auto& element : value)
                text += fmt::format("{}[{}] : \n{}\n", indent, index++, Render(element, depth + 1));
        } else {
            // Includes private and protected members, but not those inherited from a base class.
            boost::mp11::mp_for_each<
                boost::describe::describe_members<T, boost::describe::mod_any_access>>(
                [&](auto field) {
                    const auto& member = value.*field.pointer;
                    if constexpr (IsPlain<std::remove_cvref_t<decltype(member)>>)
                        text += fmt::format("{}{} : {}\n", indent, field.name, Text(member));
                    else
                        text += fmt::format("{}{} : \n{}", indent, field.name,
                                            Render(member, depth + 1));
                });
        }
        return text;
    }
};
