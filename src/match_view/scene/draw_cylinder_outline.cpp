/*
 * Keeps one line renderer for each index and draws the shuttle's flight through the one at
 * badmintonFlyingLinesIndex. A reset empties that line and restores its colours, points are then
 * appended one by one, and a timer fades the whole line out. Renderers are created on first use
 * below the scene's line layer.
 */
#include "match_view/scene/draw_cylinder_outline.h"

#include "core/app.h"
#include "core/timers/timer_system.h"
#include "match_view/scene/rv_game_scene.h"

using engine::LineRenderer;

DrawCylinderOutline::DrawCylinderOutline(RVGameScene& game)
    : game_(&game), badmintonLineColors_(game.color) {}

LineRenderer* DrawCylinderOutline::GetRenderer(int index) {
    engine::Ref<LineRenderer>& line = lineRendererMap_[index];
    // A new index gets an empty entry here, which stays empty if the scene is gone. Code that
    // looks into the map directly must therefore test the reference too.
    if (!line && game_) {
        auto& object = engine::SceneObject::Create(std::to_string(index), game_->lineLayer.Get());
        line = &object.AddComponent<LineRenderer>();
        line->material = game_->movingMat;
        line->startWidth = line->endWidth = 0.5f;
    }
    return line.Get();
}

void DrawCylinderOutline::ResetBadmintonLine() {
    LineRenderer* const line = GetRenderer(badmintonFlyingLinesIndex);
    if (!line) return;
    line->points.clear();
    line->widthMultiplier = fingerMoveWidth;
    line->colorGradient = badmintonLineColors_;
}

void DrawCylinderOutline::DrawBadmintonLine(engine::Vector3 position) {
    if (LineRenderer* line = GetRenderer(badmintonFlyingLinesIndex))
        line->points.push_back(position);
}

void DrawCylinderOutline::ClearBadmintonLine() {
    // Searches the map instead of calling GetRenderer(), so that clearing never creates a line.
    const auto line = lineRendererMap_.find(badmintonFlyingLinesIndex);
    if (line != lineRendererMap_.end() && line->second) line->second->points.clear();
}

void DrawCylinderOutline::DisapearBadmintonLine() {
    const LineRenderer* const line = GetRenderer(badmintonFlyingLinesIndex);
    if (!line || line->points.empty()) return;
    App::Instance->timerSystem->GetTimer(
        GetLife(),
        [this, rate = 0.0f]() mutable { Fade(rate += intervalTime / disApearTotalTime); }, 0,
        intervalTime, disApearTotalTime);
}

void DrawCylinderOutline::Fade(float rate) {
    LineRenderer* const line = GetRenderer(badmintonFlyingLinesIndex);
    if (!line) return;
    // Each step starts from the full colours again, because multiplying alphas that are already
    // reduced would fade too fast. At rate 0.5, an alpha of 0.8 becomes 0.4.
    line->colorGradient = badmintonLineColors_;
    for (engine::AlphaKey& key : line->colorGradient.alphaKeys)
        key.alpha *= 1 - std::min(rate, 1.0f);
}
