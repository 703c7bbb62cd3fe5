// Colours as texts write them.
#pragma once

#include <optional>
#include <string_view>

#include "engine/scene/math.h"

namespace engine {

// "#RGB", "#RRGGBB", each with or without an opacity behind it, or a name such as "red".
std::optional<Color> ParseColor(std::string_view text);

}  // namespace engine
