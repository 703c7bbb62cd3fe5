// What a surface looks like beyond its shape: a colour, and numbers by name that whoever draws it
// understands. Shared by all who use it; Copy() makes one of your own.
#pragma once

#include <boost/describe/class.hpp>
#include <map>

#include "engine/files/json.h"
#include "engine/scene/asset.h"
#include "engine/scene/math.h"

namespace engine {

// As it is written in a template, or in a file of its own:
//
//   material Glow
//     color = #FFD36B
//     values = {_Power: 2, _Rim: [1, 0.8, 0.4, 1]}
class Material : public Asset {
  public:
    Color color;
    std::map<std::string, Vector4, std::less<>> values;

    AssetRef<Material> Copy() const { return std::make_shared<Material>(*this); }

    // Zero when nobody has set it.
    float GetFloat(std::string_view name) const { return GetVector(name).x; }
    void SetFloat(std::string_view name, float value) { SetVector(name, {value, 0, 0, 0}); }
    Vector4 GetVector(std::string_view name) const {
        const auto found = values.find(name);
        return found == values.end() ? Vector4() : found->second;
    }
    void SetVector(std::string_view name, Vector4 value) {
        values.insert_or_assign(std::string(name), value);
    }
};
BOOST_DESCRIBE_STRUCT(Material, (), (color, values))

// One number, or up to four.
bool ReadJson(RecordReader& reader, const Json& json, Vector4& value);

}  // namespace engine
