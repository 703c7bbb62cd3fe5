// Creates opponents from the config tables.
#pragma once

#include "gameserver/share.pb.h"

namespace server {

// Fills in the robot with this id. Returns false if the tables do not contain it.
bool FillRobot(int robotId, Share::RobotData& robot);

}  // namespace server
