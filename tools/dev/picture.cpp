#include <fmt/format.h>

#include "command.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/scene/template.h"
#include "engine/scene/template_reference.h"
#include "engine/tasks/step.h"
#include "options.h"

namespace {

// Every picture comes as a box with its name.
class NoAssets : public engine::AssetSource {
    engine::AssetRef<engine::Asset> Find(std::string_view, const std::type_info&) override {
        return nullptr;
    }
};

bool ShowTemplate(const std::string& file) {
    NoAssets assets;
    const auto text = engine::ReadFile(file);
    if (!text) {
        fmt::print(stderr, "{}\n", text.error);
        return false;
    }
    const auto view = engine::ViewTemplate::Read(*text, file, assets);
    if (!view) {
        fmt::print(stderr, "{}\n", view.error);
        return false;
    }
    (*view)->Instantiate();
    return true;
}

// Lets a scene run for a moment and keeps what it looks like then.
int Picture(const std::vector<std::string>& arguments) {
    double seconds = 1;
    if (arguments.size() < 2 || (arguments.size() > 2 && !dev::ReadNumber(arguments[2], seconds))) {
        fmt::print(stderr, "./dev picture widgets|TEMPLATE OUT.png [SECONDS]\n");
        return 2;
    }
    engine::Engine engine;
    if (!ShowTemplate(arguments[0] == "widgets" ? "content/Samples/widgets.prefab" : arguments[0]))
        return 1;
    for (int frame = 0; frame < seconds * 60; ++frame) engine::Step(1 / 60.0);
    return engine::Screen::SaveFrame(arguments[1]) ? 0 : 1;
}
DEV_COMMAND("picture", "widgets|TEMPLATE OUT.png [SECONDS]: what a scene looks like after so long",
            Picture);

}  // namespace
