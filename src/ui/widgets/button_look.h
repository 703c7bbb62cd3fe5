// Changes the colours of a button at run time, to one of the looks of the template piece Button.
//
//   SetButtonLook(*Nodes().btnClaim, canClaim ? "gain" : "off");
#pragma once

#include <string_view>

#include "engine/ui/button.h"

void SetButtonLook(engine::Button& button, std::string_view look);
