// The whole game as a player goes through it, without a window and faster than he can.
#include <fmt/format.h>

#include "command.h"
#include "engine/engine.h"
#include "options.h"
#include "screen_size.h"
#include "wander.h"

namespace {

const char* Usage =
    "./dev tour OUT.png --wander HOURS [OPTIONS]: taps about at random for so long, in the game's\n"
    "own time; the link is dropped, requests are refused and delayed now and then. Ends with an\n"
    "error and a picture where nothing goes on any more.\n"
    "  --seed N          another way (1)\n"
    "  --level N         new players begin there, with something in their purse (1)\n"
    "  --size 540x1200   of the screen\n";

int Tour(const std::vector<std::string>& arguments) {
    dev::WanderOptions options{.hours = 0};
    std::string size = "540x960";
    std::vector<std::string> words;
    const std::string mistake = dev::ReadOptions(arguments,
                                                 {{"--wander", &options.hours},
                                                  {"--seed", &options.seed},
                                                  {"--level", &options.level},
                                                  {"--size", &size}},
                                                 &words);
    engine::Engine engine;
    if (!mistake.empty() || words.size() != 1 || options.hours <= 0 || !dev::SetScreen(size)) {
        fmt::print(stderr, "{}\n\n{}", mistake, Usage);
        return 2;
    }
    options.picture = words[0];
    return dev::Wander(options);
}
DEV_COMMAND("tour",
            "OUT.png --wander HOURS: taps about in the whole game and finds where it sticks", Tour);

}  // namespace
