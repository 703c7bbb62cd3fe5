// Shows that the player has reached a higher tier.
#include "config/tables/rank_score.h"
#include "core/audio/audio_manager.h"
#include "data/match/battle_result_datas.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "engine/anim/animator.h"
#include "engine/tasks/wait.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/match/rank/tier_name.h"
#include "ui/match/results/after_duel.h"
#include "ui/panels/match.h"

namespace {

struct UIResultRankUpShowProperties : UIViewProperties {
    NODES(engine::Animator, Rank);
    NODES(engine::Image, RankLevel1, RankLevel2);
    NODES(engine::Text, RankName1, RankName21, RankNameNUmber);
};

class UIResultRankUpShowPanel
    : public UIViewBehaviour<UIResultRankUpShow, UIResultRankUpShowProperties> {
    void Internal_Initialize() override {
        UIResultRankUpShowProperties& nodes = Nodes();
        const TierChange tiers(Datas().battleResultDatas->resultInfo);
        // There is nothing to celebrate without a rise. This check also guarantees that
        // `tiers.after` isn't null below.
        if (!tiers.IsRise()) return Leave();
        // A player who came from below the first tier has no old tier, so the new one stands on
        // both sides.
        const Configs::RankScore& before = tiers.before ? *tiers.before : *tiers.after;
        UIMgr::SetSprite(*nodes.RankLevel1, RankData::GetRankIconPath(before));
        UIMgr::SetSprite(*nodes.RankLevel2, RankData::GetRankIconPath(*tiers.after));
        nodes.RankName1->text = before.Name;
        // The new tier's name is split over two texts, while the old one is written whole.
        const auto [name, number] = SplitTierName(tiers.after->Name);
        nodes.RankName21->text = name;
        nodes.RankNameNUmber->text = number;
        nodes.Rank->Play("ui_RankUp");
        App::Instance->audioManager->PlaySfx("sfx_fight_win");
        // Bound to WhileOpen(), as Celebrate() ends by closing this very panel.
        engine::Detach(Celebrate(), "UIResultRankUpShow", WhileOpen());
    }
    engine::Task<> Celebrate() {
        // In milliseconds. The panel has no button and leaves by itself after 1.5 seconds, counted
        // in unscaled time, so a slowed game doesn't prolong it.
        constexpr int UntilItIsSeen = 1500;
        co_await engine::Delay(UntilItIsSeen, engine::TimeKind::Unscaled, WhileOpen());
        Leave();
    }
    // The one way out, with or without a celebration. UIRankShow is still open when it opens this
    // panel, so it has to be closed here as well before the lobby returns.
    void Leave() {
        Close();
        UIRankShow::Close();
        BackToRankPage();
    }
};
PANEL(UIResultRankUpShowPanel);

}  // namespace
