// Continues after the result of a duel: shows the chests and the new tier, if there are any, then
// returns to the rank page.
#pragma once

#include <vector>

struct ResultInfo;
struct RewardItem;
namespace Configs {
struct RankScore;
}

void ContinueAfterDuel();
// Opens the lobby with the rank page. After a victory, the trophies fly to their counter.
void BackToRankPage();

std::vector<RewardItem> ChestsOf(const ResultInfo& duel);

// The player's tiers before and after a duel.
struct TierChange {
    explicit TierChange(const ResultInfo& duel);
    bool IsRise() const;

    const Configs::RankScore *before, *after;  // null: below the first tier
};
