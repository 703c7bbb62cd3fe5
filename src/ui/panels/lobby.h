// The panels of the lobby, and those that cover the screen between two pages. For messages and
// questions see messages.h.
#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

#include "ui/panels/panel.h"

enum class Tab : int;
namespace Configs {
enum class EquipPart : int;
enum class FashionPart : int;
}  // namespace Configs
namespace engine {
class SceneObject;
}

struct UIMain : Panel<UIMain, 1735288057, "Prefabs/ui/uimain/uimain"> {
    // Update the buttons and badges after their data has changed.
    PANEL_CALL(ShowFirstGiftBtn, void());
    PANEL_CALL(RefreshChestRedPoint, void());
    PANEL_CALL(RefreshRedPoint, void());
};

struct UIBottomMenu : Panel<UIBottomMenu, 1743557177, "Prefabs/ui/uibottommenu/uibottommenu"> {
    // Select a tab, as if the player had tapped it. When the menu opens, it selects the home tab.
    PANEL_CALL(OnClickGameTab, void());
    PANEL_CALL(OnClickGetCoachBtn, void());
    PANEL_CALL(OnClickShopTab, void());
    PANEL_CALL(OnClickCourse, void());
    // `selected` is the ID of the equipment whose card opens. 0: none.
    PANEL_CALL(OnClickPrepareTab, void(Configs::EquipPart part, int selected));
    PANEL_CALL(OnClickStadium, void());
    PANEL_CALL(OnClickShopTabAndJumpToDress, void(Configs::FashionPart part));
    PANEL_CALL(SelectTab, void(Tab tab));

    PANEL_CALL(CloseSelfAndCurTab, void());
    PANEL_CALL(CloseJumpBeforeCanvas, void());
    PANEL_CALL(SetTopInfoActive, void(bool active));
    PANEL_CALL(SetVisible, void(bool visible));  // does not close the panel
    // Return whether the tabs, or the counters of the player's money, are hidden. If so, rewards
    // can't fly to them.
    PANEL_CALL(AreTabsHidden, bool());
    PANEL_CALL(IsTopInfoHidden, bool());

    PANEL_CALL(RefreshPlayerTopInfo, void(const std::string& nickname, const std::string& avatar));
    // Sets which currencies the shop tab shows.
    PANEL_CALL(ShowMoney, void(const std::set<int>& items));
};

struct UIJumpGuide : Panel<UIJumpGuide, 1755843047, "Prefabs/ui/jump/uijumpguide"> {
    PANEL_CALL(ShowGuide, void(int approachId, engine::SceneObject* target));
};

struct UiMore : Panel<UiMore, 1755167454, "Prefabs/ui/common/uimore"> {};

struct UIFuncUnlock : Panel<UIFuncUnlock, 1747649240, "Prefabs/ui/common/uifuncunlock"> {
    // Sets the account level whose features the player has already seen. Only the first call
    // counts.
    PANEL_CALL(FirstSetLv, void(int level));
    // Add the features that an account level or a won story level unlocks to a list, which the next
    // OpenUI() shows. Return whether there is something to show.
    PANEL_CALL(CheckWillShowLvUp, bool(int level));
    PANEL_CALL(CheckWillShowBattleLvUp, bool(int level));
    // Shows a new account level at once, with the features that it unlocks.
    PANEL_CALL(UpdateCurLv, void(int level));
    // Opens the panel. It shows the features that CheckWillShowLvUp() and CheckWillShowBattleLvUp()
    // have added to the list and, if `showLv` is true, the new account level.
    PANEL_CALL(OpenUI, void(bool showLv));
    // Shows what the account's new level or the last victory has unlocked, if the player has not
    // seen it yet. Returns false if there is nothing to show.
    PANEL_CALL(ShowNewFeatures, bool());
};

struct UILockTips : Panel<UILockTips, 1760337047, "Prefabs/ui/common/uilocktips"> {};

struct UiGeneralItemTips
    : Panel<UiGeneralItemTips, 1756208860, "Prefabs/ui/common/uigeneralitemtips"> {
    PANEL_CALL(OpenTips, void(int itemId, engine::SceneObject* target));
};

struct UIPlayerInfo : Panel<UIPlayerInfo, 1755057106, "Prefabs/ui/playerInfo/uiplayerinfo"> {};

struct UIPlayerInfoAttribute
    : Panel<UIPlayerInfoAttribute, 1755067427, "Prefabs/ui/playerInfo/uiplayerinfoattribute"> {};

struct UIPlayerAvatarSetting
    : Panel<UIPlayerAvatarSetting, 1755081461, "Prefabs/ui/playerInfo/uiplayeravatarsetting"> {
    // Requests the avatars that the player owns, then opens the panel.
    PANEL_CALL(Show, void());
};

struct UIPlayerTitleSetting
    : Panel<UIPlayerTitleSetting, 1755081509, "Prefabs/ui/playerInfo/uiplayertitlesetting"> {
    PANEL_CALL(Show, void());  // requests the player's titles, then opens the panel
};

struct uititleobtained : Panel<uititleobtained, 1755660241, "Prefabs/ui/uititleobtained"> {};

struct uichangename : Panel<uichangename, 1765189151, "Prefabs/ui/playerInfo/uichangename"> {};

struct UISomethingDesc : Panel<UISomethingDesc, 1749622454, "Prefabs/ui/common/uisomethingdesc"> {
    PANEL_CALL(Show, void(const std::string& title, const std::string& strKey));
};

struct UILoading : Panel<UILoading, 1736928135, "Prefabs/ui/preload/uiloading"> {
    PANEL_CALL(Progress, void(float progress));  // in percent, from 0 to 100
    PANEL_CALL(SetTipsText, void(const std::string& text));
};

struct UITransition : Panel<UITransition, 1750385377, "Prefabs/ui/uitransition/uitransition"> {
    // Closes a curtain over the screen, then calls back. FinishAnim() opens the curtain again.
    PANEL_CALL(StartAnim, void(Action startFinishCallback));
    PANEL_CALL(FinishAnim, void());
};

struct UISetting : Panel<UISetting, 1755068264, "Prefabs/ui/playerInfo/uisetting"> {};

struct UIFeedBack : Panel<UIFeedBack, 1743045359, "Prefabs/ui/uifeedback/uifeedback"> {};

struct UIuigamecommunity
    : Panel<UIuigamecommunity, 1739527600, "Prefabs/ui/uigamecommunity/uigamecommunity"> {};

struct UIAnnounce : Panel<UIAnnounce, 1736147061, "Prefabs/ui/uiannounce/uiannounce"> {};

struct UIAnnounceDetail
    : Panel<UIAnnounceDetail, 1736147062, "Prefabs/ui/uiannounce/uiannouncedetail"> {
    PANEL_CALL(UpdateContent, void(const std::string& title, const std::string& content));
};

struct UIEmail : Panel<UIEmail, 1736146061, "Prefabs/ui/uiemail/uiemail"> {};

struct UIEmailDetail : Panel<UIEmailDetail, 1736146062, "Prefabs/ui/uiemail/uiemaildetail"> {};

struct UISelectSex : Panel<UISelectSex, 1752032073, "Prefabs/ui/selectsex/ui_selectsex"> {};

enum class PrivacyAgreementType : int { PrivacyPolicy, TermsOfUse, ChildProtocol };

struct uiPrivacyAgreement
    : Panel<uiPrivacyAgreement, 1769582651, "Prefabs/ui/privacyAgreement/uiPrivacyAgreement"> {
    PANEL_CALL(OpenContent, void(PrivacyAgreementType privacyAgreementType));
};

struct uiPrivacyAgreementConfirm : Panel<uiPrivacyAgreementConfirm, 1769761160,
                                         "Prefabs/ui/privacyAgreement/uiPrivacyAgreementConfirm"> {
};

struct UISelectServer : Panel<UISelectServer, 1736156600, "Prefabs/ui/preload/uiselectServer"> {};

struct UIPowerChangeTip
    : Panel<UIPowerChangeTip, 1748574982, "Prefabs/ui/common/uipowerchangetip"> {
    PANEL_CALL(ShowUp, void(std::int64_t oriValue, std::int64_t changeValue));
    PANEL_CALL(ShowDown, void(std::int64_t oriValue, std::int64_t changeValue));
};

struct UIGradient : Panel<UIGradient, 1751597573, "Prefabs/ui/uigradient"> {
    // Covers the screen at once, then fades out. The duration is in seconds; 0: the default.
    PANEL_CALL(Show, void(float durationTime));
};

struct UIClickFx : Panel<UIClickFx, 1736148258, "Prefabs/ui/uiclickfx/uiclickfx"> {};
