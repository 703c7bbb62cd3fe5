// Converts SVG drawings to PNG images for the game. The drawing's width and height are the size of
// the image.
#pragma once

#include <string>
#include <vector>

#include "pack/content.h"

namespace pack {

// Converts all drawings in parallel, and replaces their bytes by those of the images. Stores the
// images in the folder, so that later builds can reuse them. Returns the errors, each with its
// file.
std::vector<std::string> DrawPictures(const std::vector<ContentFile*>& drawings,
                                      const std::string& finishedFolder);

}  // namespace pack
