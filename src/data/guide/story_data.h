// Stories that were told. The server alone remembers them.
#pragma once

#include "data/data_module.h"

class StoryData : public DataModule {};
