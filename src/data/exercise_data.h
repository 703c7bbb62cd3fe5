// Exercise levels.
#pragma once

#include "data/data_module.h"

class ExerciseData : public DataModule {};
