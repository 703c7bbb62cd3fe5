// Stories that were told.
#pragma once

#include "data/data_module.h"

class StoryData : public DataModule {};
