/*
 * Keeps one table of colours and one of sizes, which the Define functions fill and the Find
 * functions search; a word that is defined again takes the new value. The tables store only views
 * of the words, so the characters must outlive them, as string literals do.
 */
#include "engine/scene/template_words.h"

#include <map>
#include <nlohmann/json.hpp>

#include "engine/files/records.h"

namespace engine {
namespace {

// A static inside a function is created on first use, so other source files can define words while
// the program starts, in whatever order they run.
std::map<std::string_view, std::uint32_t>& Colors() {
    static std::map<std::string_view, std::uint32_t> words;
    return words;
}
std::map<std::string_view, float>& Sizes() {
    static std::map<std::string_view, float> words;
    return words;
}

}  // namespace

bool DefineColors(std::initializer_list<std::pair<std::string_view, std::uint32_t>> words) {
    for (const auto& [word, rgb] : words) Colors().insert_or_assign(word, rgb);
    return true;
}

bool DefineSizes(std::initializer_list<std::pair<std::string_view, float>> words) {
    for (const auto& [word, size] : words) Sizes().insert_or_assign(word, size);
    return true;
}

std::optional<Color> FindColorWord(std::string_view word) {
    const std::string_view name = word.substr(0, word.find('/'));
    const auto found = Colors().find(name);
    if (found == Colors().end()) return {};
    int opacity = 100;
    if (name.size() < word.size() && !detail::Parse(word.substr(name.size() + 1), opacity))
        return {};
    const auto part = [&](int shift) {
        return static_cast<float>(found->second >> shift & 0xFF) / 255;
    };
    // For 0x80000000 with "/50", the alpha is (1 - 128/255) * 50 / 100, about 0.25.
    return Color{part(16), part(8), part(0), (1 - part(24)) * static_cast<float>(opacity) / 100};
}

std::optional<float> FindSizeWord(const Json& value) {
    if (!value.is_string()) return {};
    const auto found = Sizes().find(value.get_ref<const std::string&>());
    return found == Sizes().end() ? std::nullopt : std::optional(found->second);
}

}  // namespace engine
