// Fills placeholders in strings from tables and translations, such as "{0}还差{1:D2}分". Invalid
// placeholders stay in the string unchanged.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

class PatternArgument {
  public:
    template <class T>
    requires std::is_arithmetic_v<T> PatternArgument(T number) : isInteger_(std::is_integral_v<T>) {
        if constexpr (std::is_integral_v<T>)
            integer_ = static_cast<std::int64_t>(number);
        else
            real_ = number;
    }
    PatternArgument(std::string_view text) : string_(text), isString_(true) {}
    PatternArgument(const std::string& text) : PatternArgument(std::string_view(text)) {}
    PatternArgument(const char* text) : PatternArgument(std::string_view(text)) {}

    // Returns the value as a string. The format "D2" pads integers with zeros to two digits. "F1",
    // "N1" and "0.0" give one decimal. "0.#" does too, but leaves out the decimal if it is 0.
    std::string Format(std::string_view format) const;

  private:
    std::string_view string_;
    std::int64_t integer_ = 0;
    double real_ = 0;
    bool isInteger_ = false, isString_ = false;
};

std::string FillPattern(std::string_view pattern, std::initializer_list<PatternArgument> arguments);

}  // namespace engine
