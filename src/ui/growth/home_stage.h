// The lobby's stage, for the pages that let the character do or wear something there.
#pragma once

#include "match_view/maps/map_loader.h"
#include "match_view/scene/rv_game_scene.h"

// The place behind it is that of the home again.
inline void BackToDefaultScene() {
    if (RVGameScene* const scene = RVGameScene::GetInstance())
        scene->GetMapLoader()->ChangeDefaultScene();
}
