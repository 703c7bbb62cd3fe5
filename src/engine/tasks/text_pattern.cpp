/*
 * Fills the numbered gaps of a pattern such as "{0:D3}" with formatted arguments. FillPattern()
 * copies the text between braces, reads the index of each gap and passes what follows the colon to
 * PatternArgument::Format(). The first character of that format selects the notation. A gap that
 * cannot be filled stays in the text as it is.
 */
#include "engine/tasks/text_pattern.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {
namespace {

int Number(std::string_view text, int otherwise) {
    int number = otherwise;
    // from_chars leaves `number` alone if it finds no digits or the value does not fit, so ""
    // gives `otherwise`, while "99" gives 30 and "-5" gives 0.
    std::from_chars(text.data(), text.data() + text.size(), number);
    return std::clamp(number, 0, 30);
}

// Rounds 2.5 to 3 if no decimals are wanted; fmt would print 2.
std::string Decimals(double value, int count) {
    return fmt::format("{:.{}f}", count == 0 ? std::round(value) : value, count);
}

}  // namespace

std::string PatternArgument::Format(std::string_view format) const {
    if (isText_) return std::string(text_);
    const double value = isWhole_ ? static_cast<double>(whole_) : broken_;
    const char kind = format.empty() ? '\0' : format[0];
    if (kind == 'D' && isWhole_) {
        // Negates as unsigned, because the smallest negative number has no positive counterpart.
        // The sign is printed separately and does not count as a digit: -7 with "D3" gives "-007".
        const std::uint64_t size = whole_ < 0 ? 0 - static_cast<std::uint64_t>(whole_) : whole_;
        return fmt::format("{}{:0{}}", whole_ < 0 ? "-" : "", size, Number(format.substr(1), 1));
    }
    if (kind == 'F' || kind == 'N') return Decimals(value, Number(format.substr(1), 2));
    if (kind == '0') {
        // Holds the point and what follows it: "0.0#" gives ".0#", so two decimals. 1.5 becomes
        // "1.50" and then "1.5". Without a point it is empty.
        std::string_view places = format.substr(std::min(format.find('.'), format.size()));
        std::string text =
            Decimals(value, places.empty() ? 0 : static_cast<int>(places.size()) - 1);
        // A '#' stands for a digit that is left out if it is a trailing zero.
        for (; places.ends_with('#') && text.ends_with('0'); places.remove_suffix(1))
            text.pop_back();
        if (text.ends_with('.')) text.pop_back();
        return text;
    }
    // As a float, 0.1 prints as "0.1" and not with the extra digits that a double shows after the
    // conversion.
    return isWhole_ ? fmt::format("{}", whole_) : fmt::format("{}", static_cast<float>(broken_));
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
        const std::string_view gap = pattern.substr(0, end == pattern.npos ? end : end + 1);
        std::size_t index = 0;
        if (pattern.starts_with("{{") || pattern.starts_with("}}")) {
            text += pattern[0];
            pattern.remove_prefix(2);
        } else if (const auto number =
                       std::from_chars(gap.data() + 1, gap.data() + gap.size(), index);
                   pattern[0] == '{' && end != pattern.npos && number.ec == std::errc() &&
                   index < arguments.size() && (*number.ptr == '}' || *number.ptr == ':')) {
            const char* const format = number.ptr + (*number.ptr == ':');
            const char* const close = gap.data() + gap.size() - 1;
            text += arguments.begin()[index].Format({format, std::size_t(close - format)});
            pattern.remove_prefix(gap.size());
        } else {
            text += pattern[0];
            pattern.remove_prefix(1);
        }
    }
    return text;
}

}  // namespace engine
