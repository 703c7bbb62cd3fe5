// Checks the targets of guides. A guide refers to a button by the name of its panel and a key in
// the panel's template.
#pragma once

#include <string>
#include <vector>

#include "pack/content.h"

namespace pack {

// Checks the tables GuideStep and Guide, which must be loaded. `declarations` is the source code
// that declares the panels (src/ui/panels). Returns the errors.
std::vector<std::string> CheckGuideTargets(const Content& content, const std::string& declarations);

}  // namespace pack
