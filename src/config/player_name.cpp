#include "config/player_name.h"

#include <algorithm>

#include "engine/draw/utf8.h"

Configs::NameFault Configs::FindNameFault(std::string_view name) {
    constexpr struct {
        char32_t first, last;
    } Pictures[] = {{0x2600, 0x27BF},   {0xFE00, 0xFE0F},   {0x1F1E6, 0x1F1FF}, {0x1F300, 0x1F64F},
                    {0x1F680, 0x1F7FF}, {0x1F900, 0x1F9FF}, {0x1FA70, 0x1FAFF}};
    constexpr std::u32string_view Forbidden = U"'\"\\/;:";
    if (name.empty()) return NameFault::Empty;
    int length = 0;
    bool isPlain = true;
    while (!name.empty()) {
        const char32_t letter = engine::TakeLetter(name);
        length += letter > 0xFFFF ? 2 : 1;
        isPlain &= !engine::IsSpace(letter) && Forbidden.find(letter) == Forbidden.npos &&
                   std::ranges::none_of(Pictures, [letter](const auto& range) {
                       return letter >= range.first && letter <= range.last;
                   });
    }
    if (length < 2 || length > 7) return NameFault::Length;
    return isPlain ? NameFault::None : NameFault::Letters;
}
