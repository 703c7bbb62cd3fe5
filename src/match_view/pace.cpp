#include "match_view/pace.h"

#include "match/rally/game_logic.h"

void Pace::OnFrame(const RVGameLogic& logic, float deltaTime) {
    const auto interval = static_cast<float>(GameConfig::GetInstance().gameLogicInterval);
    steps = std::max(logic.gameFrame - gameFrame_, 0);  // gameFrame restarts with each match
    gameFrame_ = logic.gameFrame;
    // While the simulation pauses, the movement of its last step is completed.
    const float before = share - static_cast<float>(steps);
    share = engine::Clamp01(before + deltaTime / interval);
    passed = share - before;
}

void PacedPlace::Follow(engine::Vector3 place, const Pace& pace) {
    if (pace.steps == 0) return;
    from_ = engine::Lerp(to_, place, 1 - 1 / static_cast<float>(pace.steps));
    to_ = place;
}
