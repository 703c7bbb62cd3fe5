// The panels of matches and competitions.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "ui/panels/panel.h"

// The calls below take these types by reference, DrinkSkillInfo inside a vector, so their names
// are enough here. Code that creates one needs the full definition, even if it does so only by
// leaving the argument out, because PanelCall then builds an empty one.
struct ChallengeResult;
struct DrinkSkillInfo;
namespace Share {
class RobotData;
class ShopData;
}  // namespace Share

struct UIMatchGame : Panel<UIMatchGame, 1739351214, "Prefabs/ui/uigame/uimatchgame"> {
    // Pretends to search for an opponent. Calls `found` when the opponent appears, and `finished`
    // when the player has seen the opponent.
    PANEL_CALL(StartFakeMatch, void(Action found, Action finished));
};

// Has the same uid and template path as UIMatchGameLevel_TowerChallenge, so the two share one
// view. Keep both values equal in the two declarations.
struct UIMatchGameLevel
    : Panel<UIMatchGameLevel, 1739351234, "Prefabs/ui/uigame/uimatchgamelevel"> {
    // A callback that the caller leaves out arrives as an empty function. Calling an empty
    // std::function throws, so the method has to test it first.
    PANEL_CALL(StartFakeMatch, void(Action found, Action finished));
};

// Info() takes the name from the type, so calls are reported as
// "UIMatchGameLevel_TowerChallenge::SetTitle", although the view is shared with UIMatchGameLevel.
struct UIMatchGameLevel_TowerChallenge
    : Panel<UIMatchGameLevel_TowerChallenge, 1739351234, "Prefabs/ui/uigame/uimatchgamelevel"> {
    PANEL_CALL(SetTitle, void(const std::string& title));
    // Shows the opponent. Calls `found` and `finished` as StartFakeMatch() of UIMatchGame does.
    PANEL_CALL(ShowInfo, void(const Share::RobotData& robot, Action found, Action finished));
};

struct UIGameTips : Panel<UIGameTips, 1735625228, "Prefabs/ui/uigame/uigametips"> {};

struct UIInfinite : Panel<UIInfinite, 1756433534, "Prefabs/ui/uiselectlv/uiinfinite"> {};

struct UIPresidentChallenge
    : Panel<UIPresidentChallenge, 1763104773, "Prefabs/ui/uiselectlv/uipresidentchallenge"> {};

struct UIMastersTournament
    : Panel<UIMastersTournament, 1760090285, "Prefabs/ui/uirank/uimasterstournament"> {};

struct UIGameDrink : Panel<UIGameDrink, 1753871091, "Prefabs/ui/uigame/uigamedrink"> {
    // Without an argument, the method receives an empty list.
    PANEL_CALL(Show, void(const std::vector<DrinkSkillInfo>& skills));
};

struct UIIngamePopupTips
    : Panel<UIIngamePopupTips, 1742871251, "Prefabs/ui/uigame/uiingamepopuptips"> {};

struct UIKill : Panel<UIKill, 1750407685, "Prefabs/ui/uigame/uikill"> {};

struct UiBossShow : Panel<UiBossShow, 1756720494, "Prefabs/ui/gameBoss/uibossshow"> {};

struct UiBossCome : Panel<UiBossCome, 1756722581, "Prefabs/ui/gameBoss/uibosscome"> {};

struct UISelectLv : Panel<UISelectLv, 1747983295, "Prefabs/ui/uiselectlv/uiselectlv"> {
    PANEL_CALL(SetChapter, void(int chapterId));
    // Also returns 0 if the panel is missing or has no view yet, so 0 doesn't prove that a level
    // was tapped.
    PANEL_CALL(CurSelectedId, int());  // the level that was tapped last
};

struct UIChapterSelection
    : Panel<UIChapterSelection, 1747983297, "Prefabs/ui/uiselectlv/uichapterselection"> {};

struct UIQuickBattle : Panel<UIQuickBattle, 1747983296, "Prefabs/ui/uiselectlv/uiquickbattle"> {};

struct UIUnLockChapterShow
    : Panel<UIUnLockChapterShow, 1757408643, "Prefabs/ui/uiselectlv/uiunlockchaptershow"> {};

struct UISpecialty : Panel<UISpecialty, 1758707711, "Prefabs/ui/uispecialty/uispecialty"> {};

struct UiSpecialtyGame
    : Panel<UiSpecialtyGame, 1758796845, "Prefabs/ui/uispecialty/uispecialtygame"> {
    PANEL_CALL(StartFakeMatch, void(Action found, Action finished));
};

struct UISpecialtyShop
    : Panel<UISpecialtyShop, 1758866318, "Prefabs/ui/uispecialty/uispecialtyshop"> {
    PANEL_CALL(ShowShop, void(const Share::ShopData& shop));
};

struct UIResultScore : Panel<UIResultScore, 1747215062, "Prefabs/ui/uiresult/uiresultscore"> {};

struct UIResultScoreDesc
    : Panel<UIResultScoreDesc, 1747274597, "Prefabs/ui/uiresult/uiresultscoredesc"> {};

struct UIResultScoreLv
    : Panel<UIResultScoreLv, 1747215162, "Prefabs/ui/uiselectlv/uiresultscorelv"> {};

struct UIResultScoreSpecialty
    : Panel<UIResultScoreSpecialty, 1747215164, "Prefabs/ui/uiselectlv/uiresultscorespecialty"> {};

struct UIResultScoreTower
    : Panel<UIResultScoreTower, 1747215163, "Prefabs/ui/uiselectlv/uiresultscoreTower"> {
    // Without a view, the call only logs a warning and the result is lost, so make it from the
    // `opened` callback of Open(). That callback can run after the caller has returned. It must
    // therefore hold its own copy of the result, not a reference to a local variable.
    PANEL_CALL(ShowView, void(const ChallengeResult& result));  // call it when the panel is open
};

struct UIResultPresidentChallenge : Panel<UIResultPresidentChallenge, 1763535818,
                                          "Prefabs/ui/uiselectlv/uiresultpresidentchallenge"> {
    // Takes the same type as ShowView() of UIResultScoreTower, but this panel has its own uid and
    // template, so opening one doesn't prepare the other.
    PANEL_CALL(ShowView, void(const ChallengeResult& result));  // call it when the panel is open
};

struct UISpecializedTrainingResult : Panel<UISpecializedTrainingResult, 1758854656,
                                           "Prefabs/ui/uispecialty/uispecializedtrainingresult"> {};

struct UIResultBox : Panel<UIResultBox, 1747215086, "Prefabs/ui/uiresult/uiresultbox"> {};

struct UIRankShow : Panel<UIRankShow, 1743062500, "Prefabs/ui/uiresult/uirankshow"> {};

struct UIResultRankUpShow
    : Panel<UIResultRankUpShow, 1747220692, "Prefabs/ui/uiresult/uiresultrankupshow"> {};

struct UIRank : Panel<UIRank, 1736146057, "Prefabs/ui/uirank/uirank"> {};

struct UIRankingList : Panel<UIRankingList, 1743998169, "Prefabs/ui/rank/uirankinglist"> {
    // Can be called before Open(), because the panel object is created on first use. If the method
    // needs the view, the call then does no more than log a warning.
    PANEL_CALL(ClearRankingType, void());
};

struct UIRankRewardList : Panel<UIRankRewardList, 1736148121, "Prefabs/ui/rank/uirankRewardList"> {
};

struct uichangetips : Panel<uichangetips, 1744013857, "Prefabs/ui/rank/uichangetips"> {};

struct uihistoricalhonor
    : Panel<uihistoricalhonor, 1744020609, "Prefabs/ui/rank/uihistoricalhonor"> {};
