// Calculates the tables of launch speeds with which robots aim: they contain the speed that a shot
// needs to land at a certain distance. ./dev speeds stores the result in the content.
#pragma once

#include "match/tuning/badminton_base_config.h"

// Calculates a table for each launch angle and height that clears and drops can have, including
// those of coaches and ball launchers. Smashes need no tables, because they are always hit at full
// speed.
HeightSpeedTableManager BuildSpeedTables(const BadmintonBaseConfig& config);
