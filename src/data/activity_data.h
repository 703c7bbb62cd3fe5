// The sign-in of the first seven days and rewards of platforms.
#pragma once

#include "data/data_module.h"

class ActivityData : public DataModule {};
