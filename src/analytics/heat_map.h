// The heat map: reports the positions of the player's taps, and the node under each tap, to the
// analytics service. Reports at most one tap per interval, which is 0.25 seconds by default. Must
// be started with TovikDBSDK::StartHeatMapAnalysis().
#pragma once

#include <set>
#include <string>

#include "engine/files/record_names.h"
#include "engine/scene/math.h"
#include "engine/tasks/life.h"

namespace analytics {

struct HeatMapPoint {
    static constexpr const char* Name = "#page_btn_clicks";

    int X = 0;  // pixels from the bottom left corner
    int Y = 0;
    std::string PageName;
    std::string NodePath;  // names of the nodes from the root to the tapped one, joined by "->"
    std::string NodeText;
    int ScreenWidth = 0;
    int ScreenHeight = 0;
};
RECORD_NAMES(HeatMapPoint, (X, "#location_x"), (Y, "#location_y"), (PageName, "#page_name"),
             (NodePath, "#click_path"), (NodeText, "#click_text"), (ScreenWidth, "#screen_width"),
             (ScreenHeight, "#screen_height"))

class HeatMap : public engine::Owner {
  public:
    static HeatMap& Instance();
    HeatMap();

    // Sets the interval in seconds of game time. Ignores 0 and negative values.
    void SetInterval(float seconds);

    bool isActive = false;
    std::set<std::string> ignoreScenes;
    std::set<std::string> allowedScenes;  // empty: all scenes

  private:
    void OnFrame();
    void Report(engine::Vector2 position);

    float interval_ = 0.25f;
    double nextTap_ = 0;
};

}  // namespace analytics
