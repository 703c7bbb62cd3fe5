// Builds a JSON object with its keys in the given order:
//
//   JsonObjectText({{"level", 3}, {"mode", "duel"}, {"coach", {}}});
//   // {"level":3,"mode":"duel","coach":null}
#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/files/json.h"

namespace engine {

using NamedValue = std::variant<std::monostate, bool, std::int64_t, double, std::string>;
using NamedValues = std::vector<std::pair<std::string, NamedValue>>;

Json ToJsonObject(const NamedValues& values);
std::string JsonObjectText(const NamedValues& values);

}  // namespace engine
