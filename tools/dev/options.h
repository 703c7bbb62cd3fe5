// Reads the options of a subcommand into variables.
//
//   double seconds = 1;
//   const std::string error = dev::ReadOptions(arguments, {{"--seconds", &seconds}});
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/text/numbers.h"

namespace dev {

using engine::ReadNumber;

struct Option {
    std::string_view name;
    // The variable for the value. A bool is set to true, and its option takes no value. A function
    // receives the value and returns whether it is valid.
    std::variant<bool*, int*, unsigned short*, double*, std::string*,
                 std::function<bool(const std::string& value)>>
        target;
};

// Reads the options. Adds all other arguments to `words`, or reports them as errors if `words` is
// null. Returns an error message, empty on success. Also returns one for --help: pass it to
// PrintUsage().
std::string ReadOptions(const std::vector<std::string>& arguments,
                        const std::vector<Option>& options,
                        std::vector<std::string>* words = nullptr);

// Prints what is wrong with the arguments, and how to use the command. An empty error stands for
// missing or invalid arguments. Returns the exit code: 2, or 0 if the arguments contain --help.
// Then only the usage is printed, to stdout.
int PrintUsage(const std::string& error, std::string_view usage);

// Prints the error of a command, if there is one. Returns the exit code: 2, or 0 without an error.
int PrintError(const std::string& error);

// Adds a number to a file name: out.png becomes out-3.png.
std::string Numbered(const std::string& file, int number);

}  // namespace dev
