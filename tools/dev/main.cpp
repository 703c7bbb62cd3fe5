/*
 * Runs the command that the first argument names and passes the other arguments on. Commands add
 * themselves to a list while static objects are initialised, so main() finds it filled. Run()
 * sends the game's files to a folder of this process and deletes it at the end. The exit status is
 * 2 for wrong use and 1 after an exception, otherwise that of the command.
 */
#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <filesystem>

#include "command.h"
#include "engine/engine.h"
#include "engine/files/files.h"

namespace {

// Commands in other source files may be constructed before any global of this file, so the list is
// created on first use. It holds bare pointers: a Command has to live until the program ends.
std::vector<const dev::Command*>& Commands() {
    static std::vector<const dev::Command*> commands;
    return commands;
}

void PrintUsage(std::FILE* file) {
    fmt::print(file,
               "Usage: ./dev COMMAND [ARGUMENTS]; ./dev COMMAND --help explains a command\n\n");
    for (const dev::Command* command : Commands())
        fmt::print(file, "  {:<10} {}\n", command->name, command->help);
}

// Runs a command with a temporary folder for the player's files. An exception ends the command, for
// example if it can't read a file.
int Run(const dev::Command& command, const std::vector<std::string>& arguments) {
    dev::PlayerFolder();  // remembers the folder of the real player
    std::error_code ignored;
    const std::filesystem::path folder = std::filesystem::absolute(
        std::filesystem::temp_directory_path(ignored) / fmt::format("plumora_dev_{}", getpid()));
    // An earlier process with the same number may have left its folder behind.
    std::filesystem::remove_all(folder, ignored);
    // Must come after the call of PlayerFolder(), which keeps its first result: a first call from
    // here on would find the temporary folder.
    setenv("XDG_DATA_HOME", folder.c_str(), true);
    int status = 1;
    try {
        status = command.run(arguments);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
    }
    std::filesystem::remove_all(folder, ignored);
    return status;
}

}  // namespace

const std::string& dev::PlayerFolder() {
    // The engine exists only while the path is read, and the function runs once.
    static const std::string folder = [] {
        const engine::Engine engine;
        return engine::GetFolders().player;
    }();
    return folder;
}

dev::Command::Command(const char* name, const char* help, Function run)
    : name(name), help(help), run(run) {
    Commands().push_back(this);
}

int main(int count, char** values) {
    auto& commands = Commands();
    // The order of registration depends on the linking, so the usage is sorted by name. The
    // string_view makes this compare the text, not the pointers.
    std::sort(commands.begin(), commands.end(),
              [](auto* a, auto* b) { return std::string_view(a->name) < b->name; });
    const std::string_view name = count < 2 ? "" : values[1];
    if (name == "--help" || name == "-h" || name == "help") {
        PrintUsage(stdout);
        return 0;
    }
    if (name.empty()) {
        PrintUsage(stderr);
        return 2;
    }
    if (!std::filesystem::exists("content")) {
        fmt::print(stderr,
                   "There is no folder content/ here. Run ./dev in the project's folder.\n");
        return 2;
    }
    // For "./dev habits --level 9" the command receives "--level" and "9". The name is not empty
    // here, so there are at least two values and the range is valid.
    for (const dev::Command* command : commands)
        if (name == command->name) return Run(*command, {values + 2, values + count});
    fmt::print(stderr, "Unknown command \"{}\".\n\n", name);
    PrintUsage(stderr);
    return 2;
}
