// The panels of guides and stories.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "ui/framework/panel.h"

class GuideStepNode;
namespace engine {
class SceneObject;
}  // namespace engine

struct UIGuideView : Panel<UIGuideView, 1755688153, "Prefabs/ui/guide/uiguideview"> {
    // Opens by itself, and waits for what that step wants of the player.
    PANEL_CALL(Show, void(GuideStepNode* step));
};

struct UIStory : Panel<UIStory, 1751340436, "Prefabs/ui/uistory/uistory"> {
    // Opens by itself.
    PANEL_CALL(Show, void(int plotId));
};

struct UISystemGuide : Panel<UISystemGuide, 1736146063, "Prefabs/ui/uisystemguide"> {
    // Opens by itself: all is dark but the target, by that row of the table Guide.
    PANEL_CALL(ShowGuide, void(int guideId, engine::SceneObject* target));
};

struct UIGuideTips : Panel<UIGuideTips, 1740649730, "Prefabs/ui/gameGuide/uiguidetips"> {};

struct UIGuideAssistView
    : Panel<UIGuideAssistView, 1740471566, "Prefabs/ui/gameGuide/uiguideassistview"> {};

struct UIGuide : Panel<UIGuide, 1735805752, "Prefabs/ui/gameGuide/uiguide"> {};

struct UIInGameTalk : Panel<UIInGameTalk, 1757931739, "Prefabs/ui/gameGuide/uiingametalk"> {
    PANEL_CALL(Show, void(const std::string& text));
};
