/*
 * Turns the texts of config cells into numbers and lists. ParseNumber() tries a direct read first
 * and then allows looser spellings. Lists of floats, doubles and strings are split by
 * ForEachElement(), while ParseIntList() goes through the characters itself and skips those that
 * it doesn't know.
 */
#include "config/cell.h"

#include <cstdint>

#include "engine/text/numbers.h"

namespace Configs {

namespace {

constexpr std::string_view whiteSpace = " \t\n\v\f\r";

std::string_view Trim(std::string_view text) {
    const auto begin = text.find_first_not_of(whiteSpace);
    // For text of white space alone, `begin` is npos, and substr() would throw.
    if (begin == text.npos) return {};
    return text.substr(begin, text.find_last_not_of(whiteSpace) - begin + 1);
}

// Removes white space at both ends, also the wide spaces that Chinese texts can contain.
std::string_view TrimWide(std::string_view text) {
    constexpr std::string_view wides[] = {"\u3000", "\u00a0", "\u2002", "\u2003", "\u2009"};
    // Repeats until nothing changes, because plain and wide spaces can alternate, and one pass
    // removes each wide space at most once per end.
    for (bool again = true; again;) {
        again = false;
        text = Trim(text);
        for (std::string_view wide : wides) {
            if (text.starts_with(wide)) {
                text.remove_prefix(wide.size());
                again = true;
            }
            if (text.ends_with(wide)) {
                text.remove_suffix(wide.size());
                again = true;
            }
        }
    }
    return text;
}

// Treats each bracket on its own, so "[1,2" is read like "[1,2]".
std::string_view WithoutBrackets(std::string_view text) {
    if (text.starts_with('[')) text.remove_prefix(1);
    if (text.ends_with(']')) text.remove_suffix(1);
    return text;
}

template <class Use>
void ForEachElement(std::string_view list, Use use) {
    // Comes before the brackets are removed: an empty text has no elements, but "[]" has one empty
    // element.
    if (list.empty()) return;
    list = WithoutBrackets(list);
    for (std::size_t comma; (comma = list.find(',')) != list.npos; list.remove_prefix(comma + 1))
        use(TrimWide(list.substr(0, comma)));
    use(TrimWide(list));
}

template <class Number>
std::vector<Number> ParseNumberList(std::string_view text) {
    std::vector<Number> list;
    ForEachElement(text, [&](std::string_view element) {
        // Leaves out elements that are not numbers, so the later ones move forward.
        if (Number number; ParseNumber(element, number)) list.push_back(number);
    });
    return list;
}

}  // namespace

template <class Number>
bool ParseNumber(std::string_view text, Number& number) {
    // Most cells contain only digits. They need none of the steps below.
    if (std::is_integral_v<Number> && engine::ReadNumber(text, number)) return true;

    text = Trim(text);
    // Keeps the plus in "+-5", so that it is not taken for -5.
    if (text.starts_with('+') && text.substr(1, 1) != "-") text.remove_prefix(1);
    std::string ungrouped;
    if constexpr (std::is_floating_point_v<Number>) {
        // Rejects "inf" and "nan", which std::from_chars() would accept.
        if (text.find_first_not_of("+-.,0123456789eE") != text.npos) return false;
        // Drops commas only before the point or the exponent: "1,234.5" becomes "1234.5", but
        // "1.2,5" keeps its comma.
        const std::size_t whole = std::min(text.find_first_of(".eE"), text.size());
        for (std::size_t i = 0; i < text.size(); ++i)
            if (text[i] != ',' || i > whole) ungrouped += text[i];
        // From here on, `text` points into `ungrouped`, which must therefore live until the last
        // line.
        text = ungrouped;
    } else if (std::is_unsigned_v<Number> && text.starts_with('-')) {
        // Accepts a negative zero such as "-0" for unsigned types. Other negative numbers become
        // an empty text, which holds no number.
        text = text.find_first_not_of('0', 1) == text.npos ? text.substr(1) : "";
    }
    return engine::ReadNumber(text, number);
}

// The template's body is only in this file, so a type that is not listed here fails to link.
template bool ParseNumber(std::string_view, int&);
template bool ParseNumber(std::string_view, std::int64_t&);
template bool ParseNumber(std::string_view, std::uint64_t&);
template bool ParseNumber(std::string_view, std::uint16_t&);
template bool ParseNumber(std::string_view, float&);
template bool ParseNumber(std::string_view, double&);

// A minus anywhere in an element negates it, and other characters are ignored: "[1, -2, a3]" gives
// 1, -2 and 3. An element without digits is left out, but a lone minus gives 0.
std::vector<int> Util::ParseIntList(std::string_view text) {
    std::vector<int> list;
    // Unsigned, so that too many digits wrap around instead of being undefined: 4294967297 gives
    // 1.
    std::uint32_t value = 0;
    bool negative = false, digits = false;
    const auto finish = [&] {
        if (digits || negative) list.push_back(static_cast<int>(negative ? 0 - value : value));
        value = 0;
        negative = digits = false;
    };
    for (char c : WithoutBrackets(text)) {
        if (c == ',') {
            finish();
        } else if (c == '-') {
            negative = true;
        } else if (c >= '0' && c <= '9') {
            value = value * 10 + static_cast<std::uint32_t>(c - '0');
            digits = true;
        }
    }
    finish();
    return list;
}

std::vector<float> Util::ParseFloatList(std::string_view text) {
    return ParseNumberList<float>(text);
}

std::vector<double> Util::ParseDoubleList(std::string_view text) {
    return ParseNumberList<double>(text);
}

std::vector<std::string> Util::ParseStringList(std::string_view text) {
    std::vector<std::string> list;
    ForEachElement(text, [&](std::string_view element) { list.emplace_back(element); });
    return list;
}

}  // namespace Configs
