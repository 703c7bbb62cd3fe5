// Advertisements that pay.
#pragma once

#include "data/data_module.h"

class AdData : public DataModule {};
