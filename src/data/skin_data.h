// Outfits.
#pragma once

#include "data/data_module.h"

// Gives outfits their own module type, which adds nothing to DataModule.
class SkinData : public DataModule {};
