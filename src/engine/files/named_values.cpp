/*
 * Converts named values to a JSON object that keeps the order of insertion, and that object to
 * text.
 */
#include "engine/files/named_values.h"

#include <nlohmann/json.hpp>

#include "engine/files/records.h"

namespace engine {

Json ToJsonObject(const NamedValues& values) {
    Json object = Json::object();
    // If a name occurs twice, the later value replaces the first but keeps its place.
    for (const auto& [name, value] : values)
        std::visit(
            [&, &name = name]<class T>(const T& known) {
                if constexpr (std::is_same_v<T, std::monostate>)
                    object[name] = nullptr;
                else
                    object[name] = known;
            },
            value);
    return object;
}

std::string JsonObjectText(const NamedValues& values) {
    return JsonText(ToJsonObject(values));
}

}  // namespace engine
