// How duels end.
#pragma once

#include "data/data_module.h"

class BattleResultDatas : public DataModule {};
