// Draws lines along the flight of the shuttle, and lets them fade out. Lines are reused: the same
// index always means the same line.
#pragma once

#include <map>

#include "engine/draw/line.h"

class RVGameScene;

class DrawCylinderOutline : public engine::Owner {
  public:
    explicit DrawCylinderOutline(RVGameScene& game);

    engine::LineRenderer* GetRenderer(int index);  // null if the scene is gone
    void ResetBadmintonLine();                     // empties the line and makes it opaque
    void DrawBadmintonLine(engine::Vector3 position);
    void ClearBadmintonLine();
    void DisapearBadmintonLine();

    static constexpr int badmintonFlyingLinesIndex = 888;
    static constexpr float fingerMoveWidth = 0.3f;
    // Seconds: the duration of the fade, and the time between its steps.
    static constexpr float disApearTotalTime = 0.12f, intervalTime = 0.01f;

  private:
    void Fade(float rate);

    const engine::Ref<RVGameScene> game_;
    const engine::Gradient badmintonLineColors_;
    std::map<int, engine::Ref<engine::LineRenderer>> lineRendererMap_;
};
