// Finds images, sounds and animations that no template, table or source file mentions.
#pragma once

#include "pack/content.h"

namespace dev {

// Returns the paths of the unused files. A pattern in the code, such as "item{}.png", mentions all
// files that match it.
std::vector<std::string> FindUnused(const pack::Content& content, const std::string& folder);

}  // namespace dev
