/*
 * Loads the tuning files of a folder only to see whether they have errors, prints these and
 * returns 1 if there are any.
 */
#include <fmt/format.h>

#include "command.h"
#include "match/tuning/match_tuning.h"
#include "options.h"

static int Tuning(const std::vector<std::string>& arguments) {
    std::vector<std::string> folders;
    const std::string error = dev::ReadOptions(arguments, {}, &folders);
    if (!error.empty() || folders.size() > 1)
        return dev::PrintUsage(error,
                               "./dev tuning [FOLDER]: checks the tuning files of matches\n");
    const std::string folder = folders.empty() ? "content" : folders[0];
    // Only the errors are needed, so the tuning is loaded into a temporary object that is gone
    // after this line.
    const std::vector<std::string> errors = MatchTuning().Load(folder);
    for (const std::string& error : errors) fmt::print("{}\n", error);
    if (errors.empty()) fmt::print("{} files, no errors\n", MatchTuning::Documents().size());
    return errors.empty() ? 0 : 1;
}
DEV_COMMAND("tuning", "[FOLDER]: checks the tuning files of matches", Tuning);
