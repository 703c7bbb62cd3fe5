/*
 * Builds a text from a pattern with numbered placeholders and a list of arguments. FillPattern()
 * walks through the pattern from brace to brace and shortens it from the front, while
 * PatternArgument::Format() turns one argument into text. Inserted text is not searched for
 * placeholders, because it goes straight to the result.
 */
#include "engine/text/text_pattern.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {
namespace {

// Reads a count of digits and limits it to 0 to 30. Characters after the number are ignored, so
// "2x" gives 2; without a number, `fallback` is used.
int Number(std::string_view text, int fallback) {
    int number = fallback;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return std::clamp(number, 0, 30);
}

// Rounds 2.5 to 3 if no decimals are wanted; fmt would print 2.
std::string Decimals(double value, int count) {
    return fmt::format("{:.{}f}", count == 0 ? std::round(value) : value, count);
}

}  // namespace

std::string PatternArgument::Format(std::string_view format) const {
    if (isString_) return std::string(string_);
    const double value = isInteger_ ? static_cast<double>(integer_) : real_;
    const char kind = format.empty() ? '\0' : format[0];
    // A real number with 'D' passes this branch and is printed by the last line, as with an empty
    // format.
    if (kind == 'D' && isInteger_) {
        const std::uint64_t size =
            integer_ < 0 ? 0 - static_cast<std::uint64_t>(integer_) : integer_;
        return fmt::format("{}{:0{}}", integer_ < 0 ? "-" : "", size, Number(format.substr(1), 1));
    }
    // Both letters give the same result, without separators between thousands. Without a count
    // there are two decimals: 3 with "F" gives "3.00".
    if (kind == 'F' || kind == 'N') return Decimals(value, Number(format.substr(1), 2));
    if (kind == '0') {
        std::string_view decimals = format.substr(std::min(format.find('.'), format.size()));
        std::string text =
            Decimals(value, decimals.empty() ? 0 : static_cast<int>(decimals.size()) - 1);
        // A '#' stands for a digit that is left out if it is a trailing zero.
        for (; decimals.ends_with('#') && text.ends_with('0'); decimals.remove_suffix(1))
            text.pop_back();
        // With "0.##", 2 is first "2.00", then loses both zeros, which leaves "2." and a point to
        // remove.
        if (text.ends_with('.')) text.pop_back();
        return text;
    }
    return isInteger_ ? fmt::format("{}", integer_) : fmt::format("{}", static_cast<float>(real_));
}

std::string FillPattern(std::string_view pattern,
                        std::initializer_list<PatternArgument> arguments) {
    std::string text;
    while (!pattern.empty()) {
        const std::size_t brace = pattern.find_first_of("{}");
        text += pattern.substr(0, brace);
        if (brace == pattern.npos) break;
        pattern.remove_prefix(brace);
        const std::size_t end = pattern.find('}');
        const std::string_view placeholder = pattern.substr(0, end == pattern.npos ? end : end + 1);
        std::size_t index = 0;
        // Doubled braces stand for one brace and are checked first, so "{{0}}" gives "{0}" and not
        // an argument in braces.
        if (pattern.starts_with("{{") || pattern.starts_with("}}")) {
            text += pattern[0];
            pattern.remove_prefix(2);
        } else if (const auto number = std::from_chars(
                       placeholder.data() + 1, placeholder.data() + placeholder.size(), index);
                   pattern[0] == '{' && end != pattern.npos && number.ec == std::errc() &&
                   index < arguments.size() && (*number.ptr == '}' || *number.ptr == ':')) {
            // Skips the colon if there is one. For "{0}", `format` and `close` are the same
            // position, so the argument gets an empty format.
            const char* const format = number.ptr + (*number.ptr == ':');
            const char* const close = placeholder.data() + placeholder.size() - 1;
            text += arguments.begin()[index].Format({format, std::size_t(close - format)});
            pattern.remove_prefix(placeholder.size());
        } else {
            // Copies only the brace and goes on behind it. With one argument, "{9}" therefore
            // comes out unchanged, in three steps: "{", "9" and "}".
            text += pattern[0];
            pattern.remove_prefix(1);
        }
    }
    return text;
}

}  // namespace engine
