/*
 * Works out the tiers before and after a duel from one score and its change, then animates the
 * step between them. SetItemInfo() starts with the old tier's name and the old score, and puts the
 * new name in place when the count ends. ShowAni() joins in only if the tier has changed.
 */
#include "ui/match/results/result_rank_info.h"

#include "config/tables/rank_score.h"
#include "data/match/rank_data.h"
#include "engine/anim/tween_values.h"
#include "engine/scene/component_type.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(UIResultRankInfo);

void UIResultRankInfo::SetItemInfo(int score, int sourceChange) {
    const Configs::RankScore* const cur = RankData::GetRankScoreConf(score);
    const Configs::RankScore* const before = RankData::GetRankScoreConf(score - sourceChange);
    // A player below the first tier has no icon, so the image is switched off.
    const auto show = [](engine::Image& icon, const Configs::RankScore* tier) {
        icon.SetEnabled(tier != nullptr);
        if (tier) UIMgr::SetSprite(icon, RankData::GetRankIconPath(*tier));
    };
    show(*rankImageBefore, before);
    show(*rankImageAfter, cur);
    const auto nameOf = [](const Configs::RankScore* tier) { return tier ? tier->Name : ""; };
    rankText->text = nameOf(before);
    // The sign is left to the two images below: a change of -12 reads "12" next to
    // `reduceResourceImage`.
    addResourceText->text = sourceChange == 0 ? " 0" : std::to_string(std::abs(sourceChange));
    addResourceImage->Object().SetActive(sourceChange > 0);
    reduceResourceImage->Object().SetActive(sourceChange < 0);

    // Otherwise a second call would leave two counts writing to the same text.
    engine::KillTweens(this);
    engine::TweenNumber<int>(this, score - sourceChange, score, CountSeconds,
                             [this](int now) { resourceText->text = fmt::format("({})", now); })
        .Eased(engine::Ease::InQuad)
        .OnComplete([this, name = nameOf(cur)] { rankText->text = name; });
    animator->Play("tx_rankInfo_keep");
    // Needs a tier on both sides, so a step into or out of the first tier plays no rise or fall.
    if (cur && before && cur->Id != before->Id) ShowAni(cur->Rank > before->Rank);
}

void UIResultRankInfo::ShowAni(bool isRise) {
    if (!isRise) return animator->Play("tx_rankInfo_down");
    // Starts the rise 0.3 seconds before the count ends, as CountSeconds is 1.5. A fall starts at
    // once.
    constexpr float UntilItIsReached = 1.2f;
    engine::CallAfter(this, UntilItIsReached, [this] { animator->Play("tx_rankInfo_up"); });
}
