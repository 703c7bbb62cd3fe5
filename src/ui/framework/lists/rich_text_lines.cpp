/*
 * Wraps rich text by taking one tag or one character at a time from the front of text_. Characters
 * use up width, but tags do not. Add() remembers the last position where the line may be wrapped.
 * When a character does not fit, Take() goes back to this position, ends the line there and reads
 * the rest again. EndLine() closes the open tags and starts the next line with the same ones.
 */
#include "ui/framework/lists/rich_text_lines.h"

#include <algorithm>
#include <optional>
#include <span>

#include "engine/text/utf8.h"

namespace {

struct CharacterRange {
    char32_t first, last;

    bool Has(char32_t character) const { return character >= first && character <= last; }
};

bool Contains(std::span<const CharacterRange> ranges, char32_t character) {
    return std::ranges::any_of(ranges,
                               [&](const CharacterRange& range) { return range.Has(character); });
}

// Returns whether a line may end after this character: after spaces, Chinese characters, and
// punctuation other than brackets, quotation marks and dashes.
bool MayEndLine(char32_t character) {
    static constexpr CharacterRange Ends[] = {
        {0x2E80, 0x9FFF}, {0xF900, 0xFAFF}, {'!', '#'},       {'%', '\''},      {'*', '*'},
        {',', ','},       {'.', '/'},       {':', ';'},       {'?', '@'},       {'\\', '\\'},
        {0xA1, 0xA1},     {0xA7, 0xA7},     {0xB6, 0xB7},     {0xBF, 0xBF},     {0x2016, 0x2017},
        {0x2020, 0x2027}, {0x2030, 0x2038}, {0x203B, 0x203E}, {0x2041, 0x2043}, {0x2047, 0x2051},
        {0xFE10, 0xFE16}, {0xFE50, 0xFE57}, {0xFF01, 0xFF03}, {0xFF05, 0xFF07}, {0xFF0A, 0xFF0A},
        {0xFF0C, 0xFF0C}, {0xFF0E, 0xFF0F}, {0xFF1A, 0xFF1B}, {0xFF1F, 0xFF20}, {0xFF3C, 0xFF3C},
        {0xFF61, 0xFF61}, {0xFF64, 0xFF65}};
    return engine::IsSpace(character) || Contains(Ends, character);
}

// A formatting tag, such as "<color=#f00>", "</color>" or "<br/>".
struct Tag {
    enum class Kind { Opens, Closes, StandsAlone };

    std::string_view text, name;
    Kind kind;
};

bool IsNameCharacter(char character) {
    // Setting bit 32 turns 'B' (0x42) into 'b' (0x62), so one comparison covers both cases.
    return (character >= '0' && character <= '9') ||
           ((character | 32) >= 'a' && (character | 32) <= 'z');
}

// Returns the tag at the start of the text. Tag::text is empty if there is none.
Tag FindTag(std::string_view text) {
    const std::size_t end = text.find_first_of(">\r\n");
    if (end == text.npos || text[end] != '>') return {};
    const std::string_view inside = text.substr(1, end - 1);
    const bool closes = inside.starts_with('/');
    const std::size_t start = inside.find_first_not_of(" \t", closes ? 1 : 0);
    if (start == inside.npos || !IsNameCharacter(inside[start])) return {};
    const auto nameEnd = std::find_if_not(inside.begin() + start, inside.end(), IsNameCharacter);
    const std::string_view name(inside.begin() + start, nameEnd);
    const std::string_view rest(nameEnd, inside.end());
    const std::size_t last = rest.find_last_not_of(" \t");
    const bool standsAlone = last != rest.npos && rest[last] == '/';
    return {text.substr(0, end + 1), name,
            closes        ? Tag::Kind::Closes
            : standsAlone ? Tag::Kind::StandsAlone
                          : Tag::Kind::Opens};
}

bool SameName(std::string_view a, std::string_view b) {
    // Ignores case. Names contain only letters and digits, and digits already have bit 32 set, so
    // they compare unchanged.
    return std::ranges::equal(
        a, b, {}, [](char character) { return character | 32; },
        [](char character) { return character | 32; });
}

class LineSplitter {
  public:
    LineSplitter(std::string_view text, float width, const CharacterAdvance& advance)
        : text_(text), width_(width), advance_(advance) {}

    std::vector<std::string> Split() {
        while (!text_.empty()) {
            const Tag tag = text_.front() == '<' ? FindTag(text_) : Tag();
            if (tag.text.empty())
                Take(text_);
            else
                Take(tag);
        }
        // Adds the last line even if it is empty, so "a\n" gives two lines, "a" and "". The lines
        // are moved out, so Split() can be called only once.
        EndLine(line_.size(), open_);
        return std::move(lines_);
    }

  private:
    // The last position at which the current line can be wrapped.
    struct Break {
        std::string_view rest;  // the text after this position
        std::size_t length;     // length of the line up to this position
        std::vector<Tag> open;  // tags that are open here
    };

    void Take(const Tag& tag) {
        line_ += tag.text;
        hasContent_ = true;
        text_.remove_prefix(tag.text.size());
        if (tag.kind == Tag::Kind::Opens) open_.push_back(tag);
        if (tag.kind != Tag::Kind::Closes) return;
        // Closes the innermost open tag with this name, and leaves others open even if they were
        // opened later. A closing tag without a partner stays in the line but changes nothing
        // here.
        const auto opened = std::find_if(open_.rbegin(), open_.rend(), [&](const Tag& other) {
            return SameName(other.name, tag.name);
        });
        // The base() of a reverse iterator points one element further, so std::next() is needed to
        // erase the tag that was found.
        if (opened != open_.rend()) open_.erase(std::next(opened).base());
    }

    void Take(std::string_view rest) {
        // `rest` is a copy, so text_ still starts with this character. Branches that do not set
        // text_ or call Add() leave the character for the next line.
        const char32_t character = engine::TakeCharacter(rest);
        const std::string_view bytes = text_.substr(0, text_.size() - rest.size());
        if (character == '\n') {
            text_ = rest;
            EndLine(line_.size(), open_);
            // Spaces after a line break in the text are kept, as they may be an indentation. Only
            // those after an automatic break are dropped.
            dropsSpace_ = false;
        } else if (character == '\r' || (dropsSpace_ && engine::IsSpace(character))) {
            text_ = rest;
        } else if (width_ <= 0 || used_ + Advance(character) <= width_) {
            Add(character, bytes, rest);
        } else if (break_) {
            // With width 5 and characters of width 1, "ab cdef" overflows at 'e'. The break after
            // the space has length 2, so the line becomes "ab" and reading continues at "cdef".
            // The open tags are restored too, because tags after the break will be read again.
            const Break end = *std::exchange(break_, std::nullopt);
            text_ = end.rest;
            open_ = end.open;
            hasContent_ = true;
            EndLine(end.length, end.open);
            dropsSpace_ = true;
        } else {
            // A character that is wider than the line gets its own line.
            if (used_ <= 0) Add(character, bytes, rest);
            // Without a possible break, the word itself is split: at width 5, "abcdefg" becomes
            // "abcde" and "fg". If the line already has characters, the current one is read again
            // on the empty line. There it is added in any case, so the loop always advances.
            EndLine(line_.size(), open_);
        }
    }

    void Add(char32_t character, std::string_view bytes, std::string_view rest) {
        line_ += bytes;
        text_ = rest;
        hasContent_ = true;
        dropsSpace_ = false;
        // Without a width there is nothing to measure, so advance_ is not called at all.
        if (width_ <= 0) return;
        used_ += Advance(character);
        if (!MayEndLine(character)) return;
        const bool isBlank = character == ' ' || character == '\t';
        // Spaces before the break are cut off when the line is wrapped here, but they do count
        // towards used_. The copy of open_ is needed because later tags may change it before the
        // wrap happens.
        break_ = {rest, isBlank ? LengthWithoutSpace() : line_.size(), open_};
    }

    float Advance(char32_t character) const {
        const bool isBold =
            std::ranges::any_of(open_, [](const Tag& tag) { return SameName(tag.name, "b"); });
        return advance_(character, isBold);
    }

    std::size_t LengthWithoutSpace() const {
        const std::size_t last = line_.find_last_not_of(" \t");
        return last == line_.npos ? 0 : last + 1;
    }

    void EndLine(std::size_t length, const std::vector<Tag>& open) {
        std::string& line = lines_.emplace_back();
        // Tags that were merely reopened do not count as content. So "<b>a\n\nb</b>" gives
        // "<b>a</b>", an empty line and "<b>b</b>", without an empty pair of tags in the middle.
        if (hasContent_) {
            line = line_.substr(0, length);
            // Closes the tags in reverse order, so that they stay correctly nested.
            for (auto tag = open.rbegin(); tag != open.rend(); ++tag)
                line += "</" + std::string(tag->name) + ">";
        }
        line_.clear();
        for (const Tag& tag : open) line_ += tag.text;
        used_ = 0;
        hasContent_ = false;
        break_.reset();
    }

    std::string_view text_;  // the remaining text
    const float width_;
    const CharacterAdvance& advance_;
    std::vector<std::string> lines_;
    std::string line_;
    std::vector<Tag> open_;
    float used_ = 0;
    bool hasContent_ = false;
    // True after an automatic line break, because the next line must not start with spaces.
    bool dropsSpace_ = false;
    std::optional<Break> break_;
};

}  // namespace

std::vector<std::string> SplitIntoLines(std::string_view text, float width,
                                        const CharacterAdvance& advance) {
    // Split() would return one empty line here.
    if (text.empty()) return {};
    return LineSplitter(text, width, advance).Split();
}
