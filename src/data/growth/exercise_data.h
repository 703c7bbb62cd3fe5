// The exercise that raises the character's attributes, level by level.
#pragma once

#include <functional>
#include <optional>

#include "data/data_module.h"
#include "gameserver/share.pb.h"

class ExerciseData : public DataModule {
  public:
    std::optional<Share::PlayerExercise> data;  // none before the player's first snapshot

    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    // `done` only after a success.
    void UpgradeLv(std::function<void()> done);
    bool GetRedPoint() const;  // the next level can be had
};
