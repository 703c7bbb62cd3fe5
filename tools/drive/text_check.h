// Finds texts that players can't read completely. For tools and tests.
#pragma once

#include <string>
#include <vector>

class UIView;

struct UnreadableText {
    std::string node;  // the names of the view and of the text's node, such as "UIRank/scoreText"
    std::string what;  // such as "UIRank/scoreText is too small for \"1963\""
};

// Returns the texts in all open panels that don't fit into their node, and those that are, or can
// shrink to be, too small for a phone.
std::vector<UnreadableText> FindUnreadableTexts();

std::string NameOf(const UIView& view);  // such as "UIRank"
