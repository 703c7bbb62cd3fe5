// A module without data. PlayerDatas creates it, but no other code uses it: the stories are in
// PlotData.
#pragma once

#include "data/data_module.h"

class StoryData : public DataModule {};
