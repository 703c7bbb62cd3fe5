// A module without any data.
#pragma once

#include "data/data_module.h"

class MiscData : public DataModule {};
