/*
 * Swaps the sprite of an image according to an index, using the components of its own node where
 * none are set.
 */
#include "ui/framework/controls/ui_select_btn.h"

#include "engine/scene/component_type.h"

COMPONENT(UISelectBtn);

void UISelectBtn::OnCreated() {
    if (!button) button = Object().Get<engine::Button>();
    if (curImg) return;
    curImg = Object().Get<engine::Image>();
    Show();
}

void UISelectBtn::SetIndex(int index) {
    if (std::exchange(index_, index) != index) Show();
}

// An index outside imgs leaves the current sprite unchanged.
void UISelectBtn::Show() {
    if (curImg && index_ >= 0 && index_ < static_cast<int>(imgs.size()))
        curImg->sprite = imgs[index_];
}
