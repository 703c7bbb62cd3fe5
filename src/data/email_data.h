// The mailbox.
#pragma once

#include "data/data_module.h"

class EmailData : public DataModule {};
