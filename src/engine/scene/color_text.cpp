/*
 * Turns colour text into a Color. ParseColor() tries FindColorWord() first, then the table of
 * fixed names, then hexadecimal digits after a "#". The last two ways build one 32-bit number with
 * red in the top byte and opacity in the lowest, which FromBytes() splits into floats.
 */
#include "engine/scene/color_text.h"

#include "engine/scene/template_words.h"
#include "engine/text/numbers.h"

namespace engine {
namespace {

constexpr std::pair<std::string_view, std::uint32_t> Names[] = {
    {"white", 0xFFFFFF},  {"black", 0x000000},     {"grey", 0x808080},     {"gray", 0x808080},
    {"silver", 0xC0C0C0}, {"red", 0xFF0000},       {"maroon", 0x800000},   {"orange", 0xFFA500},
    {"yellow", 0xFFFF00}, {"olive", 0x808000},     {"lime", 0x00FF00},     {"green", 0x008000},
    {"teal", 0x008080},   {"cyan", 0x00FFFF},      {"aqua", 0x00FFFF},     {"blue", 0x0000FF},
    {"navy", 0x000080},   {"purple", 0x800080},    {"magenta", 0xFF00FF},  {"fuchsia", 0xFF00FF},
    {"brown", 0xA52A2A},  {"lightblue", 0xADD8E6}, {"darkblue", 0x0000A0},
};

Color FromBytes(std::uint32_t rgba) {
    const auto part = [rgba](int shift) { return static_cast<float>(rgba >> shift & 0xFF) / 255; };
    return {part(24), part(16), part(8), part(0)};
}

}  // namespace

std::optional<Color> ParseColor(std::string_view text) {
    if (const std::optional<Color> word = FindColorWord(text)) return word;
    for (const auto& [name, rgb] : Names)
        if (name == text) return FromBytes(rgb << 8 | 0xFF);
    if (!text.starts_with('#')) return std::nullopt;
    text.remove_prefix(1);

    std::uint32_t bits = 0;
    if (!ReadNumber(text, bits, 16)) return std::nullopt;
    // Short forms repeat each digit, since 15 * 17 = 255. "#F80" gives bits 0xF80, and the loop
    // turns the digits 0, F, 8, 0 into 0x00FF8800, the same layout as six digits. "#F80C" fills
    // all four bytes: 0xFF8800CC.
    if (text.size() == 3 || text.size() == 4) {
        std::uint32_t doubled = 0;
        for (int shift = 12; shift >= 0; shift -= 4)
            doubled = doubled << 8 | (bits >> shift & 15) * 17;
        bits = doubled;
    }
    // Without opacity digits, the colour moves up one byte and becomes opaque. Other lengths are
    // rejected, even if all digits are valid.
    switch (text.size()) {
        case 3:
        case 6:
            return FromBytes(bits << 8 | 0xFF);
        case 4:
        case 8:
            return FromBytes(bits);
    }
    return std::nullopt;
}

}  // namespace engine
