// Saves screenshots of a match that plays by itself.
#include <fmt/format.h>

#include "command.h"
#include "drive/watched_match.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "options.h"
#include "screen_size.h"

namespace {

const char* WatchUsage =
    R"(./dev watch OUT.png [OPTIONS]: saves screenshots of a match between automatic players
  --at SECONDS     time of the first screenshot since the start of the match (3)
  --frames N       number of screenshots: OUT-0.png and so on
  --every SECONDS  time between them (0.1)
  --mode MODE      level (the default), duel, tower, president or training
  --level N        the level, or the rank, floor, challenge or drill of the mode (the first)
  --map NAME       another map than the level's
  --seed N         random seed of the automatic player (1)
  --size 540x1200  screen size
)";

// Advances the game in steps of 1/60 second. Subtracting 0.5 rounds to the nearest number of
// steps, so a tiny error in the product adds no extra one: 0.1 seconds gives a limit of 5.5, thus
// 6 steps, and 3 seconds gives 180.
void Run(double seconds) {
    for (int frame = 0; frame < seconds * 60 - 0.5; ++frame) engine::Step(1 / 60.0);
}

int Watch(const std::vector<std::string>& arguments) {
    std::vector<std::string> files;
    std::string map, size = "540x960";
    double at = 3, every = 0.1;
    int frames = 0, level = 0, seed = 1;
    std::optional mode = MatchMode::Level;
    // An unknown name leaves `mode` empty and returns false. Reading `*mode` below relies on
    // ReadOptions reporting that as an error.
    const auto takeMode = [&](const std::string& name) {
        return (mode = FindMode(name)).has_value();
    };
    // Refuses 0, because `frames` == 0 means below that the option was not given.
    const auto takeFrames = [&](const std::string& number) {
        return dev::ReadNumber(number, frames) && frames > 0;
    };
    std::string error = dev::ReadOptions(arguments,
                                         {{"--mode", takeMode},
                                          {"--map", &map},
                                          {"--at", &at},
                                          {"--every", &every},
                                          {"--frames", takeFrames},
                                          {"--level", &level},
                                          {"--size", &size},
                                          {"--seed", &seed}},
                                         &files);
    if (error.empty() && files.size() != 1) error = "expected one file name for the screenshots";
    engine::Engine engine;
    if (!error.empty() || !dev::SetScreen(size)) return dev::PrintUsage(error, WatchUsage);
    engine::Log::SetTerminalLevel(engine::LogLevel::Warning);
    constexpr int FirstDrill = 1001;
    // 0 means that no level was given. Drills are numbered from 1001, the other modes start at 1.
    if (level == 0) level = mode == MatchMode::Training ? FirstDrill : 1;
    WatchedMatch match;
    match.seed = seed;
    match.mode = *mode;
    if (const std::string error = match.Start(level, map); !error.empty()) {
        fmt::print(stderr, "{}\n", error);
        return 1;
    }
    Run(at);
    // Without --frames, the single screenshot gets exactly the given name, without a number.
    if (frames == 0) return engine::Screen::SaveFrame(files[0]) ? 0 : 1;
    // The game runs on after each screenshot, so with the default times, number i shows the match
    // at 3 + 0.1 * i seconds. The first file that can't be saved ends the command with 1.
    for (int i = 0; i < frames; ++i, Run(every))
        if (!engine::Screen::SaveFrame(dev::Numbered(files[0], i))) return 1;
    return 0;
}
DEV_COMMAND("watch", "OUT.png [OPTIONS]: saves screenshots of a match between automatic players",
            Watch);

}  // namespace
