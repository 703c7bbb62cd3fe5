#include "unused_assets.h"

#include <array>
#include <cctype>
#include <filesystem>
#include <set>

#include "engine/files/files.h"

namespace fs = std::filesystem;

namespace dev {
namespace {

constexpr std::string_view Named[] = {".svg", ".png", ".wav", ".ogg", ".anim"};

bool IsLetter(char letter) {
    return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_' || letter == '-';
}

// What a path ends with, without its extension, in small letters.
std::string StemOf(std::string_view path) {
    const std::string key = pack::KeyOf(path);
    const std::size_t start = key.rfind('/') + 1;
    return key.substr(start, key.find('.', start) - start);
}

// Whether the text can be what the pattern makes of its numbers and words.
bool Fits(std::string_view text, std::string_view pattern) {
    const std::size_t gap = pattern.find("{}");
    if (gap == pattern.npos) return text == pattern;
    if (!text.starts_with(pattern.substr(0, gap))) return false;
    for (std::size_t at = gap; at <= text.size(); ++at)
        if (Fits(text.substr(at), pattern.substr(gap + 2))) return true;
    return false;
}

class Names {
  public:
    void AddWords(std::string_view text) {
        for (std::size_t at = 0; at < text.size(); ++at) {
            std::size_t end = at;
            while (end < text.size() && IsLetter(text[end])) ++end;
            if (end > at) words_.insert(pack::KeyOf(text.substr(at, end - at)));
            at = end;
        }
    }
    // Of code: what stands between quotation marks.
    void AddLiterals(std::string_view code) {
        for (std::size_t at = code.find('"'); at != code.npos; at = code.find('"', at + 1)) {
            const std::size_t end = code.find_first_of("\"\n", at + 1);
            if (end == code.npos) return;
            const std::string stem = StemOf(code.substr(at + 1, end - at - 1));
            const bool isPattern = stem.find("{}") != stem.npos && stem != "{}";
            if (isPattern) patterns_.insert(stem);
            AddWords(code.substr(at + 1, end - at - 1));
            at = end;
        }
    }
    bool Has(const std::string& stem) const {
        return words_.contains(stem) || std::ranges::any_of(patterns_, [&](const auto& pattern) {
                   return Fits(stem, pattern);
               });
    }

  private:
    std::set<std::string> words_, patterns_;
};

template <class Use>
void ForEachFile(const std::string& folder, Use use) {
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) use(entry.path().string());
}

}  // namespace

std::vector<std::string> FindUnused(const pack::Content& content, const std::string& folder) {
    Names names;
    ForEachFile(folder, [&](const std::string& path) {
        const bool isText = std::ranges::none_of(
            Named, [&](std::string_view ending) { return path.ends_with(ending); });
        if (isText) names.AddWords(*engine::ReadFile(path));
    });
    ForEachFile("src",
                [&](const std::string& path) { names.AddLiterals(*engine::ReadFile(path)); });
    std::vector<std::string> unused;
    for (const auto& [key, file] : content.files) {
        const bool isNamed = std::ranges::any_of(
            Named, [&](std::string_view ending) { return file.path.ends_with(ending); });
        if (isNamed && !names.Has(StemOf(key))) unused.push_back(file.path);
    }
    return unused;
}

}  // namespace dev
