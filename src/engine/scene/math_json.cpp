/*
 * Converts vectors and colours between JSON and the engine's types. A vector is an array of
 * exactly two or three numbers, and a colour is a string. Each reader assigns its output only
 * after the whole value has been read, so a failed read leaves the old value in place.
 */
#include <nlohmann/json.hpp>

#include "engine/files/records.h"
#include "engine/scene/color_text.h"
#include "engine/scene/math.h"
#include "engine/scene/template_words.h"

namespace engine {
namespace {

template <std::size_t Count>
bool ReadNumbers(RecordReader& reader, const Json& json, std::string_view type,
                 std::array<float, Count>& numbers) {
    if (!json.is_array()) return reader.Fail(fmt::format("Expected StartArray token for {}", type));
    if (json.size() != Count)
        return reader.Fail(
            fmt::format("Expected {} elements in {} array, but got {}", Count, type, json.size()));
    return reader.Read(json, numbers);
}

void WriteNumbers(Json& json, std::initializer_list<float> numbers) {
    // For example, 0.1f is about 0.100000001 as a double and becomes 0.1, so the JSON keeps at
    // most four decimals.
    json = Json::array();
    // Rounds the numbers as doubles, because floats have too few digits for this.
    for (float number : numbers)
        json.push_back(std::round(static_cast<double>(number) * 1e4) / 1e4);
}

}  // namespace

bool ReadJson(RecordReader& reader, const Json& json, Vector2& value) {
    std::array<float, 2> numbers{};
    if (!ReadNumbers(reader, json, "Vector2", numbers)) return false;
    value = {numbers[0], numbers[1]};
    return true;
}

bool ReadJson(RecordReader& reader, const Json& json, Vector3& value) {
    std::array<float, 3> numbers{};
    if (!ReadNumbers(reader, json, "Vector3", numbers)) return false;
    value = {numbers[0], numbers[1], numbers[2]};
    return true;
}

bool ReadJson(RecordReader& reader, const Json& json, Color& value) {
    const std::string text = json.is_string() ? json.get<std::string>() : "";
    const auto color = text.starts_with('#') ? ParseColor(text) : FindColorWord(text);
    if (!color) return reader.FailExpecting("a colour: #RRGGBB, #RRGGBBAA or a defined name", json);
    value = *color;
    return true;
}

void WriteJson(Json& json, const Vector2& value) {
    WriteNumbers(json, {value.x, value.y});
}

void WriteJson(Json& json, const Vector3& value) {
    WriteNumbers(json, {value.x, value.y, value.z});
}

void WriteJson(Json& json, const Color& value) {
    // Adding 0.5 before the cut to int rounds to the nearest byte: 0.5 gives 127.5, then 128,
    // which is written as 80. Clamping first keeps each part within two hex digits.
    const auto byte = [](float part) { return static_cast<int>(Clamp01(part) * 255 + 0.5f); };
    std::string text =
        fmt::format("#{:02X}{:02X}{:02X}", byte(value.r), byte(value.g), byte(value.b));
    // Alpha is left out if it rounds to 255, so 0.999 also counts as opaque.
    if (byte(value.a) != 255) text += fmt::format("{:02X}", byte(value.a));
    json = text;
}

}  // namespace engine
