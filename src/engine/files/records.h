// Records as JSON. The list of fields that describes a record serves reading, writing, comparing:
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
// Fields may be numbers, texts, enums, records, optionals, smart pointers, lists, arrays, maps,
// Json, and what has a form of its own (json.h). Absent keys and nulls leave the default, unknown
// keys are ignored. An enum is written by name if it is described, and read by name or number.
// A record whose keys are not the names of its fields says so with record_names.h.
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
enum class UnknownKeys { Ignored, Mistakes };
enum class Layout { Compact, Indented };

// Reads values that are Json already. One that derives from it can carry what converters need.
class RecordReader {
  public:
    explicit RecordReader(Keys keys = Keys::Exact, UnknownKeys unknown = UnknownKeys::Ignored)
        : keys_(keys), unknown_(unknown) {}
    virtual ~RecordReader() = default;

    // Sets what the Json has of the value. False after the first mistake, which is kept here.
    template <class T>
    bool Read(const Json& json, T& value);

    // For converters: notes that something else was found where `what` belongs. Returns false.
    bool Expected(std::string_view what, const Json& found);
    bool Mistake(std::string problem);

    // Where the mistake is, "players[2].height", and what it is.
    std::string Field() const;
    const std::string& Problem() const { return problem_; }
    // "players[2].height: expected a number, found a text"; empty if there was none.
    std::string Error() const;
    // Where in its text a document has the mistake.
    std::size_t Locate(std::string_view text) const;

  private:
    struct Step {
        std::string key;
        std::size_t index = 0;
    };

    bool In(std::string_view key);
    bool In(std::size_t index);

    bool Get(const Json& json, bool& value);
    bool Get(const Json& json, double& value);
    bool Get(const Json& json, std::string& value);
    bool Get(const Json& json, std::int64_t least, std::uint64_t most, std::uint64_t& value);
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
    std::vector<Step> steps_;  // from the mistake up to the document
    std::string problem_;
};

template <class T>
void ToJson(Json& json, const T& value);

// The source names the text in errors: its file, or the request that it answers.
template <class T>
Result<T> ReadRecord(std::string_view text, std::string_view source, Keys keys = Keys::Exact);
template <class T>
std::string WriteRecord(const T& record, Layout layout = Layout::Compact);
// The first field in which they differ and both its values; empty if they are the same.
template <class T>
std::string Difference(const T& a, const T& b);

Result<Json> ParseJson(std::string_view text, std::string_view source);
std::string JsonText(const Json& json, Layout layout = Layout::Compact);

}  // namespace engine

#include "engine/files/records.inl"
