// Reads the arguments of a function from a command line, and prints values of many types.
#pragma once

#include <fmt/format.h>

#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <functional>
#include <map>
#include <ranges>
#include <span>
#include <string>
#include <vector>

#include "net/messages/json.h"
#include "options.h"

namespace dev {

template <class T>
std::string ToText(const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        return value ? "true" : "false";
    } else if constexpr (std::is_enum_v<T>) {
        return std::to_string(static_cast<int>(value));
    } else if constexpr (std::is_arithmetic_v<T>) {
        return fmt::format("{}", value);
    } else if constexpr (std::is_convertible_v<const T&, std::string>) {
        return value;
    } else if constexpr (std::is_base_of_v<google::protobuf::Message, T>) {
        return ToJson(value);
    } else if constexpr (requires { ToJson(*value); }) {
        return value ? ToJson(*value) : "none";
    } else if constexpr (requires { value.first, value.second; }) {
        return ToText(value.first) + ": " + ToText(value.second);
    } else if constexpr (std::ranges::range<const T>) {
        std::string text;
        for (const auto& item : value) text += (text.empty() ? "" : ", ") + ToText(item);
        return "[" + text + "]";
    } else if constexpr (requires { value.has_value(); }) {
        return value ? ToText(*value) : "none";
    } else if constexpr (requires { value->Id; }) {  // a pointer to the row of a table
        return value ? "row " + ToText(value->Id) : "none";
    } else if constexpr (boost::describe::has_describe_members<T>::value) {
        using namespace boost::describe;
        std::string text;
        boost::mp11::mp_for_each<describe_members<T, mod_public>>([&](auto field) {
            text += fmt::format("{}{} {}", text.empty() ? "" : ", ", field.name,
                                ToText(value.*field.pointer));
        });
        return "{" + text + "}";
    } else {
        return "...";
    }
}

// Reads the arguments of a function from a list of words. If an argument is a callback, no word is
// read: the argument becomes a function that prints the values with which it is called.
class ArgumentReader {
  public:
    ArgumentReader(std::span<const std::string> words,
                   std::function<void(const std::string&)> print)
        : words_(words), print_(std::move(print)) {}

    template <class T>
    void Take(T& value) {
        if constexpr (std::is_same_v<T, std::string>) {
            value = Next("TEXT");
        } else if constexpr (std::is_same_v<T, bool>) {
            const std::string word = Next("true|false");
            value = word == "true";
            hasError_ |= !value && word != "false";
        } else if constexpr (std::is_enum_v<T>) {
            int number = 0;
            Take(number);
            value = static_cast<T>(number);
        } else if constexpr (std::is_arithmetic_v<T>) {
            hasError_ |= !ReadNumber(Next("NUMBER"), value);
        } else {
            static_assert(std::is_base_of_v<google::protobuf::Message, T>);
            hasError_ |= !FromJson(Next("JSON"), value).empty();
        }
    }
    template <class... Args>
    void Take(std::function<void(Args...)>& callback) {
        callback = [print = print_](Args... args) {
            std::string text = "called back";
            ((text += " " + ToText(args)), ...);
            print(text);
        };
    }
    // Reads all remaining words as numbers.
    void Take(std::vector<int>& numbers) {
        const std::string parameters = parameters_ + " NUMBER...";
        while (!words_.empty() && !hasError_) Take(numbers.emplace_back());
        parameters_ = parameters;
    }
    // Reads all remaining words as pairs of a key and a value.
    template <class Key, class T>
    void Take(std::map<Key, T>& values) {
        const std::string parameters = parameters_ + " KEY VALUE...";
        while (!words_.empty() && !hasError_) {
            Key key{};
            Take(key);
            Take(values[key]);
        }
        parameters_ = parameters;
    }
    template <class T>
    requires boost::describe::has_describe_members<T>::value void Take(T& record) {
        using namespace boost::describe;
        boost::mp11::mp_for_each<describe_members<T, mod_public>>(
            [&](auto field) { Take(record.*field.pointer); });
    }
    // Returns whether all words were valid, with none missing and none left over.
    bool IsComplete() const { return !hasError_ && words_.empty(); }
    // Returns the kinds of words that were expected so far, such as " NUMBER TEXT".
    const std::string& Parameters() const { return parameters_; }

  private:
    std::string Next(const char* kind) {
        parameters_ += std::string(" ") + kind;
        hasError_ |= words_.empty();
        if (hasError_) return "";
        const std::string& word = words_.front();
        words_ = words_.subspan(1);
        return word;
    }

    std::span<const std::string> words_;
    std::function<void(const std::string&)> print_;
    std::string parameters_;
    bool hasError_ = false;
};

}  // namespace dev
