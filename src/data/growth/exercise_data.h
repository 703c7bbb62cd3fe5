// The character's exercise. Each level raises the character's attributes.
#pragma once

#include <functional>
#include <optional>

#include "data/data_module.h"
#include "data/growth/upgrades.h"

struct PlayerExercise {
    int lv = 0;
};

class ExerciseData : public DataModule {
  public:
    std::optional<PlayerExercise> data;  // empty until the server has sent it

    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    // Buys the next level. Calls `done` only if the request succeeds.
    void UpgradeLv(std::function<void()> done);
    bool GetRedPoint() const;  // returns whether the player can buy the next level
    AffordableGain AffordableLevels() const;
};
