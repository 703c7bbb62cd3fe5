#include "engine/ui/text_lines.h"

#include <charconv>
#include <optional>

#include "engine/scene/color_text.h"
#include "engine/text/utf8.h"

namespace engine {
namespace {

constexpr std::u32string_view NoBreakSpaces = U"\u00A0\u202F\u2060";
constexpr std::u32string_view NeverFirst = U"，。！？、；：”’）》】」』…—～·,.!?;:)]}%";
constexpr std::u32string_view NeverLast = U"“‘（《【「『([{";

bool Contains(std::u32string_view characters, char32_t character) {
    return characters.find(character) != characters.npos;
}

// Returns whether this is a Chinese or similar character, next to which a line may break.
bool IsWide(char32_t character) {
    return (character >= 0x2E80 && character < 0xA000) ||
           (character >= 0xF900 && character < 0xFB00) ||
           (character >= 0xFF00 && character < 0xFFF0) || character >= 0x20000;
}

bool MayBreak(char32_t before, char32_t after) {
    if (Contains(NoBreakSpaces, before) || Contains(NoBreakSpaces, after) || after == ' ')
        return false;
    if (before == ' ') return true;
    if (Contains(NeverFirst, after) || Contains(NeverLast, before)) return false;
    return IsWide(before) || IsWide(after);
}

// Returns whether this character is followed only by punctuation up to the end of its paragraph.
bool IsLastWithMarks(const std::vector<TextLines::Character>& characters, int place) {
    const int count = static_cast<int>(characters.size());
    int end = place + 1;
    while (end < count && Contains(NeverFirst, characters[end].code)) ++end;
    return end > place + 1 && (end == count || characters[end].code == '\n');
}

struct Tag {
    std::string_view name, value;
    bool isEnd;
};

// Removes a tag from the start of the text and returns it. Returns nothing if there is none.
std::optional<Tag> TakeTag(std::string_view& text) {
    const std::size_t end = text.find('>');
    if (text.front() != '<' || end == text.npos) return std::nullopt;
    std::string_view inside = text.substr(1, end - 1);
    const bool isEnd = inside.starts_with('/');
    if (isEnd) inside.remove_prefix(1);
    const std::size_t equals = std::min(inside.find('='), inside.size());
    const Tag tag{inside.substr(0, equals), inside.substr(std::min(equals + 1, inside.size())),
                  isEnd};
    const bool wantsValue = tag.name == "color" || tag.name == "size";
    if (!wantsValue && tag.name != "b" && tag.name != "i") return std::nullopt;
    if (wantsValue && !isEnd && tag.value.empty()) return std::nullopt;
    text.remove_prefix(end + 1);
    return tag;
}

int PixelSize(int units, const TextStyle& style) {
    const float pixels = static_cast<float>(units) * style.pixelsPerUnit + 0.5f;
    return static_cast<int>(std::clamp(pixels, 1.0f, static_cast<float>(Font::MaxPixels)));
}

// The size, colour and style that the tags before a character give it. Tags can be nested.
class TagState {
  public:
    explicit TagState(const TextStyle& style)
        : sizes_{style.size}, bold_(style.bold), italic_(style.italic) {}

    void Take(const Tag& tag) {
        const int change = tag.isEnd ? -1 : 1;
        if (tag.name == "b") bold_ += change;
        if (tag.name == "i") italic_ += change;
        if (tag.name == "color") {
            if (!tag.isEnd)
                colors_.push_back(ParseColor(tag.value));
            else if (!colors_.empty())
                colors_.pop_back();
        }
        if (tag.name == "size") {
            int size = sizes_.back();
            std::from_chars(tag.value.data(), tag.value.data() + tag.value.size(), size);
            if (!tag.isEnd)
                sizes_.push_back(size);
            else if (sizes_.size() > 1)
                sizes_.pop_back();
        }
    }

    int Size() const { return sizes_.back(); }
    bool IsBold() const { return bold_ > 0; }
    bool IsItalic() const { return italic_ > 0; }
    std::optional<Color> TagColor() const {
        return colors_.empty() ? std::nullopt : colors_.back();
    }

  private:
    std::vector<int> sizes_;
    std::vector<std::optional<Color>> colors_;
    int bold_, italic_;
};

}  // namespace

void TextLines::Read(std::string_view text, const TextStyle& style) {
    characters_.clear();
    TagState tags(style);
    while (!text.empty()) {
        if (style.hasTags && text.front() == '<') {
            if (const auto tag = TakeTag(text)) {
                tags.Take(*tag);
                continue;
            }
        }
        char32_t character = TakeCharacter(text);
        if (character == '\r') continue;
        if (character == '\t') character = ' ';
        const int pixels = PixelSize(tags.Size(), style);
        const std::optional<Color> color = tags.TagColor();
        // Line breaks and no-break spaces use the glyph of a space.
        const char32_t shown =
            character == '\n' || Contains(NoBreakSpaces, character) ? U' ' : character;
        const auto glyph = [&](int outline) {
            return &style.font->Get(shown, pixels, tags.IsBold(), outline);
        };
        characters_.push_back(
            {character, glyph(0), style.outline > 0 ? glyph(style.outline) : nullptr, 0, pixels,
             tags.IsBold(), tags.IsItalic(), color.has_value(), color.value_or(Color())});
    }
}

void TextLines::Set(std::string_view text, const TextStyle& style, float width) {
    Read(text, style);
    lines_.clear();
    height_ = 0;
    const int count = static_cast<int>(characters_.size());
    int first = 0, mayEnd = -1;
    float x = 0;
    const auto end = [&](int last, int next) {
        EndLine(first, last, style);
        first = next;
        mayEnd = -1;
        x = 0;
    };
    for (int i = 0; i < count; ++i) {
        Character& character = characters_[i];
        if (character.code == '\n') {
            end(i, i + 1);
            continue;
        }
        if (i > first && MayBreak(characters_[i - 1].code, character.code)) mayEnd = i;
        const bool isTooLong =
            width >= 0 && character.code != ' ' && x + character.glyph->advance > width + 0.5f;
        if (isTooLong && i > first) {
            // A word that is longer than a line is broken at the end of the line.
            int last = mayEnd > first ? mayEnd : i;
            // The last line must not consist of a single character and its full stop. To prevent
            // this, the last character of this line moves there too, if at least three remain.
            constexpr int MinRemaining = 3;
            if (last - first > MinRemaining && IsLastWithMarks(characters_, last) &&
                MayBreak(characters_[last - 2].code, characters_[last - 1].code))
                --last;
            end(last, last);
            i = last - 1;
            continue;
        }
        character.x = x;
        x += character.glyph->advance;
    }
    EndLine(first, count, style);
}

void TextLines::EndLine(int first, int last, const TextStyle& style) {
    int size = first < last ? 0 : PixelSize(style.size, style);
    Line line{first, last, 0, 0, 0};
    for (int i = first; i < last; ++i) {
        const Character& character = characters_[i];
        size = std::max(size, character.pixelSize);
        if (character.code != ' ') line.width = character.x + character.glyph->advance;
    }
    line.ascent = style.font->Ascent(size);
    line.height = style.font->LineHeight(size);
    // The extra space between two lines depends on the height of the lower one.
    if (!lines_.empty()) {
        const float more = std::round(line.height * (style.lineSpacing - 1));
        line.ascent += more;
        line.height += more;
    }
    height_ += line.height;
    lines_.push_back(line);
}

float TextLines::Width() const {
    float width = 0;
    for (const Line& line : lines_) width = std::max(width, line.width);
    return width;
}

}  // namespace engine
