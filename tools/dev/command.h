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

}  // namespace dev

#define DEV_COMMAND(name, help, function)         \
    static const dev::Command registeredCommand { \
        name, help, function                      \
    }
