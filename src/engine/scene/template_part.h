// Reads a part of a template, such as a material, into an object of type T. The fields of T must be
// described with BOOST_DESCRIBE_STRUCT. Include this in .cpp files only.
#pragma once

#include <nlohmann/json.hpp>

#include "engine/files/records.h"
#include "engine/scene/template.h"

namespace engine {

template <class T>
Result<AssetRef<T>> ReadDescribedPart(std::string_view name, const Json& fields) {
    RecordReader reader(Keys::Exact, UnknownKeys::Errors);
    auto part = std::make_shared<T>();
    part->name = name;
    if (!reader.Read(fields, *part)) part = nullptr;
    return {part, reader.Error()};
}

}  // namespace engine
