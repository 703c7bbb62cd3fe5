// Pictures are drawn as SVG. The game gets each as a PNG in the size that the drawing names: its
// width and height say how large it is shown.
#pragma once

#include <string>
#include <vector>

#include "pack/content.h"

namespace pack {

// Puts the picture in the place of each drawing's bytes, on all cores. Finished ones are kept in
// the folder for the next time. The mistakes, each with its file.
std::vector<std::string> DrawPictures(const std::vector<ContentFile*>& drawings,
                                      const std::string& finishedFolder);

}  // namespace pack
