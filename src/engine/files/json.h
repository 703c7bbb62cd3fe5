// The names that a type needs to say how it looks as JSON, without the weight of the library:
// whoever touches a Json value includes <nlohmann/json.hpp>, in a .cpp file.
//
//   bool ReadJson(engine::RecordReader& reader, const engine::Json& json, Fix64& value);
//   void WriteJson(engine::Json& json, const Fix64& value);
//
// Declared beside the type, these two take the place of what records.h does by itself.
#pragma once

#include <nlohmann/json_fwd.hpp>

namespace engine {

using Json = nlohmann::ordered_json;
class RecordReader;

}  // namespace engine
