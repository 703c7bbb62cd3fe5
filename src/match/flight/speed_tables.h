// The tables of launch speeds with which robots aim.
#pragma once

#include "match/tuning/badminton_base_config.h"

// Calculates a table for each angle and height at which clears and drops are hit, using the drag of
// these shots. Smashes have none, because they are always hit at full speed.
HeightSpeedTableManager BuildSpeedTables(const BadmintonBaseConfig& config);
