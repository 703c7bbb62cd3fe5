#include <fmt/format.h>

#include <algorithm>
#include <filesystem>

#include "command.h"

namespace {

std::vector<const dev::Command*>& Commands() {
    static std::vector<const dev::Command*> commands;
    return commands;
}

int Usage() {
    fmt::print("Usage: ./dev COMMAND [ARGUMENTS]; ./dev COMMAND --help explains a command\n\n");
    for (const dev::Command* command : Commands())
        fmt::print("  {:<10} {}\n", command->name, command->help);
    return 2;
}

}  // namespace

dev::Command::Command(const char* name, const char* help, Function run)
    : name(name), help(help), run(run) {
    Commands().push_back(this);
}

int main(int count, char** values) {
    auto& commands = Commands();
    std::sort(commands.begin(), commands.end(),
              [](auto* a, auto* b) { return std::string_view(a->name) < b->name; });
    if (count < 2) return Usage();
    if (!std::filesystem::exists("content")) {
        fmt::print(stderr,
                   "There is no folder content/ here. Run ./dev in the project's folder.\n");
        return 2;
    }
    for (const dev::Command* command : commands)
        if (std::string_view(values[1]) == command->name)
            return command->run({values + 2, values + count});
    fmt::print(stderr, "Unknown command \"{}\".\n\n", values[1]);
    return Usage();
}
