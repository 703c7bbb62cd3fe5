// The launch-speed tables that robots aim with, solved for the game's own tuning.
#pragma once

#include "match/tuning/badminton_base_config.h"

// For each angle and height at which clears and drops are hit, solved with the drag that they fly
// with. Smashes have none: they are as fast as their hitter can.
HeightSpeedTableManager BuildSpeedTables(const BadmintonBaseConfig& config);
