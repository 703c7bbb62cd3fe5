#include "match_view/views/step_interpolation.h"

#include "match/rally/game_logic.h"

void StepInterpolation::OnFrame(const RVGameLogic& logic, float deltaTime) {
    const auto interval = static_cast<float>(GameConfig::GetInstance().gameLogicInterval);
    // Each match restarts gameFrame, so the difference may be negative.
    steps = std::max(logic.gameFrame - gameFrame_, 0);
    gameFrame_ = logic.gameFrame;
    // If the simulation is paused, `steps` is 0, but `share` still grows to 1. So the view
    // completes the last movement.
    const float before = share - static_cast<float>(steps);
    share = engine::Clamp01(before + deltaTime / interval);
    passed = share - before;
}

void InterpolatedPosition::Follow(engine::Vector3 position,
                                  const StepInterpolation& interpolation) {
    if (interpolation.steps == 0) return;
    from_ = engine::Lerp(to_, position, 1 - 1 / static_cast<float>(interpolation.steps));
    to_ = position;
}
