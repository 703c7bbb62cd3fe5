#include <fmt/format.h>

#include "assets/common_util.h"
#include "assets/fixed_string.h"
#include "command.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "pack/package.h"

namespace {

const std::string ContentFolder = "content";

std::string Size(const std::string& bytes) {
    return CommonUtil::FormatBytesToString(static_cast<std::int64_t>(bytes.size()));
}

std::string Lower(std::string_view path) {
    return std::string(FixedStringUtil::ToLower(FixedString512(path)).View());
}

void PrintMistakes(const std::vector<std::string>& mistakes) {
    for (const std::string& mistake : mistakes)
        fmt::print(stderr, "{}/{}\n", ContentFolder, mistake);
}

int Pack(const std::string& package) {
    const pack::Outcome outcome = pack::BuildPackage(ContentFolder, package);
    PrintMistakes(outcome.mistakes);
    if (!outcome.mistakes.empty()) return 1;
    fmt::print("{}: {} files, {} of them written\n", package, outcome.files, outcome.written);
    return 0;
}

int List(const pack::Content& content, const std::string& word) {
    for (const auto& [key, bundle] : content.bundles) {
        if (key.find(word) == key.npos) continue;
        fmt::print("{:<60} {:>10}  {} assets\n", key, Size(bundle.bytes), bundle.files.size());
        for (const auto& [needed, place] : bundle.needs) fmt::print("    needs {}\n", needed);
    }
    for (const auto& [key, file] : content.files)
        if (file.bundle.empty() && key.find(word) != key.npos)
            fmt::print("{:<60} {:>10}\n", key, Size(file.bytes));
    // Named ones that are not there yet: a box stands in their place.
    for (const auto& [key, file] : content.files)
        for (const pack::Reference& name : file.names)
            if (!content.files.contains(Lower(name.path)) && key.find(word) != key.npos)
                fmt::print("{}/{}:{}: {} is still missing\n", ContentFolder, file.path, name.line,
                           name.path);
    return 0;
}

void ShowUsers(const pack::Content& content, const std::string& key) {
    for (const auto& [other, user] : content.files)
        for (const pack::Reference& name : user.names)
            if (Lower(name.path) == key)
                fmt::print("  named by {}/{}:{}\n", ContentFolder, user.path, name.line);
}

// An asset by its path or address, or a bundle by its key.
int Show(const pack::Content& content, std::string path) {
    path = Lower(path);
    if (path.starts_with("asset://")) path.erase(0, 8);
    if (const auto bundle = content.bundles.find(path); bundle != content.bundles.end()) {
        fmt::print("{}, {}{}\n", path, Size(bundle->second.bytes),
                   bundle->second.hasHeader ? ", behind a header" : "");
        for (const pack::ContentFile* file : bundle->second.files)
            fmt::print("  holds {}/{}\n", ContentFolder, file->path);
        for (const auto& [needed, place] : bundle->second.needs)
            fmt::print("  needs {}, see {}/{}\n", needed, ContentFolder, place);
        for (const auto& [key, other] : content.bundles)
            if (other.needs.contains(path)) fmt::print("  needed by {}\n", key);
        return 0;
    }
    const auto file = content.files.find(path);
    if (file == content.files.end()) {
        fmt::print(stderr, "there is no {}\n", path);
        return 1;
    }
    fmt::print("asset://{}, {}\n  from {}/{}\n", path, Size(file->second.bytes), ContentFolder,
               file->second.path);
    if (!file->second.bundle.empty()) fmt::print("  in {}\n", file->second.bundle);
    for (const pack::Reference& name : file->second.names)
        fmt::print("  names {} in line {}\n", name.path, name.line);
    ShowUsers(content, path);
    return 0;
}

int Assets(const std::vector<std::string>& arguments) {
    const engine::Engine engine;
    const std::string what = arguments.empty() ? "" : arguments[0];
    const std::string which = arguments.size() > 1 ? arguments[1] : "";
    if (what == "pack") return Pack(which.empty() ? engine::GetFolders().package : which);
    if (what == "list" || (what == "show" && !which.empty())) {
        const pack::Content content = pack::ReadContent(ContentFolder, {});
        PrintMistakes(content.mistakes);
        return what == "list" ? List(content, which) : Show(content, which);
    }
    fmt::print(
        stderr,
        "./dev assets list [WORD]     what is in the package, and which bundles need others\n"
        "./dev assets show PATH       where an asset or a bundle comes from, who names it\n"
        "./dev assets pack [FOLDER]   builds the package, as every build does\n");
    return 2;
}
DEV_COMMAND("assets", "list [WORD] | show PATH | pack [FOLDER]: what the game loads", Assets);

}  // namespace
