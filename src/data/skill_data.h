// Skills.
#pragma once

#include "data/data_module.h"

// Gives skills their own module type, which adds nothing to DataModule.
class SkillData : public DataModule {};
