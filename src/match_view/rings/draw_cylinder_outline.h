// Draws the line of a flight into a battle scene, and lets it fade. Lines have numbers, and stay to
// be used again.
#pragma once

#include <map>

#include "engine/draw/line.h"

class RVGameScene;

class DrawCylinderOutline : public engine::Owner {
  public:
    explicit DrawCylinderOutline(RVGameScene& game);

    engine::LineRenderer* GetRenderer(int index);  // null when its place is gone
    void ResetBadmintonLine();                     // empty, and as bright as ever
    void DrawBadmintonLine(engine::Vector3 position);
    void ClearBadmintonLine();
    void DisapearBadmintonLine();

    static constexpr int badmintonFlyingLinesIndex = 888;
    static constexpr float fingerMoveWidth = 0.3f;
    static constexpr float disApearTotalTime = 0.12f, intervalTime = 0.01f;  // seconds, of the fade

  private:
    void Fade(float rate);

    const engine::Ref<RVGameScene> game_;
    const engine::Gradient badmintonLineColors_;
    std::map<int, engine::Ref<engine::LineRenderer>> lineRendererMap_;
};
