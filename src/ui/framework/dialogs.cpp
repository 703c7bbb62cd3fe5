/*
 * Passes a question to the dialog panel, which it knows only through the interface UIPopupTip.
 */
#include "ui/framework/dialogs.h"

#include "ui/framework/ui_mgr.h"

void UIPopupTip::ShowTips(std::string title, std::string content, Action onConfirm, Action onCancel,
                          bool isShowCancel, std::string confirmText) {
    constexpr int Uid = 1736925488;
    // The cast to a reference throws std::bad_cast if the panel doesn't implement UIPopupTip.
    dynamic_cast<UIPopupTip&>(UIMgr::Panel(Uid))
        .Ask({std::move(title), std::move(content), std::move(onConfirm), std::move(onCancel),
              isShowCancel, std::move(confirmText)});
}
