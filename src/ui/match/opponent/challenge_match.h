// Starts a match in the tower or against the club's president: shows both players, then begins.
#pragma once

#include <functional>
#include <string>

namespace Share {
class RobotData;
}

// `prepare` loads the match while the players are shown. If the title is empty, the floor's name is
// used.
void StartChallengeMatch(const Share::RobotData& robot, const std::function<void()>& prepare,
                         const std::string& title = "");
