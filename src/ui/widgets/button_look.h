// Gives a button other colours at run time. The names of the colours are listed in
// ui/framework/look.cpp.
//
//   SetButtonLook(*Nodes().btnClaim, canClaim ? "gain" : "off");
#pragma once

#include <string_view>

#include "engine/ui/button.h"

void SetButtonLook(engine::Button& button, std::string_view look);
