// Words for colours and sizes that all templates share, and texts with colours in them. Whoever
// draws the game defines them, once, when the program starts:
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

// As 0xRRGGBB; 0xFF000000 is none at all.
bool DefineColors(std::initializer_list<std::pair<std::string_view, std::uint32_t>> words);
bool DefineSizes(std::initializer_list<std::pair<std::string_view, float>> words);

// "night/90" is night with an opacity of 90 %.
std::optional<Color> FindColorWord(std::string_view word);
std::optional<float> FindSizeWord(const Json& value);  // nothing for what is no such word

}  // namespace engine
