#include <fmt/format.h>

#include <string_view>

#include "client/first_scene.h"
#include "client/services.h"
#include "client/story_match.h"
#include "config/config_mgr.h"
#include "engine/draw/window.h"
#include "engine/engine.h"

int main(int count, char** values) {
    if (count > 1) {
        const bool asked = std::string_view(values[1]) == "--help";
        fmt::print(asked ? stdout : stderr,
                   "./play          opens the game in a window; closing it ends the game\n"
                   "./play --help   says this\n");
        return asked ? 0 : 2;
    }
    engine::Engine engine;
    client::StartGame();
    client::BuildFirstScene();
    StoryMatch match;
    match.Play(1);
    std::string trouble = engine::RunInWindow({"Plumora"});
    if (trouble.empty()) trouble = ConfigMgr::GetInstance().error;
    if (trouble.empty()) return 0;
    fmt::print(stderr, "Plumora cannot start: {}.\n", trouble);
    return 1;
}
