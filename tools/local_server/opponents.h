// Opponents as the tables describe them.
#pragma once

#include "gameserver/share.pb.h"

namespace server {

// False when no table knows the robot.
bool Describe(int robotId, Share::RobotData& robot);

}  // namespace server
