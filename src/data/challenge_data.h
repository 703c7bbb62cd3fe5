// The tower.
#pragma once

#include "data/data_module.h"

class ChallengeData : public DataModule {};
