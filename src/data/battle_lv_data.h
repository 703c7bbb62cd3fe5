// Story levels and how they end.
#pragma once

#include "data/data_module.h"

class BattleLvData : public DataModule {};
