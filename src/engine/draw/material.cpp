/*
 * Stores and looks up the named values of a material, and reads them from JSON. A single number is
 * kept as a vector whose other parts are 0, which is why GetFloat() can simply take x.
 */
#include "engine/draw/material.h"

#include "engine/scene/template_part.h"

namespace engine {

AssetRef<Material> Material::Copy() const {
    return std::make_shared<Material>(*this);
}

Vector4 Material::GetVector(std::string_view name) const {
    const auto found = values.find(name);
    return found == values.end() ? Vector4() : found->second;
}

void Material::SetVector(std::string_view name, Vector4 value) {
    values.insert_or_assign(std::string(name), value);
}

namespace {

// The constant exists for the call, which registers the reader during static initialization.
const bool registeredMaterial = RegisterTemplatePart("material", &ReadDescribedPart<Material>);

}  // namespace

bool ReadJson(RecordReader& reader, const Json& json, Vector4& value) {
    std::vector<float> numbers;
    if (json.is_number()) {
        numbers = {json.get<float>()};
    } else if (!reader.Read(json, numbers)) {
        return false;
    } else if (numbers.empty() || numbers.size() > 4) {
        return reader.FailExpecting("one to four numbers", json);
    }
    // Fills missing numbers with 0: [1, 0.8] becomes (1, 0.8, 0, 0).
    numbers.resize(4);
    value = {numbers[0], numbers[1], numbers[2], numbers[3]};
    return true;
}

}  // namespace engine
