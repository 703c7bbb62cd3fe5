// Shows the trophy road after a duel, and counts from the old score to the new one.
#include "config/tables/score_reward.h"
#include "data/match/battle_result_datas.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "engine/anim/tween_values.h"
#include "engine/tasks/wait.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/match/rank/rank_road.h"
#include "ui/match/results/after_duel.h"
#include "ui/panels/match.h"

namespace {

struct UIRankShowProperties : UIViewProperties {
    NODES(UIGridLayout, ScrollView);
    NODES(UIRankRoadItem, awardItem);
    NODES(engine::Button, closeBtn);
};

class UIRankShowPanel : public UIViewBehaviour<UIRankShow, UIRankShowProperties> {
    void Bind() override {
        BindingClick(Nodes().closeBtn, Sfx::General, [this] {
            Close();
            BackToRankPage();
        });
        // The rows only mark the way here, so their rewards are hidden.
        road_.Bind(*Nodes().ScrollView, *Nodes().awardItem,
                   [](UIRankRoadItem& row) { row.HideReward(); });
    }
    void Internal_Initialize() override {
        const PlayerDatas& datas = Datas();
        datas.rankData->OnlyGetRankBeyond();
        const ResultInfo& duel = datas.battleResultDatas->resultInfo;
        // After a rise to a new tier, the panel can't be closed until the tier has been shown.
        const bool isRise = TierChange(duel).IsRise();
        // Hidden for a rise, so that the player can't leave before CountScore() has opened
        // UIResultRankUpShow.
        Nodes().closeBtn->Object().SetActive(!isRise);
        // Begins with the old score. This must come before GotoTarget(), which scrolls to the row
        // that ShowScore() stores in `target_`.
        ShowScore(duel.rankScore - duel.rankScoreChange);
        road_.Restart();
        GotoTarget(0);
        // Bound to WhileOpen(), because the player may close the panel during the count if there
        // is no new tier.
        engine::Detach(CountScore(duel.rankScore - duel.rankScoreChange, duel.rankScore, isRise),
                       "UIRankShow", WhileOpen());
    }

    void ShowScore(int score) {
        target_ = road_.TargetIndex(score);
        road_.Show(score, target_);
    }
    void GotoTarget(float seconds) {
        constexpr int RowsAbove = 3;
        // Keeps three rows above the target in view: target 5 scrolls to row 2, while targets 0 to
        // 3 stay at the top.
        Nodes().ScrollView->Goto(std::max(target_ - RowsAbove, 0), seconds);
    }

    engine::Task<> CountScore(int from, int to, bool isRise) {
        constexpr int Pause = 500;
        constexpr float Seconds = 1;
        const engine::Life life = WhileOpen();
        // Lets the player see the old score before it moves.
        co_await engine::Delay(Pause, engine::TimeKind::Unscaled, life);
        const engine::Tween count =
            engine::TweenNumber(&Nodes().Object(), from, to, Seconds, [this, life](int score) {
                // The tween can still report a score after the panel has closed, and the road must
                // not be touched then.
                if (life.Ended()) return;
                // ShowScore() overwrites `target_`, so the old row is kept for the comparison.
                // Scrolling only when the row changes avoids starting a new scroll with every step
                // of the count.
                const int before = target_;
                ShowScore(score);
                if (target_ != before) GotoTarget(0.3f);
            });
        count.Eased(engine::Ease::InOutQuad);
        // The tween isn't awaited itself, so this waits for as long as it runs. `Seconds` sets
        // both, and they stay equal if it is changed.
        co_await engine::Delay(static_cast<int>(Seconds * 1000), engine::TimeKind::Scaled, life);
        // UIResultRankUpShow closes this panel too when it ends, so the player needn't click here
        // after a rise.
        if (isRise) UIResultRankUpShow::Open();
        Nodes().closeBtn->Object().SetActive(true);
    }

    RankRoad road_;
    // The road's row for the score now shown. Only ShowScore() sets it.
    int target_ = 0;
};
PANEL(UIRankShowPanel);

}  // namespace
