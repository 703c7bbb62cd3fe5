// The package is what the game loads: bundles, texts, and "files.txt" that lists them.
#pragma once

#include "pack/content.h"

namespace pack {

struct Outcome {
    std::vector<std::string> mistakes;  // with any, nothing is written
    std::vector<std::string> missing;
    int files = 0;
    int written = 0;  // what was the same already is left alone
};

Outcome BuildPackage(const std::string& contentFolder, const std::string& packageFolder);

}  // namespace pack
