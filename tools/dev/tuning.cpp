#include <fmt/format.h>

#include "command.h"
#include "match/tuning/match_tuning.h"

static int Tuning(const std::vector<std::string>& arguments) {
    const std::string folder = arguments.empty() ? "content" : arguments[0];
    const std::vector<std::string> errors = MatchTuning().Load(folder);
    for (const std::string& error : errors) fmt::print("{}\n", error);
    if (errors.empty()) fmt::print("{} files, no errors\n", MatchTuning::Documents().size());
    return errors.empty() ? 0 : 1;
}
DEV_COMMAND("tuning", "[FOLDER]: checks the tuning files of matches", Tuning);
