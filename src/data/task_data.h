// Tasks and achievements.
#pragma once

#include "data/data_module.h"

class TaskData : public DataModule {};
