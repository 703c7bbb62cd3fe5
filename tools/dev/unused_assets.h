// Pictures, sounds and movements that no template, table or line of code names.
#pragma once

#include "pack/content.h"

namespace dev {

// Their paths. What code puts together of pieces ("item{}.png") counts as named wherever it fits.
std::vector<std::string> FindUnused(const pack::Content& content, const std::string& folder);

}  // namespace dev
