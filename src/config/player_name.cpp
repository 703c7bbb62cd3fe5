#include "config/player_name.h"

#include <algorithm>

#include "engine/text/utf8.h"

Configs::NameFault Configs::FindNameFault(std::string_view name) {
    constexpr struct {
        char32_t first, last;
    } Emojis[] = {{0x2600, 0x27BF},   {0xFE00, 0xFE0F},   {0x1F1E6, 0x1F1FF}, {0x1F300, 0x1F64F},
                  {0x1F680, 0x1F7FF}, {0x1F900, 0x1F9FF}, {0x1FA70, 0x1FAFF}};
    constexpr std::u32string_view Forbidden = U"'\"\\/;:";
    if (name.empty()) return NameFault::Empty;
    int length = 0;
    bool isPlain = true;
    while (!name.empty()) {
        const char32_t character = engine::TakeCharacter(name);
        length += character > 0xFFFF ? 2 : 1;
        isPlain &= !engine::IsSpace(character) && Forbidden.find(character) == Forbidden.npos &&
                   std::ranges::none_of(Emojis, [character](const auto& range) {
                       return character >= range.first && character <= range.last;
                   });
    }
    if (length < 2 || length > 7) return NameFault::Length;
    return isPlain ? NameFault::None : NameFault::InvalidCharacters;
}
