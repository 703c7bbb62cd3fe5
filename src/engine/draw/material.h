// The look of a surface: a colour, and named numbers whose meaning depends on the code that draws
// it. A material is shared by everything that refers to it; Copy() creates a separate one.
#pragma once

#include <boost/describe/class.hpp>
#include <map>

#include "engine/files/json.h"
#include "engine/scene/asset.h"
#include "engine/scene/math.h"

namespace engine {

// Named values and a colour. In a template or in its own file, a material is written like this:
//
//   material Glow
//     color = #FFD36B
//     values = {_Power: 2, _Rim: [1, 0.8, 0.4, 1]}
class Material : public Asset {
  public:
    Color color;
    std::map<std::string, Vector4, std::less<>> values;

    AssetRef<Material> Copy() const;

    // Returns 0 if the value is not set.
    float GetFloat(std::string_view name) const { return GetVector(name).x; }
    void SetFloat(std::string_view name, float value) { SetVector(name, {value, 0, 0, 0}); }
    Vector4 GetVector(std::string_view name) const;
    void SetVector(std::string_view name, Vector4 value);
};
BOOST_DESCRIBE_STRUCT(Material, (), (color, values))

// Reads one number or a list of up to four.
bool ReadJson(RecordReader& reader, const Json& json, Vector4& value);

}  // namespace engine
