/*
 * Matches arguments with options by name and writes each value straight to its target.
 * ReadOptions() reports the outcome as a string; a request for help travels the same way, as a
 * special value that PrintUsage() tells apart from errors. The print functions turn such strings
 * into exit codes.
 */
#include "options.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

constexpr const char* HelpRequested = "--help";

// Stores one value in whichever target the option has. ReadOptions() sets flags itself, so the
// overload for bool only completes the set that std::visit needs.
struct Take {
    const std::string& value;

    bool operator()(bool*) const { return false; }
    bool operator()(std::string* target) const { return !(*target = value).empty(); }
    bool operator()(const std::function<bool(const std::string&)>& take) const {
        return take(value);
    }
    template <class Number>
    bool operator()(Number* target) const {
        return dev::ReadNumber(value, *target);
    }
};

}  // namespace

std::string dev::ReadOptions(const std::vector<std::string>& arguments,
                             const std::vector<Option>& options, std::vector<std::string>* words) {
    // The index also advances within the loop, when an option takes the next argument as its
    // value.
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        if (name == "--help") return HelpRequested;
        if (words && !name.starts_with("--")) {
            words->push_back(name);
            continue;
        }
        const auto option = std::ranges::find(options, name, &Option::name);
        if (option == options.end()) return "unknown option " + name;
        if (bool* const* flag = std::get_if<bool*>(&option->target))
            **flag = true;
        else if (++i == arguments.size() || !std::visit(Take{arguments[i]}, option->target))
            return name + ": missing or invalid value";
    }
    return "";
}

int dev::PrintUsage(const std::string& error, std::string_view usage) {
    if (error == HelpRequested) {
        fmt::print("{}", usage);
        return 0;
    }
    fmt::print(stderr, "{}\n\n{}", error.empty() ? "missing or invalid arguments" : error, usage);
    return 2;
}

int dev::PrintError(const std::string& error) {
    if (error.empty()) return 0;
    fmt::print(stderr, "{}\n", error);
    return 2;
}

std::string dev::Numbered(const std::string& file, int number) {
    // Without a dot, rfind() returns npos, which is limited to the size because substr() would
    // throw. The number then goes to the end: out becomes out-3.
    const std::size_t dot = std::min(file.rfind('.'), file.size());
    return fmt::format("{}-{}{}", file.substr(0, dot), number, file.substr(dot));
}
