/*
 * Chooses what follows a duel and leads the player back to the rank page. ContinueAfterDuel()
 * takes the first step that applies: chests, then a rise to a new tier, then the page itself. The
 * functions share one source, the result in battleResultDatas, which must keep this duel until the
 * rank page runs `fly`, because the flight and the gift are decided only then.
 */
#include "ui/match/results/after_duel.h"

#include <algorithm>

#include "config/tables/rank_score.h"
#include "data/ask_in_turn.h"
#include "data/match/battle_result_datas.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "gameserver/rank.h"
#include "gameserver/rank.pb.h"
#include "ui/match/back_to_lobby.h"
#include "ui/match/results/result_scene.h"
#include "ui/panels/match.h"
#include "ui/panels/rewards.h"

static const ResultInfo& LastDuel() {
    return Datas().battleResultDatas->resultInfo;
}

void ContinueAfterDuel() {
    if (!ChestsOf(LastDuel()).empty()) return UIResultBox::Open({}, BackToRankPage);
    if (TierChange(LastDuel()).IsRise()) return UIRankShow::Open({}, BackToRankPage);
    BackToRankPage();
}

void BackToRankPage() {
    BackToLobby([] {
        const auto fly = [] {
            const ResultInfo& duel = LastDuel();
            if (duel.isHomeWin && duel.rankScoreChange > 0)
                UIRewardAnimate::Open(
                    [trophies = duel.rankScoreChange] { UIRewardAnimate::TrophyFly(trophies); });
            if (!duel.isHomeWin) OfferFirstGift();
        };
        // Waits if UIRankShow has just sent the same request and has no response yet.
        WhenRequestIsAllowed(
            Rank::GetRankRewardRecordRsp::IDENTITY, Datas().rankData->GetLife(),
            [fly] { Datas().rankData->GetRankBeyond([fly] { UIRank::Open(fly); }); });
    });
}

std::vector<RewardItem> ChestsOf(const ResultInfo& duel) {
    constexpr int Box = 3;
    std::vector<RewardItem> chests;
    std::ranges::copy_if(duel.rewardList, std::back_inserter(chests),
                         [](const RewardItem& reward) { return reward.type == Box; });
    return chests;
}

// `rankScore` already contains the change, so 1010 after a gain of 20 compares the tiers of 990
// and 1010.
TierChange::TierChange(const ResultInfo& duel)
    : before(RankData::GetRankScoreConf(duel.rankScore - duel.rankScoreChange)),
      after(RankData::GetRankScoreConf(duel.rankScore)) {}

// Reaching the first tier from below is a rise too. If `after` is null, there is none.
bool TierChange::IsRise() const {
    return after && (!before || before->Rank < after->Rank);
}
