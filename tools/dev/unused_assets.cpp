#include "unused_assets.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <regex>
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
    // Its words; what is put in later, as in "item{}.png" or "tab_$(icon).png", is a gap.
    void Add(const std::string& text) {
        static const std::regex gaps(R"(\$\(\w+\)|\$\w+|\{\d*(?::[^{}\s]*)?\})"),
            words(R"((?:[\w-]|\{\})+)");
        const std::string plain = std::regex_replace(text, gaps, "{}");
        for (std::sregex_iterator word(plain.begin(), plain.end(), words), end; word != end;
             ++word) {
            const std::string name = pack::KeyOf(word->str());
            if (name.find("{}") == name.npos)
                words_.insert(name);
            else if (std::ranges::count_if(name, IsLetter) > 3)  // else it would fit everything
                patterns_.insert(name);
        }
    }
    // What stands between quotation marks.
    void AddLiterals(const std::string& code) {
        static const std::regex literals("\"([^\"\n]*)\"");
        for (std::sregex_iterator found(code.begin(), code.end(), literals), end; found != end;
             ++found)
            Add((*found)[1]);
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
        if (isText) names.Add(*engine::ReadFile(path));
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
