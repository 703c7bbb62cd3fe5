// Shows a text character by character. The rest of the text is there, but transparent, so that no
// character moves while the text is typed. Works only for texts without tags and outlines.
//
//   typing_ = Typewrite(*Nodes().talk, line);       // a tween: Complete() shows the rest at once
#pragma once

#include <string>

#include "engine/anim/tween.h"
#include "engine/ui/text.h"

engine::Tween Typewrite(engine::Text& text, const std::string& line, float charsPerSecond = 10);
