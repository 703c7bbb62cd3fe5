// How many of each thing the player has; stamina.
#pragma once

#include "data/data_module.h"

class ItemsData : public DataModule {};
