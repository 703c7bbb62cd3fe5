/*
 * Loads the tuning of a folder, computes the speed tables from its base configuration and writes
 * them back into the same folder in binary form. Errors of loading and of writing go into one
 * list, which is printed to stderr at the end and decides the exit code.
 */
#include <fmt/format.h>

#include "command.h"
#include "engine/files/files.h"
#include "match/flight/speed_tables.h"
#include "match/tuning/match_tuning.h"
#include "options.h"

// Calculates the speed tables of clears and drops. Run this command again after you have changed
// their angles, heights or drag.
static int Speeds(const std::vector<std::string>& arguments) {
    std::vector<std::string> folders;
    const std::string error = dev::ReadOptions(arguments, {}, &folders);
    if (!error.empty() || folders.size() > 1)
        return dev::PrintUsage(
            error, "./dev speeds [FOLDER]: computes the speed tables of clears and drops again\n");
    const std::string folder = folders.empty() ? "content" : folders[0];
    MatchTuning tuning;
    std::vector<std::string> errors = tuning.Load(folder);
    // Tables are only built from tuning that loaded without errors, so a broken tuning file leaves
    // the existing tables as they are.
    if (errors.empty()) {
        const std::vector<std::byte> file = BuildSpeedTables(tuning.baseConfig).ToBinary();
        const std::string path = fmt::format("{}/{}", folder, MatchTuning::SpeedTables);
        // The view borrows the bytes of the vector, which must therefore live until they are
        // written.
        const std::string_view content(reinterpret_cast<const char*>(file.data()), file.size());
        if (std::string error = engine::WriteFile(path, content); !error.empty())
            errors.push_back(std::move(error));
        else
            fmt::print("{}: {} bytes\n", path, file.size());
    }
    for (const std::string& error : errors) fmt::print(stderr, "{}\n", error);
    return errors.empty() ? 0 : 1;
}
DEV_COMMAND("speeds", "[FOLDER]: computes the speed tables of clears and drops again", Speeds);
