/*
 * Implements the command that lists, explains and packs the files of the content folder. Packing
 * first checks the tables, the tuning and the list of characters, and builds the package only if
 * they have no errors. The other two subcommands read the content into memory once, print its
 * errors, and then search its bundles, files and references without writing anything. Paths are
 * compared as keys made by pack::KeyOf, so what the user types has to be converted in the same
 * way.
 */
#include <fmt/format.h>

#include <set>

#include "assets/common_util.h"
#include "command.h"
#include "config/table_check.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "match/tuning/match_tuning.h"
#include "match_view/characters/person_look.h"
#include "options.h"
#include "pack/package.h"
#include "unused_assets.h"

namespace {

// This path is relative, so the command has to run in the folder that contains it.
const std::string ContentPath = "content";

std::string Size(const std::string& bytes) {
    return CommonUtil::FormatBytesToString(static_cast<std::int64_t>(bytes.size()));
}

void PrintErrors(const std::vector<std::string>& errors) {
    for (const std::string& error : errors) fmt::print(stderr, "{}/{}\n", ContentPath, error);
}

// Checks the tables, the tuning of matches and the list of characters. Returns the errors.
std::vector<std::string> CheckTablesAndTuning() {
    std::vector<std::string> errors = MatchTuning().Load(ContentPath);
    // These errors begin with a path inside the table folder. The prefix makes them relative to
    // the content folder, as PrintErrors expects, which then prints "content/AssetRaw/DataTable/"
    // and the error.
    for (const std::string& error : Configs::CheckTables(ContentPath))
        errors.push_back("AssetRaw/DataTable/" + error);
    const auto people = engine::ReadFile(fmt::format("{}/{}", ContentPath, PeopleFile));
    if (std::string error = CheckPeopleFile(people.value); !error.empty())
        errors.push_back(std::move(error));
    return errors;
}

// Returns the number of different files in a list of messages, each of which ends with a path.
std::size_t CountFiles(const std::vector<std::string>& missing) {
    std::set<std::string> files;
    // The piece from the last space on identifies the file, so three messages that end with the
    // same path count as one file. Each message must contain a space, because substr throws if
    // rfind finds none.
    for (const std::string& text : missing) files.insert(text.substr(text.rfind(' ')));
    return files.size();
}

int Pack(const std::string& package) {
    const std::vector<std::string> badData = CheckTablesAndTuning();
    PrintErrors(badData);
    // Stops before BuildPackage, so bad data never gets into a package.
    if (!badData.empty()) return 1;
    const pack::Outcome outcome = pack::BuildPackage(ContentPath, package);
    PrintErrors(outcome.errors);
    if (!outcome.errors.empty()) return 1;
    fmt::print("{}: {} files, {} of them written\n", package, outcome.files, outcome.written);
    // Missing images or sounds are only reported: the command still succeeds, unlike after an
    // error.
    if (!outcome.missing.empty())
        fmt::print("Missing images or sounds: {}. ./dev assets list shows them\n",
                   CountFiles(outcome.missing));
    return 0;
}

// Prints all bundles and assets whose path contains this word.
int List(const pack::Content& content, const std::string& word) {
    // The word must already be a key, as only the path is converted here. An empty word is found
    // in every path, so a list without a word shows everything.
    const auto matches = [&](const std::string& path) {
        return pack::KeyOf(path).find(word) != path.npos;
    };
    for (const auto& [key, bundle] : content.bundles) {
        std::string assets;
        for (const pack::ContentFile* file : bundle.files)
            if (matches(file->key))
                assets += fmt::format("    {:<56} {:>10}\n", file->Name(), Size(file->bytes));
        // A bundle is shown if its own key matches or if one of its files does. If only the key
        // matches, no files appear below it. The size is that of the whole bundle in both cases.
        if (assets.empty() && !matches(key)) continue;
        fmt::print("{:<60} {:>10}\n{}", key, Size(bundle.bytes), assets);
        for (const auto& [dependency, location] : bundle.dependencies)
            fmt::print("    needs {}\n", dependency);
    }
    // Files in bundles were handled by the loop above, so only those outside of any bundle are
    // left.
    for (const auto& [key, file] : content.files)
        if (file.bundle.empty() && matches(key))
            fmt::print("{:<60} {:>10}\n", key, Size(file.bytes));
    for (const std::string& missing : content.missing)
        if (matches(missing)) fmt::print("{}/{}\n", ContentPath, missing);
    const std::vector<std::string> unused = dev::FindUnused(content, ContentPath);
    for (const std::string& path : unused)
        if (matches(path)) fmt::print("{}/{}: is not used\n", ContentPath, path);
    // The totals cover the whole content, even if a word limits the lines above. A file that is
    // missing in several places has a line for each message but counts once, and each error of the
    // content counts as one more.
    fmt::print("{} files are missing, {} are not used\n",
               CountFiles(content.missing) + content.errors.size(), unused.size());
    return 0;
}

// References are stored with the file that contains them, so finding the users of a file means
// searching all files. A user that refers to it twice is printed twice, with different places. The
// key must come from pack::KeyOf.
void ShowUsers(const pack::Content& content, const std::string& key) {
    for (const auto& [other, user] : content.files)
        for (const pack::Reference& reference : user.references)
            if (pack::KeyOf(reference.path) == key)
                fmt::print("  used by {}/{}:{}\n", ContentPath, user.path, reference.line);
}

// Prints where an asset or a bundle comes from, and what uses it. `argument` is the path or the
// address of the asset, or the key of the bundle.
int Show(const pack::Content& content, const std::string& argument) {
    std::string path = pack::KeyOf(argument);
    // Removes the start of an address or of a path as List prints it, so that both can be pasted:
    // "content/a/b.png" becomes "a/b.png", the form in which the maps store their keys.
    for (const std::string& start : {std::string("asset://"), ContentPath + "/"})
        if (path.starts_with(start)) path.erase(0, start.size());
    // Bundles are searched first, so a key that names both a bundle and a file shows the bundle.
    if (const auto bundle = content.bundles.find(path); bundle != content.bundles.end()) {
        fmt::print("{}, {}{}\n", path, Size(bundle->second.bytes),
                   bundle->second.hasHeader ? ", with a header" : "");
        for (const pack::ContentFile* file : bundle->second.files)
            fmt::print("  contains {}/{}\n", ContentPath, file->path);
        for (const auto& [dependency, location] : bundle->second.dependencies)
            fmt::print("  needs {}, see {}/{}\n", dependency, ContentPath, location);
        // Each bundle knows only what it needs itself, so the opposite direction takes a search
        // through all of them.
        for (const auto& [key, other] : content.bundles)
            if (other.dependencies.contains(path)) fmt::print("  needed by {}\n", key);
        return 0;
    }
    const auto file = content.files.find(path);
    if (file == content.files.end()) {
        fmt::print(stderr, "{}: not found; ./dev assets list WORD searches for a part of a path\n",
                   argument);
        return 1;
    }
    fmt::print("asset://{}, {}\n  from {}/{}\n", path, Size(file->second.bytes), ContentPath,
               file->second.path);
    if (!file->second.bundle.empty()) fmt::print("  in {}\n", file->second.bundle);
    for (const pack::Reference& reference : file->second.references)
        fmt::print("  uses {} in line {}\n", reference.path, reference.line);
    ShowUsers(content, path);
    return 0;
}

constexpr const char* AssetsUsage =
    R"(./dev assets list [WORD]     lists the files of the package, missing files and unused ones
./dev assets show PATH       shows the source of an asset or a bundle, and what uses it
./dev assets pack [FOLDER]   builds the package, as every build does
)";

int Assets(const std::vector<std::string>& arguments) {
    std::vector<std::string> words;
    if (const std::string error = dev::ReadOptions(arguments, {}, &words); !error.empty())
        return dev::PrintUsage(error, AssetsUsage);
    const engine::Engine engine;
    const std::string command = words.empty() ? "" : words[0];
    const std::string argument = words.size() > 1 ? words[1] : "";
    // Packing is handled before the content is read below, since BuildPackage gets the folder
    // itself. Without an argument, the package goes to the engine's own package folder.
    if (command == "pack") return Pack(argument.empty() ? engine::GetFolders().package : argument);
    if (command == "list" || (command == "show" && !argument.empty())) {
        const pack::Content content =
            pack::ReadContent(ContentPath, {}, engine::GetFolders().package);
        PrintErrors(content.errors);
        // Errors in the content don't end the command, so that it can still help to find their
        // cause. Only the word for the list is converted here, because Show converts its argument
        // itself and needs the original for its message.
        return command == "list" ? List(content, pack::KeyOf(argument)) : Show(content, argument);
    }
    // Reached if the subcommand is missing or unknown, or if "show" has no path.
    return dev::PrintUsage("", AssetsUsage);
}
DEV_COMMAND("assets",
            "list [WORD] | show PATH | pack [FOLDER]: inspects and packs the files of content/",
            Assets);

}  // namespace
