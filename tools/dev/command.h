// A subcommand of ./dev. Each one is a file in this folder, which registers it with one line:
//
//   static int Hash(const std::vector<std::string>& arguments) { ... }
//   DEV_COMMAND("hash", "TEXT...: prints the key of each text", Hash);
#pragma once

#include <string>
#include <vector>

namespace dev {

struct Command {
    using Function = int (*)(const std::vector<std::string>& arguments);

    Command(const char* name, const char* help, Function run);

    const char* name;
    const char* help;
    Function run;
};

// Returns the folder with the saved files of the player on this machine. Commands run with another,
// temporary one, so that the games they play neither depend on the player's settings nor change
// them, or store results that ./play would send.
const std::string& PlayerFolder();

}  // namespace dev

#define DEV_COMMAND(name, help, function)            \
    static const dev::Command registered##function { \
        name, help, function                         \
    }
