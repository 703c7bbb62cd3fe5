// A module without data, because only the server stores which stories the player has seen.
#pragma once

#include "data/data_module.h"

class StoryData : public DataModule {};
