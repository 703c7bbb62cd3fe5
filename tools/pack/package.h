// Builds the package that the game loads: bundles, other files, and "files.txt", which lists them.
#pragma once

#include "pack/content.h"

namespace pack {

struct Outcome {
    // Errors in the content. If there are any, no file is written.
    std::vector<std::string> errors;
    std::vector<std::string> missing;
    int files = 0;
    int written = 0;  // number of files that have changed
};

// Throws if a file can't be written.
Outcome BuildPackage(const std::string& contentFolder, const std::string& packageFolder);

}  // namespace pack
