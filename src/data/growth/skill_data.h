// The skills that the player has in matches. They come from coaches and equipment.
#pragma once

#include <vector>

#include "data/data_module.h"

namespace Player {
class NotifySkills;
}

class SkillData : public DataModule {
  public:
    std::vector<int> skills;  // IDs in the table Skill, in the server's order

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;

  private:
    void OnNotifySkills(const Player::NotifySkills& push);
};
