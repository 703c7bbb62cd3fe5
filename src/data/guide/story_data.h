// A module without any data. Only the server stores which stories the player has seen.
#pragma once

#include "data/data_module.h"

class StoryData : public DataModule {};
