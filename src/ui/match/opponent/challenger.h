// From the tower or the president's page to whoever waits there: both players are shown, and then
// they play.
#pragma once

#include <functional>
#include <string>

namespace Share {
class RobotData;
}

// `prepare` readies the match meanwhile. Without a title the screen names the floor.
void MeetChallenger(const Share::RobotData& robot, const std::function<void()>& prepare,
                    const std::string& title = "");
