// Coaches: slots, levels, training, recruitment.
#pragma once

#include "data/data_module.h"

class CoachsData : public DataModule {};
