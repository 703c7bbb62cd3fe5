// Parses colours in strings.
#pragma once

#include <optional>
#include <string_view>

#include "engine/scene/math.h"

namespace engine {

// Accepts #RGB, #RGBA, #RRGGBB, #RRGGBBAA, names such as "red", and the words of template_words.h.
std::optional<Color> ParseColor(std::string_view text);

}  // namespace engine
