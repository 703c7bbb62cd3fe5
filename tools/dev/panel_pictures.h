// Compares panels with the small pictures in tests/tools/panels/, which show how each panel looked
// when ./dev panel --accept was last used. A test runs this comparison, to notice changes that
// players would see.
#pragma once

#include <string>
#include <vector>

#include "engine/draw/texture.h"

namespace dev {

struct PanelPicture {
    std::string name;                         // of the panel
    engine::AssetRef<engine::Texture> image;  // at half the screen's size; null: drawing has failed
    // The previous picture of the same walk. Only the difference to it is stored. Null: none.
    engine::AssetRef<engine::Texture> previous = nullptr;
    // The name of the picture of the page that is open behind the panel, or is the panel itself.
    // Only the difference to it is stored. Empty: there is no page.
    std::string page = {};
};

// Reports panels that look different, are new or no longer exist, and saves an image that shows
// them before and after. Returns whether there are none and all panels could be drawn.
bool CheckPanelPictures(const std::vector<PanelPicture>& panels);
// Saves the pictures of new and changed panels, and removes those of panels that no longer exist.
// The other files stay as they are, because each new version makes the repository larger.
// Returns whether all panels could be drawn and all files written.
bool AcceptPanelPictures(const std::vector<PanelPicture>& panels);

}  // namespace dev
