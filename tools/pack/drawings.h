// Converts SVG drawings to PNG images for the game. The drawing's width and height are the size of
// the image.
#pragma once

#include <string>
#include <vector>

#include "pack/content.h"

namespace pack {

// Replaces the bytes of each drawing by its image, on all cores. Images are stored in the folder
// and reused. Returns the errors, each with its file.
std::vector<std::string> DrawPictures(const std::vector<ContentFile*>& drawings,
                                      const std::string& finishedFolder);

}  // namespace pack
