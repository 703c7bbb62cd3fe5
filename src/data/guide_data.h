// How far the guides have led.
#pragma once

#include "data/data_module.h"

class GuideData : public DataModule {};
