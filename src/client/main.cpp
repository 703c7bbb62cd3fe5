#include <fmt/format.h>

#include <string_view>

#include "assets/assets_manager.h"
#include "assets/debug/debug_asset_db_manager.h"
#include "client/first_scene.h"
#include "client/services.h"
#include "client/story_match.h"
#include "config/config_mgr.h"
#include "engine/draw/window.h"
#include "engine/engine.h"

int main(int count, char** values) {
    const std::string_view option = count > 1 ? values[1] : "";
    const bool showsAssets = option == "--assets";
    if (count > 1 && !showsAssets) {
        const bool asked = option == "--help";
        fmt::print(asked ? stdout : stderr,
                   "./play            opens the game in a window; closing it ends the game\n"
                   "./play --assets   with a button that lists which assets are loaded\n"
                   "./play --help     says this\n");
        return asked ? 0 : 2;
    }
    engine::Engine engine;
    client::StartGame();
    client::BuildFirstScene();
    if (showsAssets) DebugAssetDBManager::Open(AssetsManager::DB());
    StoryMatch match;
    match.Play(1);
    std::string trouble = engine::RunInWindow({"Plumora"});
    if (trouble.empty()) trouble = ConfigMgr::GetInstance().error;
    if (trouble.empty()) return 0;
    fmt::print(stderr, "Plumora cannot start: {}.\n", trouble);
    return 1;
}
