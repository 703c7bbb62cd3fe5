// The challenges of the chairpersons.
#pragma once

#include "data/data_module.h"

class ChairpersonData : public DataModule {};
