// Rackets, shoes, bottles and powders.
#pragma once

#include "data/data_module.h"

class EquipsData : public DataModule {};
