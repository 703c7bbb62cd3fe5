// Guides point to buttons by the name of a panel and a key that its template gives the button.
#pragma once

#include <string>
#include <vector>

#include "pack/content.h"

namespace pack {

// Looks after the targets of the loaded tables GuideStep and Guide: for panels in their
// declarations (src/ui/panels), for buttons in the templates that have such keys.
std::vector<std::string> CheckGuideTargets(const Content& content, const std::string& declarations);

}  // namespace pack
