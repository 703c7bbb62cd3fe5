// Drinks, and how they are improved.
#pragma once

#include "data/data_module.h"

class ConsumableData : public DataModule {};
