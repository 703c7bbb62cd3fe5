// Parses colours in strings.
#pragma once

#include <optional>
#include <string_view>

#include "engine/scene/math.h"

namespace engine {

// Accepts #RGB, #RGBA, #RRGGBB, #RRGGBBAA, names such as "red", and the names that the game has
// defined with DefineColors().
std::optional<Color> ParseColor(std::string_view text);

}  // namespace engine
