// An empty data module.
#pragma once

#include "data/data_module.h"

class MiscData : public DataModule {};
