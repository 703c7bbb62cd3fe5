#include "unused_assets.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <set>
#include <utility>

#include "engine/files/files.h"

namespace fs = std::filesystem;

namespace dev {
namespace {

// Returns whether this kind of file must be mentioned elsewhere. All other files are text that can
// mention it.
bool IsNamed(const std::string& path) {
    constexpr std::string_view Endings[] = {".svg", ".png", ".wav", ".ogg", ".anim"};
    return std::ranges::any_of(Endings, [&](auto ending) { return path.ends_with(ending); });
}

bool IsLetter(char letter) {
    return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_' || letter == '-';
}

// Returns the file name in lower case, without its extension.
std::string StemOf(std::string_view path) {
    const std::string key = pack::KeyOf(path);
    const std::size_t start = key.rfind('/') + 1;
    return key.substr(start, key.find('.', start) - start);
}

// Returns whether the text matches the pattern, in which {} stands for any characters but
// underscores: "item{}" is no name of "item7_big".
bool Fits(std::string_view text, std::string_view pattern) {
    const std::size_t gap = pattern.find("{}");
    if (gap == pattern.npos) return text == pattern;
    if (!text.starts_with(pattern.substr(0, gap))) return false;
    for (std::size_t at = gap; at <= text.size(); ++at) {
        if (Fits(text.substr(at), pattern.substr(gap + 2))) return true;
        if (at < text.size() && text[at] == '_') return false;
    }
    return false;
}

// Returns the length of a placeholder at the start of the text, such as {} or {:02}. 0: there is
// none.
std::size_t GapAt(std::string_view text) {
    const bool isFormat = text.starts_with("{}") || text.starts_with("{:");
    return isFormat ? std::min(text.find('}'), text.size() - 1) + 1 : 0;
}

class Names {
  public:
    // Adds the words of a text. ArgumentReader with a placeholder, such as "item{}.png", are
    // patterns.
    void Add(std::string_view text) {
        std::string name;
        for (std::size_t at = 0; at < text.size();) {
            if (IsLetter(text[at])) {
                name += text[at++];
            } else if (const std::size_t gap = GapAt(text.substr(at))) {
                name += "{}";
                at += gap;
            } else {
                Keep(std::exchange(name, ""));
                ++at;
            }
        }
        Keep(name);
    }
    // Adds the string literals of source code.
    void AddLiterals(std::string_view code) {
        for (std::size_t at = code.find('"'); at != code.npos; at = code.find('"', at + 1)) {
            const std::size_t end = std::min(code.find_first_of("\"\n", at + 1), code.size());
            Add(code.substr(at + 1, end - at - 1));
            at = end;
        }
    }
    bool Has(const std::string& stem) const {
        return words_.contains(stem) || std::ranges::any_of(patterns_, [&](const auto& pattern) {
                   return Fits(stem, pattern);
               });
    }

  private:
    void Keep(const std::string& name) {
        if (name.find("{}") == name.npos)
            words_.insert(pack::KeyOf(name));
        else if (std::ranges::count_if(name, IsLetter) > 3)  // others match too much
            patterns_.insert(pack::KeyOf(name));
    }

    std::set<std::string> words_, patterns_;
};

template <class Use>
void ForEachFile(const std::string& folder, Use use) {
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) use(entry.path().string());
}

}  // namespace

std::vector<std::string> FindUnused(const pack::Content& content, const std::string& folder) {
    std::set<std::string> used;  // by templates and tables
    for (const auto& [key, file] : content.files)
        for (const pack::Reference& name : file.names) used.insert(pack::KeyOf(name.path));
    Names names;
    ForEachFile(folder, [&](const std::string& path) {
        if (!IsNamed(path)) names.Add(*engine::ReadFile(path));
    });
    ForEachFile("src",
                [&](const std::string& path) { names.AddLiterals(*engine::ReadFile(path)); });
    std::vector<std::string> unused;
    for (const auto& [key, file] : content.files)
        if (IsNamed(file.path) && !used.contains(key) && !names.Has(StemOf(key)))
            unused.push_back(file.path);
    return unused;
}

}  // namespace dev
