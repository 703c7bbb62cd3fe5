// The panels of guides and stories.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/math.h"
#include "ui/panels/panel.h"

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

// Where a tip stands over the match: beside the shuttle with MiddleBall.
enum class GuidTipsPosType { None, Down, MiddleBall, Up, Actor, Net };
// What is left open when all else is darkened: nothing, the tip, any place, the bar above or the
// player's or the opponent's half of it.
enum class GuideTipsMaskType { None, Text, Custom, AllTop, LeftTop, RightTop };

struct GuideTipsMaskParameter {
    bool showMask = false;
    GuideTipsMaskType type = GuideTipsMaskType::None;
    engine::Rect canvasRect{};  // of Custom, from the middle of the screen
};

struct UIGuideTips : Panel<UIGuideTips, 1740649730, "Prefabs/ui/gameGuide/uiguidetips"> {
    // In place of the tip before it. Opens by itself.
    PANEL_CALL(Show, void(const std::string& message, GuidTipsPosType pos,
                          GuideTipsMaskParameter maskParam, bool showRing, bool showExclamation));
    // The player is to tap the place where the shuttle will land: it lies open from
    // SetDownPointMask on. Calls back when he has, and when there is nothing to tap.
    PANEL_CALL(ShowDownPointGuide,
               void(const std::string& message, GuidTipsPosType pos,
                    GuideTipsMaskParameter maskParam, std::function<void()> onComplete));
    PANEL_CALL(SetDownPointMask, void());
    PANEL_CALL(HideMask, void());
    // For the mask: around the opponent.
    PANEL_CALL(GetOpponentCavansRect, engine::Rect());
};

struct UIGuideAssistView
    : Panel<UIGuideAssistView, 1740471566, "Prefabs/ui/gameGuide/uiguideassistview"> {};

struct UIGuide : Panel<UIGuide, 1735805752, "Prefabs/ui/gameGuide/uiguide"> {
    PANEL_CALL(ShowStep, void(const std::string& title, const std::string& text));
};

struct UIInGameTalk : Panel<UIInGameTalk, 1757931739, "Prefabs/ui/gameGuide/uiingametalk"> {
    // The opponent says it, for three seconds.
    PANEL_CALL(Show, void(const std::string& text));
};
