// Keeps nothing.
#pragma once

#include "data/data_module.h"

class MiscData : public DataModule {};
