// The result of a duel, and how it has changed the rank of both players.
#include "core/app.h"
#include "data/match/battle_lv_data.h"
#include "data/match/battle_result_datas.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/anim/tween_values.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/match/results/after_duel.h"
#include "ui/match/results/result_rank_info.h"
#include "ui/match/results/result_scene.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

namespace {

struct UIResultScoreProperties : UIViewProperties {
    NODES(ResultBoard, board);
    NODES(UIResultRankInfo, selfRankInfo, otherRankInfo);
    NODES(engine::Button, continueBtn, ratingBtn);
};

class UIResultScorePanel : public UIViewBehaviour<UIResultScore, UIResultScoreProperties> {
    void Bind() override {
        BindingClick(Nodes().continueBtn, Sfx::General, [this] { Continue(); });
        BindingClick(Nodes().ratingBtn, Sfx::General, [] { UIResultScoreDesc::Open(); });
    }

    void Internal_Initialize() override {
        // A copy, so the panel keeps showing this duel even if the shared result is replaced.
        const ResultInfo result = Datas().battleResultDatas->resultInfo;
        if (UIFuncUnlock::CheckWillShowLvUp(Datas().userData->accountLevel))
            UIFuncUnlock::OpenUI(true);
        ShowResultScene(result.isHomeWin);
        // The texts are built after a victory too, but the board then ignores them.
        Nodes().board->Show(result.isHomeWin, result.homeScore, result.awayScore,
                            DefeatTextsInMatch(result.lostMostBy));
        // Must come before the check below, because it starts `sequence_`, which Continue() has to
        // stop. The check also resets the flag, so that it skips only one result.
        RefreshExp(result);
        // If the duel was started automatically, leaves the panel without waiting for a click.
        if (std::exchange(Datas().battleLvData->isAutoEnterBattle, false)) Continue();
    }

    void RefreshExp(const ResultInfo& result) {
        Nodes().selfRankInfo->SetItemInfo(result.rankScore, result.rankScoreChange);
        Nodes().otherRankInfo->SetItemInfo(result.rivalScore, result.rivalScoreChange);
        // Both buttons stay hidden for the 1.5 seconds in which the two scores count, so the
        // player can't click the result away before it is complete.
        Nodes().continueBtn->Object().SetActive(false);
        Nodes().ratingBtn->Object().SetActive(false);
        // Stops the timer of an earlier call, which would show the buttons too soon and judge them
        // by the old result.
        sequence_.Kill();
        sequence_ = engine::CallAfter(this, UIResultRankInfo::CountSeconds, [this, result] {
            Nodes().continueBtn->Object().SetActive(true);
            // Without records there is nothing to rate, so this button stays hidden.
            Nodes().ratingBtn->Object().SetActive(!result.recordList.empty());
        });
    }

    // Reached by a click or directly from Internal_Initialize(). In the second case the timer is
    // still running, so it is stopped before the panel closes.
    void Continue() {
        sequence_.Kill();
        Close();
        ContinueAfterDuel();
    }

    engine::Tween sequence_;  // shows the buttons when the scores have been counted
};
PANEL(UIResultScorePanel);

}  // namespace
