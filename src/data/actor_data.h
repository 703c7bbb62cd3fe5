// What the player brings into a match.
#pragma once

#include "data/data_module.h"

class ActorData : public DataModule {};
