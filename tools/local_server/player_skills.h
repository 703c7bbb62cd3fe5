// What a player can do in a match beyond hitting the shuttle: from what he wears and drinks, and
// from his coaches.
#pragma once

#include <vector>

namespace Player {
class EnterMainViewRsp;
}

namespace server {

// Their numbers, each once.
std::vector<int> SkillsOf(const Player::EnterMainViewRsp& player);

}  // namespace server
