// Starts a match in the tower or against the club's president: shows both players, then begins.
#pragma once

#include <functional>
#include <string>

#include "data/match/match_request.h"

namespace Share {
class RobotData;
}

// `prepare` loads the match while the players are shown. If the title is empty, the floor's name is
// used.
void StartChallengeMatch(const MatchRequestPtr& request, const Share::RobotData& robot,
                         const std::function<void()>& prepare, const std::string& title = "");
