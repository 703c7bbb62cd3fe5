/*
 * Shows a single template on an otherwise fresh game and saves what the screen looks like after a
 * moment. The order is fixed: the engine exists before the screen gets its size, the game starts
 * before the template is read, and the frames run before the picture is saved. Wrong arguments
 * print the usage, and a template or picture that fails gives the exit code 1.
 */
#include <fmt/format.h>

#include "assets/content_folder.h"
#include "client/services.h"
#include "command.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "options.h"
#include "screen_size.h"

namespace {

bool ShowTemplate(const std::string& file) {
    ContentFolder content;
    const auto view = content.Read(file);
    if (!view) {
        fmt::print(stderr, "{}\n", view.error);
        return false;
    }
    (*view)->Instantiate();
    return true;
}

constexpr const char* PictureUsage =
    R"(./dev picture widgets|TEMPLATE OUT.png [OPTIONS]: saves a screenshot of a template, or of the
common widgets
  --size 540x960   screen size
  --seconds N      time before the screenshot (1)
)";

// Runs a scene for a moment and saves a screenshot.
int Picture(const std::vector<std::string>& arguments) {
    double seconds = 1;
    std::string size;
    std::vector<std::string> words;
    const std::string error =
        dev::ReadOptions(arguments, {{"--size", &size}, {"--seconds", &seconds}}, &words);
    const bool isWidgets = !words.empty() && words[0] == "widgets";
    if (size.empty()) size = isWidgets ? "1080x1022" : "540x960";
    engine::Engine engine;
    if (!error.empty() || words.size() != 2 || !dev::SetScreen(size))
        return dev::PrintUsage(error, PictureUsage);
    engine::Log::SetTerminalLevel(engine::LogLevel::Warning);
    client::StartGame();
    if (!ShowTemplate(isWidgets ? "content/Samples/widgets.prefab" : words[0])) return 1;
    // A part of a frame counts as a whole one: 0.51 seconds are 30.6 frames, so 31 run.
    for (int frame = 0; frame < seconds * 60; ++frame) engine::Step(1 / 60.0);
    return engine::Screen::SaveFrame(words[1]) ? 0 : 1;
}
DEV_COMMAND("picture", "widgets|TEMPLATE OUT.png: saves a screenshot of a template", Picture);

}  // namespace
