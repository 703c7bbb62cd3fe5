// A module without data. PlayerDatas creates it, but no other code uses it.
#pragma once

#include "data/data_module.h"

class MiscData : public DataModule {};
