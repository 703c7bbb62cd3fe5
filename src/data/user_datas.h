// The account itself: the snapshot at login, level, features, profile.
#pragma once

#include "data/data_module.h"

class UserDatas : public DataModule {};
