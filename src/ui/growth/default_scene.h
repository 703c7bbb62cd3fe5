// Used by the lobby's pages that show the character in a scene of their own.
#pragma once

#include "match_view/maps/map_loader.h"
#include "match_view/scene/rv_game_scene.h"

// Shows the lobby's normal scene behind the character again.
inline void ShowDefaultScene() {
    if (RVGameScene* const scene = RVGameScene::GetInstance())
        scene->GetMapLoader()->ChangeDefaultScene();
}
