/*
 * Turns JSON text into Json values and back, and tells where in a text a record could not be read.
 * ReadText() parses the text and hands the Json to a callback. When a value does not fit, Fail()
 * stores the message and FailIn() adds the path, innermost step first. Error() and Locate() walk
 * these steps backwards, one to name the field, the other to find its position in the text, which
 * the Json does not know.
 */
#include "engine/files/records.h"

#include <fmt/format.h>

#include <cmath>
#include <nlohmann/json.hpp>

namespace engine {
namespace {

// The members of an object as a list, which avoids the search by key.
using Members = std::vector<Json::object_t::value_type>;
const Members& MembersOf(const Json& object) {
    return object.get_ref<const Json::object_t&>();
}
Members& MembersOf(Json& object) {
    return object.get_ref<Json::object_t&>();
}

// Changes only ASCII letters, so the result does not depend on the locale, and other UTF-8 bytes
// must match exactly.
bool EqualIgnoringCase(std::string_view a, std::string_view b) {
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
    return std::ranges::equal(a, b, {}, lower, lower);
}

std::string_view TypeName(const Json& json) {
    switch (json.type()) {
        case Json::value_t::null:
            return "null";
        case Json::value_t::boolean:
            return "true or false";
        case Json::value_t::string:
            return "a string";
        case Json::value_t::array:
            return "a list";
        case Json::value_t::object:
            return "an object";
        case Json::value_t::number_float:
            return "a decimal number";
        default:
            return "a whole number";
    }
}

std::string Location(std::string_view source, std::string_view text, std::size_t position) {
    const std::string_view before = text.substr(0, position);
    // On the first line, rfind() returns npos, and npos + 1 is 0.
    const std::size_t lineStart = before.rfind('\n') + 1;
    return fmt::format("{}:{}:{}", source, std::ranges::count(before, '\n') + 1,
                       before.size() - lineStart + 1);
}

// Returns the error message of the JSON library without the text that it quotes, because this text
// may contain secrets.
std::string_view SyntaxError(std::string_view libraryText) {
    const std::size_t start = libraryText.find("syntax error");
    if (start != std::string_view::npos) libraryText.remove_prefix(start);
    return libraryText.substr(0, libraryText.find("; last read"));
}

// Moves through a text that is known to be valid JSON.
struct JsonScanner {
    std::string_view text;
    std::size_t at = 0;

    char Next() {
        // Commas and colons are skipped like spaces, so keys and values simply follow each other.
        // The last three bytes are the byte order mark, which may begin a text.
        at = std::min(text.find_first_not_of(" \t\r\n,:\xEF\xBB\xBF", at), text.size());
        return at < text.size() ? text[at] : '\0';
    }
    // Expects the opening quote at the current position and ends after the closing one. A
    // backslash skips two characters, so an escaped quote does not end the string.
    std::string_view Text() {
        const std::size_t start = ++at;
        while (text[at] != '"') at += text[at] == '\\' ? 2 : 1;
        return text.substr(start, at++ - start);
    }
    // Skips one value with all that it contains. For [1,{"a":2}], the depth goes 1, 2, 1, 0; a
    // plain value leaves it at 0, so the loop ends after one pass. Strings go through Text(), so
    // brackets in them are not counted.
    void SkipValue() {
        int depth = 0;
        do {
            const char next = Next();
            if (next == '"') {
                Text();
            } else if (next == '{' || next == '[') {
                ++depth;
                ++at;
            } else if (next == '}' || next == ']') {
                --depth;
                ++at;
            } else {
                at = std::min(text.find_first_of(" \t\r\n,:]}", at), text.size());
            }
        } while (depth > 0);
    }
};

// Descends to the first list element or common key whose values differ: {"a":[1,2]} and
// {"a":[1,3]} give "a[1]: 2 is not 3". Lists of different lengths, and objects that differ only in
// their keys or order, are reported whole.
std::string FirstDifference(const Json& a, const Json& b, const std::string& field) {
    if (a == b) return {};
    if (a.is_array() && b.is_array() && a.size() == b.size()) {
        for (std::size_t i = 0; i < a.size(); ++i)
            if (a[i] != b[i]) return FirstDifference(a[i], b[i], fmt::format("{}[{}]", field, i));
    }
    if (a.is_object() && b.is_object()) {
        for (const auto& [key, value] : a.items())
            if (const auto other = b.find(key); other != b.end() && *other != value)
                return FirstDifference(value, *other, field.empty() ? key : field + "." + key);
    }
    return fmt::format("{}: {} is not {}", field, JsonText(a), JsonText(b));
}

}  // namespace

bool RecordReader::FailExpecting(std::string_view what, const Json& found) {
    return Fail(fmt::format("expected {}, found {}", what, TypeName(found)));
}

// Clears the steps, so that none from an earlier failure end up in the path of this one.
bool RecordReader::Fail(std::string problem) {
    steps_.clear();
    problem_ = std::move(problem);
    return false;
}

bool RecordReader::FailIn(std::string_view key) {
    steps_.push_back({std::string(key)});
    return false;
}
bool RecordReader::FailIn(std::size_t index) {
    steps_.push_back({{}, index});
    return false;
}

// Begins with the outermost step, which was added last: the steps "id", 2, "rackets" give
// "rackets[2].id".
std::string RecordReader::Field() const {
    std::string field;
    for (auto step = steps_.rbegin(); step != steps_.rend(); ++step) {
        if (step->key.empty())
            field += fmt::format("[{}]", step->index);
        else
            field += (field.empty() ? "" : ".") + step->key;
    }
    return field;
}

std::string RecordReader::Error() const {
    return steps_.empty() ? problem_ : fmt::format("{}: {}", Field(), problem_);
}

// Needs the same text that was parsed. In {"a":[5,"x"]}, the path a[1] leads to position 8, the
// start of "x". If the last key is missing from its object, the result is the closing bracket.
std::size_t RecordReader::Locate(std::string_view text) const {
    JsonScanner scanner{text};
    for (auto step = steps_.rbegin(); step != steps_.rend(); ++step) {
        const char open = scanner.Next();
        ++scanner.at;
        for (std::size_t i = 0; scanner.Next() != '}' && scanner.Next() != ']'; ++i) {
            if (open == '{' ? SameKey(scanner.Text(), step->key) : i == step->index) break;
            scanner.SkipValue();
        }
    }
    scanner.Next();
    return scanner.at;
}

bool RecordReader::Get(const Json& json, bool& value) {
    if (!json.is_boolean()) return FailExpecting("true or false", json);
    value = json.get<bool>();
    return true;
}

bool RecordReader::Get(const Json& json, double& value) {
    if (!json.is_number()) return FailExpecting("a number", json);
    value = json.get<double>();
    return true;
}

bool RecordReader::Get(const Json& json, std::string& value) {
    if (!json.is_string()) return FailExpecting("a string", json);
    value = json.get_ref<const std::string&>();
    return true;
}

// A negative number is returned as the same 64 bits, so -1 becomes 2^64 - 1. Non-negative integers
// are compared only with max, so min must not be above 0.
bool RecordReader::Get(const Json& json, std::int64_t min, std::uint64_t max,
                       std::uint64_t& value) {
    bool fits = false;
    // Must come first, because is_number_integer() is also true for unsigned numbers.
    if (json.is_number_unsigned()) {
        value = json.get<std::uint64_t>();
        fits = value <= max;
    } else if (json.is_number_integer()) {
        const auto number = json.get<std::int64_t>();
        value = static_cast<std::uint64_t>(number);
        fits = number < 0 ? number >= min : value <= max;
    } else if (json.is_number_float()) {
        const auto number = json.get<double>();
        // Accepts 3.0 but not 2.5. Below 2^53, a double holds each whole number exactly.
        fits = number == std::floor(number) && std::abs(number) < 0x1p53 &&
               number >= static_cast<double>(min) && number <= static_cast<double>(max);
        // Goes through a signed type, because converting a negative double to an unsigned one is
        // undefined.
        if (fits) value = static_cast<std::uint64_t>(static_cast<std::int64_t>(number));
    }
    return fits || Fail(fmt::format("expected a whole number from {} to {}, found {}", min, max,
                                    json.is_number() ? json.dump() : std::string(TypeName(json))));
}

bool RecordReader::SameKey(std::string_view a, std::string_view b) const {
    return a == b || (keys_ == Keys::AnyCase && EqualIgnoringCase(a, b));
}

// Returns null if there is no such key. After an exact match, next is the index behind it: if b is
// wanted after a, and the keys are a, x, b, the search finds b and sets next to 3.
const Json* RecordReader::Member(const Json& object, std::string_view key,
                                 std::size_t& next) const {
    const Members& members = MembersOf(object);
    // In most documents, the keys have the same order as the fields, so the next key is tried
    // first.
    if (next < members.size() && members[next].first == key) return &members[next++].second;
    // An exact match wins even if a similar key comes earlier: for "id", {"ID":1,"id":2} gives 2.
    const Json* similar = nullptr;
    for (std::size_t i = 0; i < members.size(); ++i) {
        if (members[i].first == key) {
            next = i + 1;
            return &members[i].second;
        }
        if (!similar && SameKey(members[i].first, key)) similar = &members[i].second;
    }
    return similar;
}

// Stops at the first unknown key. FailIn() makes it the path, so that Locate() finds its value.
bool RecordReader::CheckKeys(const Json& json, std::span<const std::string_view> known) {
    for (const auto& [key, value] : MembersOf(json)) {
        const auto same = [&](std::string_view field) { return SameKey(field, key); };
        if (std::ranges::any_of(known, same)) continue;
        Fail("there is no such field");
        return FailIn(key);
    }
    return true;
}

namespace {

// Copying and writing JSON is recursive. Without this check, a deeply nested text from a server
// could overflow the stack.
bool IsTooDeep(std::string_view text) {
    constexpr int MaxDepth = 200;
    bool isQuoted = false;
    for (std::size_t i = 0, depth = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '"') isQuoted = !isQuoted;
        if (isQuoted && c == '\\') ++i;
        if (isQuoted) continue;
        if ((c == '[' || c == '{') && ++depth > MaxDepth) return true;
        // The text is not parsed yet; without the check, a leading ] would wrap the unsigned depth
        // around.
        if ((c == ']' || c == '}') && depth > 0) --depth;
    }
    return false;
}

}  // namespace

Result<Json> ParseJson(std::string_view text, std::string_view source) {
    if (text.empty()) return {{}, fmt::format("{}: empty", source)};
    if (IsTooDeep(text)) return {{}, fmt::format("{}: nested too deeply", source)};
    try {
        return {Json::parse(text), {}};
    } catch (const Json::parse_error& error) {
        // The library counts bytes from 1, so byte 1 is index 0.
        const std::size_t position = error.byte > 0 ? error.byte - 1 : 0;
        return {{},
                fmt::format("{}: {}", Location(source, text, position), SyntaxError(error.what()))};
    } catch (const Json::exception&) {
        return {{}, fmt::format("{}: a number is too large", source)};
    }
}

// Invalid UTF-8 is written as the replacement character; by default, dump() would throw. An indent
// of -1 puts everything on one line.
std::string JsonText(const Json& json, Layout layout) {
    return json.dump(layout == Layout::Indented ? 2 : -1, ' ', false,
                     Json::error_handler_t::replace);
}

namespace detail {

bool IsNull(const Json& json) {
    return json.is_null();
}
bool IsString(const Json& json) {
    return json.is_string();
}
bool IsObject(const Json& json) {
    return json.is_object();
}
bool IsList(const Json& json) {
    return json.is_array();
}
std::size_t Size(const Json& json) {
    return json.size();
}
const Json& Element(const Json& list, std::size_t index) {
    return list[index];
}
std::pair<std::string_view, const Json*> Entry(const Json& object, std::size_t index) {
    const auto& entry = MembersOf(object)[index];
    return {entry.first, &entry.second};
}

void SetNull(Json& json) {
    json = nullptr;
}
void Set(Json& json, bool value) {
    json = value;
}
void Set(Json& json, std::int64_t value) {
    json = value;
}
void Set(Json& json, std::uint64_t value) {
    json = value;
}
void Set(Json& json, float value) {
    // Converts the float to text and then to a double, so that 0.1f is written as 0.1, not as
    // 0.10000000149011612.
    json = std::isfinite(value) ? std::stod(fmt::format("{}", value)) : value;
}
void Set(Json& json, double value) {
    json = value;
}
void Set(Json& json, std::string_view value) {
    json = value;
}
void SetList(Json& json, std::size_t size) {
    json = Json::array();
    json.get_ref<Json::array_t&>().reserve(size);
}
void SetObject(Json& json, std::size_t size) {
    json = Json::object();
    MembersOf(json).reserve(size);
}
// Adds null for the caller to fill. The reference can become invalid with the next Append() to the
// same list.
Json& Append(Json& list) {
    return list.emplace_back();
}
Json& Append(Json& object, std::string_view key) {
    // Adds the key without searching for it, because the keys of a record or map are all different.
    return MembersOf(object).emplace_back(std::string(key), nullptr).second;
}

// The Json lives only during this call, so the callback must not keep pointers into it.
std::string ReadText(std::string_view text, std::string_view source, RecordReader& reader,
                     const std::function<bool(const Json&)>& read) {
    const Result<Json> json = ParseJson(text, source);
    if (!json) return json.error;
    if (read(*json)) return {};
    return fmt::format("{}: {}", Location(source, text, reader.Locate(text)), reader.Error());
}

std::string WriteText(const std::function<void(Json&)>& write, Layout layout) {
    Json json;
    write(json);
    return JsonText(json, layout);
}

// Compares the JSON forms, so only what the callbacks write counts. Returns an empty string if
// they are equal.
std::string Difference(const std::function<void(Json&)>& a, const std::function<void(Json&)>& b) {
    Json first;
    Json second;
    a(first);
    b(second);
    return FirstDifference(first, second, {});
}

}  // namespace detail
}  // namespace engine
