// The login to the game server.
#pragma once

#include "data/data_module.h"

class LoginData : public DataModule {};
