/*
 * Checks which characters a player name may contain: letters of several scripts pass, while
 * spaces, invisible or combining characters, symbols and invalid bytes are refused.
 */
#include "config/player_name.h"

#include <gmock/gmock.h>

using Configs::FindNameFault;
using Configs::NameFault;

TEST(PlayerNameTest, AcceptsTheCharactersThatTheFontsContain) {
    for (const char* name : {"小羽", "김민수", "ㅋㅋ", "Nguyễn", "José", "Ольга", "たろう", "ﾀﾛｳ",
                             "㐂𠮷", "羽<b>", "A-1"})
        EXPECT_EQ(FindNameFault(name), NameFault::None) << name;
}

TEST(PlayerNameTest, RefusesWhatPlayersCouldNotRead) {
    // FindNameFault() does not compose characters: e followed by U+0301 is refused rather than
    // read as one letter.
    const std::pair<const char*, std::string> cases[] = {
        {"a space", "a b"},
        {"only wide spaces", "\u3000\u3000"},
        {"a non-breaking space", "a\u00A0b"},
        {"a space without width", "ab\u200B"},
        {"a mark that reverses the text", "ab\u202E"},
        {"invisible Korean letters", "\u3164\uFFA0"},
        {"a separate accent", "ae\u0301"},
        {"a separate Japanese accent", "か\u3099"},
        {"parts of a Korean syllable", "\u1100\u1161"},
        {"a control character", "ab\a"},
        {"a character for private use", "ab\uE000"},
        {"invalid UTF-8", "ab\xFF"},
        {"Arabic", "مريم"},
        {"Thai", "สมชาย"},
        {"an emoji", "羽😀"},
        {"a symbol", "羽★"},
        {"a quotation mark", "羽'"},
    };
    // Prints the description on failure, because the text itself can be invisible or invalid
    // UTF-8.
    for (const auto& [name, text] : cases)
        EXPECT_EQ(FindNameFault(text), NameFault::InvalidCharacters) << name;
}
