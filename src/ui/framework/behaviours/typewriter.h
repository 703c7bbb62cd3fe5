// Shows a text character by character. Placeholders keep the space of the missing characters.
//
//   typing_ = Typewrite(*Nodes().talk, line);       // a tween: Complete() shows the rest at once
#pragma once

#include <string>

#include "engine/anim/tween.h"
#include "engine/ui/text.h"

engine::Tween Typewrite(engine::Text& text, const std::string& line, float charsPerSecond = 10,
                        const std::string& placeholder = "\u3000");
