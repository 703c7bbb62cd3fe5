// The characters of the game's font, which shows all texts without a font of their own.
#pragma once

namespace engine {

// Returns whether the font draws something for this character. Returns false for spaces and other
// invisible characters. Can be called from any thread.
bool IsInFont(char32_t character);

}  // namespace engine
