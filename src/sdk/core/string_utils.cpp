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
bool IsContinuationByte(char c) {
    return (c & 0xC0) == 0x80;
}

// Returns whether a string matches ([a-z0-9A-Z]+(-[a-z0-9A-Z]+)?.)+[a-z]{2,}. Reads the string only
// once and keeps track of all positions in the pattern that it can have reached. A backtracking
// matcher, such as std::regex, would take extremely long for some strings.
bool IsDomain(std::string_view text) {
    enum State : unsigned {
        First = 1,
        Word = 2,
        Hyphen = 4,
        Word2 = 8,
        Next = 16,
        Top = 32,
        End = 64
    };
    unsigned states = First;
    for (const char c : text) {
        if (IsContinuationByte(c)) continue;
        unsigned nextStates = 0;
        if (IsWord(c) && states & (First | Next | Word)) nextStates |= Word;
        if (c == '-' && states & Word) nextStates |= Hyphen;
        if (IsWord(c) && states & (Hyphen | Word2)) nextStates |= Word2;
        if (c != '\n' && states & (Word | Word2)) nextStates |= Next;
        if (IsLower(c) && states & Next) nextStates |= Top;
        if (IsLower(c) && states & (Top | End)) nextStates |= End;
        states = nextStates;
    }
    return states & End;
}

}  // namespace

bool TovikStringUtils::IsMatchPhone(std::string_view value) {
    return Length(value) == 11;
}

bool TovikStringUtils::IsMatchEmail(std::string_view value) {
    const std::size_t at = value.find('@');
    if (at == value.npos || at < 2 || !IsWord(value[0])) return false;
    const auto isNameCharacter = [](char c) {
        return IsWord(c) || c == '-' || c == '|' || c == '.' || c == '_';
    };
    return std::ranges::all_of(value.substr(0, at), isNameCharacter) &&
           IsDomain(value.substr(at + 1));
}

int TovikStringUtils::Length(std::string_view text) {
    return static_cast<int>(std::ranges::count_if(text, std::not_fn(IsContinuationByte)));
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
