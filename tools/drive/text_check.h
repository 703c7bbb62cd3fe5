// Finds texts that players can't read completely. For tools and tests.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/math.h"

class UIView;

struct UnreadableText {
    std::string node;  // the names of the view and of the text's node, such as "UIRank/scoreText"
    std::string what;  // such as "UIRank/scoreText is too small for \"1963\""
};

// Returns the texts in all open panels that don't fit into their node, that are or can shrink to be
// too small for a phone, or that the frame of a guide covers.
std::vector<UnreadableText> FindUnreadableTexts();

// Returns whether two areas have a part in common.
bool Overlap(const engine::Rect& a, const engine::Rect& b);

std::string NameOf(const UIView& view);  // such as "UIRank"
