// Forward declarations for types with a JSON format of their own. They keep the large JSON library
// out of headers: only .cpp files that use a Json value include <nlohmann/json.hpp>.
//
//   bool ReadJson(engine::RecordReader& reader, const engine::Json& json, Fix64& value);
//   void WriteJson(engine::Json& json, const Fix64& value);
//
// If these two are declared next to the type, records.h uses them instead of its own conversion.
#pragma once

#include <nlohmann/json_fwd.hpp>

namespace engine {

using Json = nlohmann::ordered_json;
class RecordReader;

}  // namespace engine
