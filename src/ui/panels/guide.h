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
    // Opens the panel and shows one step of a guide, until the player has done what the step asks
    // for.
    PANEL_CALL(Show, void(GuideStepNode* step));
};

struct UIStory : Panel<UIStory, 1751340436, "Prefabs/ui/uistory/uistory"> {
    // Opens the panel with this story.
    PANEL_CALL(Show, void(int plotId));
};

struct UISystemGuide : Panel<UISystemGuide, 1736146063, "Prefabs/ui/uisystemguide"> {
    // Darkens the screen except for the target. guideId is the ID of a row in the table Guide,
    // which contains the details.
    PANEL_CALL(ShowGuide, void(int guideId, engine::SceneObject* target));
};

// Position of a tip on the screen during a match. MiddleBall is beside the shuttle. Use it only
// while the match is paused, because the tip would cover the shuttle when it comes closer.
enum class GuidTipsPosType { None, Down, MiddleBall, Up, Actor, Net };
// The part of the screen that stays bright while the rest is dark. None: nothing. Text: the tip.
// Custom: any rectangle. AllTop: the bar at the top. LeftTop, RightTop: the player's and the
// opponent's half of this bar.
enum class GuideTipsMaskType { None, Text, Custom, AllTop, LeftTop, RightTop };

struct GuideTipsMaskParameter {
    bool showMask = false;
    GuideTipsMaskType type = GuideTipsMaskType::None;
    // The bright part for the type Custom, relative to the centre of the screen.
    engine::Rect canvasRect{};
};

struct UIGuideTips : Panel<UIGuideTips, 1740649730, "Prefabs/ui/gameGuide/uiguidetips"> {
    // Shows a tip, which replaces the previous one. Opens the panel if needed.
    PANEL_CALL(Show, void(const std::string& message, GuidTipsPosType pos,
                          GuideTipsMaskParameter maskParam, bool showRing, bool showExclamation));
    // Shows a tip that asks the player to tap the position where the shuttle will land. Calls
    // `onComplete` after the tap, or at once if there is no such position.
    PANEL_CALL(ShowDownPointGuide,
               void(const std::string& message, GuidTipsPosType pos,
                    GuideTipsMaskParameter maskParam, std::function<void()> onComplete));
    // Marks the position where the shuttle will land.
    PANEL_CALL(SetDownPointMask, void());
    // Hides the mask and the ring before the match continues. A tip beside the shuttle moves below
    // the court.
    PANEL_CALL(HideMask, void());
    // Returns the rectangle around the opponent, for the mask.
    PANEL_CALL(GetOpponentCavansRect, engine::Rect());
};

struct UIGuideAssistView
    : Panel<UIGuideAssistView, 1740471566, "Prefabs/ui/gameGuide/uiguideassistview"> {};

struct UIGuide : Panel<UIGuide, 1735805752, "Prefabs/ui/gameGuide/uiguide"> {
    PANEL_CALL(ShowStep, void(const std::string& title, const std::string& text));
};

struct UIInGameTalk : Panel<UIInGameTalk, 1757931739, "Prefabs/ui/gameGuide/uiingametalk"> {
    // Shows a line of the opponent for three seconds.
    PANEL_CALL(Show, void(const std::string& text));
    // Returns how many seconds the player still needs to read the line. 0: nothing is shown.
    PANEL_CALL(TimeToRead, float());
};
