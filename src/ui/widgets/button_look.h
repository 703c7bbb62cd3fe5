// The face of a button while the game runs: one of the looks that the piece Button knows.
//
//   SetButtonLook(*Nodes().btnClaim, canClaim ? "gain" : "off");
#pragma once

#include <string_view>

#include "engine/ui/button.h"

void SetButtonLook(engine::Button& button, std::string_view look);
