// Messages and questions for the player, and the mask that blocks input during requests.
#pragma once

#include "ui/panels/panel.h"

struct UITips : Panel<UITips, 1736156612, "Prefabs/ui/tips/uitips"> {
    PANEL_CALL(Show, void(const std::string& message));
};

struct UIPopupTip : Panel<UIPopupTip, 1736925488, "Prefabs/ui/common/uipopuptip"> {
    // Shows a dialog with one or two buttons. Replaces a dialog that is already open, without
    // calling its actions. The action of a button is called before the dialog closes.
    PANEL_CALL(ShowTips, void(std::string title, std::string content, Action onConfirm,
                              Action onCancel, bool isShowCancel, std::string confirmText));
};

struct UISelectConfirm : Panel<UISelectConfirm, 1751354274, "Prefabs/ui/common/uiselectconfirm"> {
    PANEL_CALL(ShowConfirmView, void(const std::string& title, const std::string& text,
                                     const std::string& tips, Action confirm, Action cancel));
};

struct UINetReqMask : Panel<UINetReqMask, 1745573175, "Prefabs/ui/uinetreqmask/uinetreqmask"> {
    // Sets whether the mask can appear. While `isShow` is false, the mask closes as soon as it is
    // opened.
    PANEL_CALL(SetIsShow, void(bool isShow));
};
