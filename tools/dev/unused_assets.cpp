#include "unused_assets.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <set>
#include <utility>

#include "config/tables/audio_conf.h"
#include "engine/files/files.h"

namespace fs = std::filesystem;

namespace dev {
namespace {

// Returns whether the file is an image, a sound or an animation. Such a file is unused if no other
// file mentions its name. All other files are text, in which the names are searched.
bool MustBeMentioned(const std::string& path) {
    constexpr std::string_view Endings[] = {".svg", ".png", ".wav", ".ogg", ".anim"};
    return std::ranges::any_of(Endings, [&](auto ending) { return path.ends_with(ending); });
}

bool IsNameCharacter(char character) {
    return std::isalnum(static_cast<unsigned char>(character)) || character == '_' ||
           character == '-';
}

// Returns the file name in lower case, without its extension.
std::string StemOf(std::string_view path) {
    const std::string key = pack::KeyOf(path);
    const std::size_t start = key.rfind('/') + 1;
    return key.substr(start, key.find('.', start) - start);
}

// Returns whether the text matches the pattern. {} stands for any characters except underscores:
// "item{}" matches "item7", but not "item7_big".
bool Matches(std::string_view text, std::string_view pattern) {
    const std::size_t placeholder = pattern.find("{}");
    if (placeholder == pattern.npos) return text == pattern;
    if (!text.starts_with(pattern.substr(0, placeholder))) return false;
    for (std::size_t position = placeholder; position <= text.size(); ++position) {
        if (Matches(text.substr(position), pattern.substr(placeholder + 2))) return true;
        if (position < text.size() && text[position] == '_') return false;
    }
    return false;
}

// Returns the length of a placeholder at the start of the text, such as {} or {:02}. 0: there is
// none.
std::size_t PlaceholderLength(std::string_view text) {
    const bool isFormat = text.starts_with("{}") || text.starts_with("{:");
    return isFormat ? std::min(text.find('}'), text.size() - 1) + 1 : 0;
}

class MentionedNames {
  public:
    // Adds the words of a text. Words with a placeholder, such as "item{}.png", are patterns.
    void Add(std::string_view text) {
        std::string name;
        for (std::size_t position = 0; position < text.size();) {
            if (IsNameCharacter(text[position])) {
                name += text[position++];
            } else if (const std::size_t placeholder = PlaceholderLength(text.substr(position))) {
                name += "{}";
                position += placeholder;
            } else {
                Keep(std::exchange(name, ""));
                ++position;
            }
        }
        Keep(name);
    }
    // Adds the string literals of source code.
    void AddLiterals(std::string_view code) {
        for (std::size_t position = code.find('"'); position != code.npos;
             position = code.find('"', position + 1)) {
            const std::size_t end = std::min(code.find_first_of("\"\n", position + 1), code.size());
            const std::string_view literal = code.substr(position + 1, end - position - 1);
            Add(literal);
            words_.insert(pack::KeyOf(literal));  // the keys of sounds can contain spaces
            position = end;
        }
    }
    bool Has(const std::string& stem) const {
        return words_.contains(stem) || std::ranges::any_of(patterns_, [&](const auto& pattern) {
                   return Matches(stem, pattern);
               });
    }

  private:
    // Ignores patterns with up to three characters, because they match almost any name.
    void Keep(const std::string& name) {
        if (name.find("{}") == name.npos)
            words_.insert(pack::KeyOf(name));
        else if (std::ranges::count_if(name, IsNameCharacter) > 3)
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
    // The audio table names all sounds, also those that nothing plays.
    const auto isAudioTable = [](const std::string& path) {
        return path.ends_with(AudioConfManager::CsvFile);
    };
    std::set<std::string> referenced;  // assets that templates and tables use
    for (const auto& [key, file] : content.files)
        for (const pack::Reference& name : file.references)
            if (!isAudioTable(key)) referenced.insert(pack::KeyOf(name.path));
    MentionedNames mentioned, animated;  // animations also mention themselves
    std::string sounds;
    ForEachFile(folder, [&](const std::string& path) {
        if (isAudioTable(path))
            sounds = *engine::ReadFile(path);
        else if (path.ends_with(".anim"))
            animated.Add(*engine::ReadFile(path));
        else if (!MustBeMentioned(path))
            mentioned.Add(*engine::ReadFile(path));
    });
    ForEachFile("src",
                [&](const std::string& path) { mentioned.AddLiterals(*engine::ReadFile(path)); });
    if (AudioConfManager::Load(sounds).empty())
        AudioConfManager::ForEach([&](const Configs::AudioConf* sound) {
            const std::string name = pack::KeyOf(sound->ButtonName);
            // The code adds the numbers of some sounds.
            const std::string group = name.substr(0, name.find_last_not_of("_0123456789") + 1);
            if (mentioned.Has(name) || mentioned.Has(group) || animated.Has(name))
                referenced.insert(pack::KeyOf("AssetRaw/Audio/SFX/" + sound->AudioName));
        });
    std::vector<std::string> unused;
    for (const auto& [key, file] : content.files)
        if (MustBeMentioned(file.path) && !referenced.contains(key) && !mentioned.Has(StemOf(key)))
            unused.push_back(file.path);
    return unused;
}

}  // namespace dev
