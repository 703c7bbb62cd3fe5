// A module without data. PlayerDatas still lists it.
#pragma once

#include "data/data_module.h"

class MiscData : public DataModule {};
