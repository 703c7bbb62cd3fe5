#include "sdk/core/string_utils.h"

#include <fmt/format.h>

#include <algorithm>

namespace sdk {
namespace {

bool IsLower(char c) {
    return c >= 'a' && c <= 'z';
}
bool IsWord(char c) {
    return IsLower(c) || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
}
// Returns whether this is the second or a later byte of a UTF-8 character.
bool IsContinued(char c) {
    return (c & 0xC0) == 0x80;
}

// Matches ([a-z0-9A-Z]+(-[a-z0-9A-Z]+)?.)+[a-z]{2,} in one pass: `now` is the set of all places in
// the pattern that the text can have reached. Backtracking would take extremely long on some texts.
bool IsDomain(std::string_view text) {
    enum Place : unsigned {
        First = 1,
        Word = 2,
        Hyphen = 4,
        Word2 = 8,
        Next = 16,
        Top = 32,
        End = 64
    };
    unsigned now = First;
    for (const char c : text) {
        if (IsContinued(c)) continue;
        unsigned next = 0;
        if (IsWord(c) && now & (First | Next | Word)) next |= Word;
        if (c == '-' && now & Word) next |= Hyphen;
        if (IsWord(c) && now & (Hyphen | Word2)) next |= Word2;
        if (c != '\n' && now & (Word | Word2)) next |= Next;
        if (IsLower(c) && now & Next) next |= Top;
        if (IsLower(c) && now & (Top | End)) next |= End;
        now = next;
    }
    return now & End;
}

}  // namespace

bool TovikStringUtils::IsMatchPhone(std::string_view value) {
    return Length(value) == 11;
}

bool TovikStringUtils::IsMatchEmail(std::string_view value) {
    const std::size_t at = value.find('@');
    if (at == value.npos || at < 2 || !IsWord(value[0])) return false;
    const auto isOfName = [](char c) {
        return IsWord(c) || c == '-' || c == '|' || c == '.' || c == '_';
    };
    return std::ranges::all_of(value.substr(0, at), isOfName) && IsDomain(value.substr(at + 1));
}

int TovikStringUtils::Length(std::string_view text) {
    return static_cast<int>(std::ranges::count_if(text, std::not_fn(IsContinued)));
}

std::string TovikStringUtils::EscapeUri(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        if (IsWord(c) || c == '-' || c == '.' || c == '_' || c == '~')
            escaped += c;
        else
            escaped += fmt::format("%{:02X}", static_cast<unsigned char>(c));
    }
    return escaped;
}

}  // namespace sdk
