// Names for colours and sizes that can be used in all templates, and for colours also in texts with
// colour tags. The game defines them once, when the program starts:
//
//   static const bool defined = engine::DefineColors({{"ink", 0x26363D}});
//
//   Text color=ink fontSize=title
#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string_view>

#include "engine/files/json.h"
#include "engine/scene/math.h"

namespace engine {

// Colours are 0xRRGGBB. The highest byte is the transparency: 0xFF000000 is invisible.
bool DefineColors(std::initializer_list<std::pair<std::string_view, std::uint32_t>> words);
bool DefineSizes(std::initializer_list<std::pair<std::string_view, float>> words);

// Returns a defined colour. "night/90" is night with an opacity of 90 %.
std::optional<Color> FindColorWord(std::string_view word);
std::optional<float> FindSizeWord(const Json& value);  // empty if there is no such word

}  // namespace engine
