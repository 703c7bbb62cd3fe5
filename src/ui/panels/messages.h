// What any room may say to the player or ask him, and what keeps him waiting.
#pragma once

#include "ui/panels/panel.h"

struct UITips : Panel<UITips, 1736156612, "Prefabs/ui/tips/uitips"> {
    PANEL_CALL(Show, void(const std::string& message));
};

struct UIPopupTip : Panel<UIPopupTip, 1736925488, "Prefabs/ui/common/uipopuptip"> {
    // A dialog that is open already asks the new question instead, and forgets the old actions. An
    // action comes before the dialog closes.
    PANEL_CALL(ShowTips, void(std::string title, std::string content, Action onConfirm,
                              Action onCancel, bool isShowCancel, std::string confirmText));
};

struct UISelectConfirm : Panel<UISelectConfirm, 1751354274, "Prefabs/ui/common/uiselectconfirm"> {
    PANEL_CALL(ShowConfirmView, void(const std::string& title, const std::string& text,
                                     const std::string& tips, Action confirm, Action cancel));
};

struct UINetReqMask : Panel<UINetReqMask, 1745573175, "Prefabs/ui/uinetreqmask/uinetreqmask"> {
    // Whether it also shows that something is awaited: not before the player is in.
    PANEL_CALL(SetIsShow, void(bool isShow));
};
