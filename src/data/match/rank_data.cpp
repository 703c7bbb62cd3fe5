/*
 * Keeps the player's rank score and claimed rewards in step with the server, and turns scores into
 * rewards, tiers, icons and texts by means of the config tables. A snapshot or a full record
 * replaces the claimed bits, while responses to claims only add bits; each change is announced
 * with an event. The lists of table rows are built once, at login or by the first query that needs
 * them. Queries that scan RankScoreManager directly work without these lists.
 */
#include "data/match/rank_data.h"

#include <fmt/format.h>

#include <algorithm>

#include "config/tables/item_conf.h"
#include "config/tables/pvp_rank_reward.h"
#include "config/tables/rank_score.h"
#include "config/tables/score_reward.h"
#include "config/tables/title.h"
#include "core/events/dispatch.h"
#include "core/events/player_events.h"
#include "core/events/rank_events.h"
#include "core/utils/ui_const.h"
#include "engine/tasks/log.h"
#include "gameserver/player.pb.h"
#include "gameserver/rank.h"
#include "gameserver/rank.pb.h"
#include "net/messages/json.h"

using Configs::PvpRankReward, Configs::RankScore, Configs::ScoreReward;
using engine::Log;

namespace {

// The position of the bit in RankData::records that tells whether a reward is claimed.
struct RewardBit {
    // Reward 130 gives key 2 and bit 2, so the mask is 4. The shifted 1 must have 64 bits, because
    // shifting an int by 32 or more is undefined.
    explicit RewardBit(int rewardId)
        : key(rewardId / 64), mask(std::uint64_t{1} << (static_cast<unsigned>(rewardId) % 64)) {}
    int key;
    std::uint64_t mask;
};

}  // namespace

// Called at login and again by the queries. The flag is set on the first call, since a second pass
// would append every row again. The lists hold pointers to table rows and don't own them.
void RankData::InitRewardDatas() {
    if (std::exchange(isRewardInit_, true)) return;
    ScoreRewardManager::ForEach([&](const ScoreReward* row) { listScoreReward.push_back(row); });
    // GetCurScoreConfig() does a binary search on this order, and the loops over rewards stop at
    // the first match. Rows with equal scores keep their table order.
    std::ranges::stable_sort(listScoreReward, {}, &ScoreReward::Score);
    // This list is not sorted here, so FindScore() and GetCurScoreName() rely on the table listing
    // the tiers by rising NeedScore.
    RankScoreManager::ForEach([&](const RankScore* row) { listRankScore.push_back(row); });
    InitPvPRewardConfig();
}

void RankData::InitPvPRewardConfig() {
    // The position in this array is the numeric value of RankType, so the order must match that
    // enum.
    std::vector<const PvpRankReward*>* const lists[] = {
        &listRankRewardCountry, &listRankRewardProvince, &listRankRewardCity, &listRankRewardWeek};
    PvpRankRewardManager::ForEach([&](const PvpRankReward* row) {
        // A negative type becomes a huge unsigned number, so the one comparison below skips rows
        // with types on either side of the range.
        const auto type = static_cast<std::size_t>(row->RankType);
        if (type < std::size(lists)) lists[type]->push_back(row);
    });
    for (auto* const list : lists) std::ranges::sort(*list, {}, &PvpRankReward::Id);
}

void RankData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    if (snapshot.has_playerdata()) {
        // The stored maximum must be set before SyncRankScore(), which raises it if needed. With a
        // maximum of 1500 and a score of 1600, the result is 1600; in the reverse order it would
        // fall back to 1500.
        hisRankScore = snapshot.playerdata().rankscoremax();
        SyncRankScore(snapshot.playerdata().rankscore());
    }
    // Replaces the whole record, even if the snapshot has no player data, so bits from an earlier
    // session can't remain.
    records = {snapshot.rankrewardrecord().begin(), snapshot.rankrewardrecord().end()};
    Dispatch(EventsDef::ON_SYNC_RANK_REWARD_RECORD);
}

// The current score may fall, but the highest score only rises: after 1200 and then 1100,
// rankScore is 1100 and hisRankScore is at least 1200.
void RankData::SyncRankScore(int score) {
    rankScore = score;
    hisRankScore = std::max(score, hisRankScore);
    Dispatch(EventsDef::SCORE_SYNC);
}

void RankData::GetRankRewardRecordReq() {
    Ask(Server().Rank().GetRankRewardRecord(),
        [this](const Rank::GetRankRewardRecordRsp& response) {
            records = {response.record().begin(), response.record().end()};
            Dispatch(EventsDef::ON_SYNC_RANK_REWARD_RECORD);
        });
}

// The response handler also receives failures, so ClaimRankRewardRsp() has to check the code
// itself.
void RankData::ClaimRankRewardReq(int rewardId) {
    Log::Warning("Rank", "rewardId = {}", rewardId);
    AskForAnyResponse(
        Server().Rank().ClaimRankReward(rewardId),
        [this](const Rank::ClaimRankRewardRsp& response) { ClaimRankRewardRsp(response); });
}

void RankData::ClaimRankRewardRsp(const Rank::ClaimRankRewardRsp& response) {
    Log::Warning("Rank", "ClaimRankRewardRsp = {}", ToJson(response));
    if (response.code() != Code{}) return;
    const RewardBit bit(response.reward_id());
    // If there is no word for this key yet, operator[] creates it as 0. The OR keeps the other
    // rewards in the word.
    records[bit.key] |= bit.mask;
    Dispatch(EventsDef::ON_RANK_ITEM_REWARD_RECORD, response.reward_id());
}

void RankData::ClaimAllRankRewardReq() {
    Ask(Server().Rank().ClaimAllRankReward(),
        [this](const Rank::ClaimAllRankRewardRsp& response) { ClaimAllRankRewardRsp(response); });
}

void RankData::ClaimAllRankRewardRsp(const Rank::ClaimAllRankRewardRsp& response) {
    // Merging with OR gives the right result whether the server returns complete words or only the
    // newly claimed bits.
    for (const auto& [key, bits] : response.record()) records[key] |= bits;
    Dispatch(EventsDef::ON_SYNC_RANK_REWARD_RECORD);
}

bool RankData::IsRankIdReceived(int rewardId) const {
    const RewardBit bit(rewardId);
    // Uses find() instead of operator[], which would insert a word and is not allowed in a const
    // method. A missing word means that none of its 64 rewards is claimed.
    const auto word = records.find(bit.key);
    return word != records.end() && word->second & bit.mask;
}

// Reached but unclaimed rewards come first, from the lowest score up. With rewards at 100, 200 and
// 300 and a score of 250, the result is 200 if only 100 is claimed, and 300 if both are. Claims
// are looked up by the row's Id, not by RewardId, which only tells whether the row has a reward.
int RankData::GetUnReceived() {
    InitRewardDatas();
    for (const ScoreReward* row : listScoreReward)
        if (rankScore >= row->Score && row->RewardId > 0 && !IsRankIdReceived(row->Id))
            return row->Score;
    return GetNextScoreReward();
}

int RankData::GetNextScoreReward() {
    InitRewardDatas();
    for (const ScoreReward* row : listScoreReward)
        if (rankScore < row->Score && row->RewardId > 0) return row->Score;
    // Past the last reward, the score of the last row is returned, so the result can be at or
    // below the player's score. It is 0 only if the table has no rows or a row itself has that
    // score.
    return listScoreReward.empty() ? 0 : listScoreReward.back()->Score;
}

// Rewards above the current score are ignored, so the result is also true if the player has not
// reached any reward.
bool RankData::IsReceivedFinish() {
    InitRewardDatas();
    return std::ranges::none_of(listScoreReward, [this](const ScoreReward* row) {
        return rankScore >= row->Score && row->RewardId >= 1 && !IsRankIdReceived(row->Id);
    });
}

int RankData::GetCurScoreConfig(int score) {
    InitRewardDatas();
    // With rows at 100, 200 and 300, both 150 and 200 find the row for 200.
    const auto row = std::ranges::lower_bound(listScoreReward, score, {}, &ScoreReward::Score);
    return row != listScoreReward.end() ? (*row)->Id : static_cast<int>(listScoreReward.size()) - 1;
}

// Compares all rows, so the table order doesn't matter. With tiers at 0, 500 and 1000, a score of
// 700 gives the tier at 500.
const RankScore* RankData::GetRankScoreConf(int score) {
    const RankScore* best = nullptr;
    RankScoreManager::ForEach([&](const RankScore* row) {
        if (row->NeedScore <= score && (!best || row->NeedScore > best->NeedScore)) best = row;
    });
    return best;
}

// The comparison is strict: with tiers at 0, 500 and 1000, a score of exactly 500 gives the tier
// at 1000.
const RankScore* RankData::GetNextRankScoreConf(int score) {
    const RankScore* next = nullptr;
    RankScoreManager::ForEach([&](const RankScore* row) {
        if (row->NeedScore > score && (!next || row->NeedScore < next->NeedScore)) next = row;
    });
    return next;
}

// Takes the highest Rank among the tiers reached, or 0 if none is.
int RankData::GetCurRank() const {
    int rank = 0;
    RankScoreManager::ForEach([&](const RankScore* row) {
        if (row->NeedScore <= rankScore) rank = std::max(rank, row->Rank);
    });
    return rank;
}

// Returns the first tier that requires at least this score, or null.
const RankScore* RankData::FindScore(int score) {
    InitRewardDatas();
    const auto row = std::ranges::find_if(
        listRankScore, [score](const RankScore* tier) { return tier->NeedScore >= score; });
    return row != listRankScore.end() ? *row : nullptr;
}

// Rounds up to a tier, unlike GetCurScoreName(): with tiers at 500 and 1000, a score of 700 gets
// the name of the tier at 1000 here and of the one at 500 there. Scores above the last tier get
// its name.
std::string RankData::GetScoreName(int score) {
    if (const RankScore* row = FindScore(score)) return row->Name;
    return listRankScore.empty() ? "" : listRankScore.back()->Name;
}

std::string RankData::GetCurScoreName(int score) {
    InitRewardDatas();
    for (auto row = listRankScore.rbegin(); row != listRankScore.rend(); ++row)
        if ((*row)->NeedScore <= score) return (*row)->Name;
    return listRankScore.empty() ? "" : listRankScore.back()->Name;
}

std::string RankData::GetRankIcon(int score) {
    const RankScore* row = FindScore(score);
    return row ? GetRankIconPath(*row) : "";
}

std::string RankData::GetRankIconPath(const RankScore& conf) {
    return UIConst::TEXTURE_ROOT + "/ui_textures/icon_rank/" + conf.RankIcon + ".png";
}

std::string RankData::GetRankRewardIcon(int rank) {
    return fmt::format("{}/rank/ramk_no{}.png", UIConst::TEXTURE_ROOT, rank);
}

std::string RankData::GetRankRewardTitleIcon(int titleId) {
    return fmt::format("{}/title/{}.png", UIConst::TEXTURE_ROOT, titleId);
}

// For a title item, the item's Value is used as the ID in the title table.
const Configs::Title* RankData::GetRankTitleByPvPRewardTitle(int itemId) {
    const Configs::ItemConf* item = ItemConfManager::Get(itemId);
    return item ? TitleManager::Get(item->Value) : nullptr;
}

// For province and city, rank 0 gives only the bare range. The overload with a region would put a
// prefix before it, as in "全省第4-20".
std::string RankData::GetPvPRewardTitleText(int rankType, int rank) {
    return rank != 0 || rankType == 0 ? GetPvPRewardTitleText(rankType, rank, "")
           : rankType == 1            ? "4-20"
           : rankType == 2            ? "4-10"
                                      : "";
}

// Places 1 to 3 are outside the default range, which starts at 4 and ends at 100 for the country,
// 20 for a province and 10 otherwise.
std::string RankData::GetPvPRewardTitleText(int rankType, int rank, const std::string& region) {
    return GetPvPRewardTitleText(rankType, rank, region, 4,
                                 rankType == 0   ? 100
                                 : rankType == 1 ? 20
                                                 : 10);
}

std::string RankData::GetPvPRewardTitleText(int rankType, int rank, const std::string& region,
                                            int min, int max) {
    // A rank other than 0 takes precedence, and min and max are then unused.
    const std::string place = rank != 0 ? fmt::to_string(rank) : fmt::format("{}-{}", min, max);
    switch (static_cast<Configs::RankType>(rankType)) {
        case Configs::RankType::RankTypeCountry:
            // Rank 3 gives "全国第3", while rank 0 gives just "4-100" with the default range. The
            // region is not used here.
            return rank != 0 ? "全国第" + place : place;
        case Configs::RankType::RankTypeProvince:
            return (region.empty() ? "全省" : region) + "第" + place;
        case Configs::RankType::RankTypeCity:
            return (region.empty() ? "全市" : region) + "第" + place;
        default:
            return "";
    }
}
