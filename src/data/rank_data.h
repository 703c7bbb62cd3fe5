// Ranks and leaderboards.
#pragma once

#include "data/data_module.h"

class RankData : public DataModule {};
