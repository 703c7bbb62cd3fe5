// Reads, writes and compares structs as JSON. These structs are called records, and need a
// description of their fields:
//
//   struct Racket {
//       int id = 0;
//       std::vector<float> weights;
//   };
//   BOOST_DESCRIBE_STRUCT(Racket, (), (id, weights))      // <boost/describe/class.hpp>
//
//   auto racket = ReadRecord<Racket>(text, "racket.json");
//   if (!racket) Log::Error("Shop", "{}", racket.error);  // racket.json:3:9: weights[1]: expected…
//
// Fields can be numbers, strings, enums, records, optionals, smart pointers, lists, arrays, maps,
// Json, and types with their own format (json.h). A field whose key is missing keeps its value. So
// does a field that is null in the JSON, but optionals and pointers become empty. Unknown keys are
// ignored. Enums are written by name if they are described, and read by name or number. For other
// key names, see record_names.h.
#pragma once

#include <fmt/format.h>

#include <array>
#include <boost/describe/enum_from_string.hpp>
#include <boost/describe/enum_to_string.hpp>
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <charconv>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <functional>
#include <limits>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/files/json.h"
#include "engine/files/result.h"

namespace engine {

enum class Keys { Exact, AnyCase };
enum class UnknownKeys { Ignored, Errors };
enum class Layout { Compact, Indented };

// Reads values from parsed JSON. A derived class can contain data that ReadJson functions need.
class RecordReader {
  public:
    explicit RecordReader(Keys keys = Keys::Exact, UnknownKeys unknown = UnknownKeys::Ignored)
        : keys_(keys), unknown_(unknown) {}
    virtual ~RecordReader() = default;

    // Fills the value from the JSON. Returns false at the first error, which Error() then returns.
    template <class T>
    bool Read(const Json& json, T& value);

    // Set the error and return false, for use in ReadJson functions. FailExpecting("a number",
    // json) sets an error such as "expected a number, found a string".
    bool FailExpecting(std::string_view what, const Json& found);
    bool Fail(std::string problem);

    // Returns the path of the field that has the error, such as "players[2].height".
    std::string Field() const;
    // Returns the error with the path of the field: "players[2].height: expected a number, found a
    // string". Empty if there is no error.
    std::string Error() const;
    // Returns the position of the error in the text that was parsed.
    std::size_t Locate(std::string_view text) const;

  private:
    struct Step {
        std::string key;
        std::size_t index = 0;
    };

    bool FailIn(std::string_view key);
    bool FailIn(std::size_t index);

    bool Get(const Json& json, bool& value);
    bool Get(const Json& json, double& value);
    bool Get(const Json& json, std::string& value);
    bool Get(const Json& json, std::int64_t min, std::uint64_t max, std::uint64_t& value);
    template <class T>
    bool GetNumber(const Json& json, T& value);
    template <class T>
    bool FindEnum(std::string_view name, T& value);
    template <class T>
    bool GetEnum(const Json& json, T& value);
    template <class T>
    bool GetKey(std::string_view text, T& key);
    template <class T>
    bool GetList(const Json& json, T& list);
    template <class T>
    bool GetMap(const Json& json, T& map);
    template <class T>
    bool GetFields(const Json& json, T& record);
    bool CheckKeys(const Json& json, std::span<const std::string_view> known);
    bool SameKey(std::string_view a, std::string_view b) const;

    const Json* Member(const Json& object, std::string_view key, std::size_t& next) const;

    Keys keys_;
    UnknownKeys unknown_;
    std::vector<Step> steps_;  // the path of the error, the innermost field first
    std::string problem_;
};

template <class T>
void ToJson(Json& json, const T& value);

// Reads a record from JSON text. `source` is the name for error messages: a file, or the request
// whose response is read.
template <class T>
Result<T> ReadRecord(std::string_view text, std::string_view source, Keys keys = Keys::Exact);
template <class T>
std::string WriteRecord(const T& record, Layout layout = Layout::Compact);
// Returns the first field that differs, with both values. Empty if the records are equal.
template <class T>
std::string Difference(const T& a, const T& b);

Result<Json> ParseJson(std::string_view text, std::string_view source);
std::string JsonText(const Json& json, Layout layout = Layout::Compact);

}  // namespace engine

#include "engine/files/records.inl"
