// Reads and writes the simulation's numbers as JSON. A number has up to four decimals, a point is a
// list [x, y, z], and bounds are one list with the centre followed by the size.
#include <fmt/format.h>

#include <nlohmann/json.hpp>
#include <span>

#include "engine/files/records.h"
#include "match/fix/fix64_bounds.h"

using engine::Json;
using engine::RecordReader;

// Rounds the magnitude and puts the sign back at the end, so that a number and its negative round
// alike, with halves going away from zero.
static double RoundTo4Decimals(Fix64 value) {
    const bool negative = value < 0;
    const Fix64 magnitude = Fix64::Abs(value), whole = Fix64::Floor(magnitude);
    // Without the whole part, the raw fraction is below 2^32, so multiplying it by 10000 can't
    // overflow 64 bits.
    const int64_t fraction = (magnitude - whole).GetRaw();
    // Adding half a unit before the shift rounds to the nearest. For 2.99996 this gives 10000
    // parts, which carry over into the whole number: 2 + 1 = 3.
    const auto parts = static_cast<double>((fraction * 10000 + (int64_t{1} << 31)) >> 32);
    const double rounded = static_cast<double>(whole) + parts / 10000;
    return negative ? -rounded : rounded;
}

bool ReadJson(RecordReader& reader, const Json& json, Fix64& value) {
    if (!json.is_number()) return reader.Fail("Invalid token type for Fix64");
    value = Fix64(json.get<double>());
    return true;
}

void WriteJson(Json& json, const Fix64& value) {
    json = RoundTo4Decimals(value);
}

// Fills values in order and may have changed some of them when it fails, so the callers pass a
// local array and assign their result only on success. tooFew is a format string that receives the
// number of values read so far.
static bool ReadList(RecordReader& reader, const Json& json, std::span<Fix64> values,
                     std::string_view tooFew) {
    if (!json.is_array()) return reader.Fail("Expected StartArray token");
    for (std::size_t i = 0; i < values.size(); ++i) {
        // The size must be tested first, because json[i] must not be read past the end. A null or
        // a nested list or object counts as the end too: [1, null, 3] reports 1 value.
        if (i == json.size() || json[i].is_null() || json[i].is_structured())
            return reader.Fail(fmt::format(fmt::runtime(tooFew), i));
        if (!json[i].is_number())
            return reader.Fail(fmt::format("Invalid number format at index {}: {} ({})", i,
                                           json[i].dump(), json[i].type_name()));
        values[i] = Fix64(json[i].get<double>());
    }
    // A list that is too long is an error as well.
    return json.size() == values.size() || reader.Fail("Expected EndArray token");
}

bool ReadJson(RecordReader& reader, const Json& json, Fix64_3& value) {
    std::array<Fix64, 3> v;
    if (!ReadList(reader, json, v, "Expected 3 values for Fix64_3, but got {}")) return false;
    value = {v[0], v[1], v[2]};
    return true;
}

void WriteJson(Json& json, const Fix64_3& value) {
    json = {RoundTo4Decimals(value.x), RoundTo4Decimals(value.y), RoundTo4Decimals(value.z)};
}

bool ReadJson(RecordReader& reader, const Json& json, Fix64Bounds& value) {
    std::array<Fix64, 6> v;
    if (!ReadList(reader, json, v, "Expected 6 numeric values, got only {}")) return false;
    // The extents aren't in the list; the constructor derives them from the size.
    value = {{v[0], v[1], v[2]}, {v[3], v[4], v[5]}};
    return true;
}

void WriteJson(Json& json, const Fix64Bounds& value) {
    Json size;
    WriteJson(json, value.Center());
    WriteJson(size, value.Size());
    // Appends the size to the list of the centre, which gives the flat list of six numbers that
    // ReadList expects.
    json.insert(json.end(), size.begin(), size.end());
}
