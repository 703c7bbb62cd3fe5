/*
 * Examines the whole name before judging it, because a wrong length is reported in preference to
 * invalid characters.
 */
#include "config/player_name.h"

#include "engine/draw/font_characters.h"
#include "engine/text/utf8.h"

Configs::NameFault Configs::FindNameFault(std::string_view name) {
    constexpr std::u32string_view Forbidden = U"'\"\\/;:";
    if (name.empty()) return NameFault::Empty;
    int length = 0;
    bool isPlain = true;
    while (!name.empty()) {
        const char32_t character = engine::TakeCharacter(name);
        // This is the length in UTF-16 units: four characters above U+FFFF count as 8 and are too
        // long, although three of them, as 6, fit.
        length += character > 0xFFFF ? 2 : 1;
        // Symbols such as ★ count as emojis, although the game's font contains some of them.
        const bool isSymbol = character >= 0x2600 && character <= 0x27BF;
        isPlain &=
            !isSymbol && Forbidden.find(character) == Forbidden.npos && engine::IsInFont(character);
    }
    if (length < 2 || length > 7) return NameFault::Length;
    return isPlain ? NameFault::None : NameFault::InvalidCharacters;
}
