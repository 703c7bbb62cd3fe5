// Compares panels with the small pictures in tests/tools/panels/, which show how they looked when
// somebody last accepted them. A test does this, so that it notices whatever players would see.
#pragma once

#include <string>
#include <vector>

#include "engine/draw/texture.h"

namespace dev {

struct PanelPicture {
    std::string name;                         // of the panel
    engine::AssetRef<engine::Texture> image;  // at half the screen's size; null: drawing has failed
};

// Reports panels that look different, are new or no longer exist, and saves an image that shows
// them before and after. Returns whether there are none and all panels could be drawn.
bool CheckPanelPictures(const std::vector<PanelPicture>& panels);
// Replaces the stored pictures of these panels. The others stay as they are, because each new file
// makes the repository larger. Returns whether all panels could be drawn and all files written.
bool AcceptPanelPictures(const std::vector<PanelPicture>& panels);

}  // namespace dev
