// The exercise, whose levels raise the character's attributes.
#pragma once

#include <functional>
#include <optional>

#include "data/data_module.h"
#include "gameserver/share.pb.h"

class ExerciseData : public DataModule {
  public:
    std::optional<Share::PlayerExercise> data;  // empty before the first snapshot

    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    // Requests the next level. `done` is called only if the request succeeds.
    void UpgradeLv(std::function<void()> done);
    bool GetRedPoint() const;  // the player can buy the next level
};
