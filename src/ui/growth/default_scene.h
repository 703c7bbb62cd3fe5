// For pages of the lobby that replace the 3D scene behind the character while they are open.
#pragma once

#include "match_view/maps/map_loader.h"
#include "match_view/scene/rv_game_scene.h"

// Shows the lobby's normal scene behind the character again.
inline void ShowDefaultScene() {
    if (RVGameScene* const scene = RVGameScene::GetInstance())
        scene->GetMapLoader()->ChangeDefaultScene();
}
