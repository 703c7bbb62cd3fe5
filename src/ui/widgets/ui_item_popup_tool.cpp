/*
 * Opens the tips of an item when its button is clicked. The button comes from the template or from
 * SetItemPopupToolBtn(), and clickListener_ holds the one subscription to it.
 */
#include "ui/widgets/ui_item_popup_tool.h"

#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"
#include "ui/panels/lobby.h"

COMPONENT(UIItemPopupTool);

void UIItemPopupTool::OnCreated() {
    if (ClickBtn) ListenForClicks();
}

void UIItemPopupTool::SetItemPopupToolBtn(engine::Button* button) {
    if (ClickBtn.Get() == button) return;
    // Ends the subscription to the old button, which matters most if the new one is null and
    // nothing replaces it.
    clickListener_ = {};
    ClickBtn = button;
    if (button) ListenForClicks();
}

void UIItemPopupTool::ListenForClicks() {
    clickListener_ = ClickBtn->onClick.Add([this] {
        // ItemId is read at the time of the click, so it can change without listening again.
        if (ItemId <= 0) return engine::Log::Error("UI", "道具id错误=>{}", ItemId);
        App::Instance->audioManager->PlaySfx("sfx_general_btn");
        UiGeneralItemTips::OpenTips(ItemId, &Object());
    });
}
