// The skills that a player has in matches, from equipment, drinks and coaches.
#pragma once

#include <vector>

namespace Player {
class EnterMainViewRsp;
}

namespace server {

// Returns the ids of the skills, each once.
std::vector<int> SkillsOf(const Player::EnterMainViewRsp& player);

}  // namespace server
