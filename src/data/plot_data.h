// Stories that wait to be told.
#pragma once

#include "data/data_module.h"

class PlotData : public DataModule {};
