#include <fmt/format.h>

#include "client/first_scene.h"
#include "command.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/step.h"

// Lets the scene run for a moment and keeps what it looks like then.
static int Picture(const std::vector<std::string>& arguments) {
    if (arguments.size() < 2 || arguments[0] != "court") {
        fmt::print(stderr, "./dev picture court OUT.png [SECONDS]\n");
        return 2;
    }
    engine::Engine engine;
    client::ShowFirstScene();
    const double seconds = arguments.size() > 2 ? std::stod(arguments[2]) : 1.0;
    for (int frame = 0; frame < seconds * 60; ++frame) engine::Step(1 / 60.0);
    return engine::Screen::SaveFrame(arguments[1]) ? 0 : 1;
}
DEV_COMMAND("picture", "court OUT.png [SECONDS]: what the first scene looks like after so long",
            Picture);
