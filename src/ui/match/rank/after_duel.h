// From the result of a duel on: over the chests that it gave and the tier that it led to, when it
// did, back to the page of the ranks.
#pragma once

#include <vector>

struct ResultInfo;
struct RewardItem;
namespace Configs {
struct RankScore;
}

void GoOnFromDuel();
// The lobby with the page of the ranks, after a won duel with flying trophies.
void BackToRanks();

std::vector<RewardItem> ChestsOf(const ResultInfo& duel);

// The tiers before a duel and after it.
struct TierChange {
    explicit TierChange(const ResultInfo& duel);
    bool IsRise() const;

    const Configs::RankScore *before, *after;  // null where no tier begins so low
};
