// Chests.
#pragma once

#include "data/data_module.h"

// Adds nothing to DataModule, so its login and snapshot handlers do nothing.
class ChestData : public DataModule {};
