// Rules for leaderboards, and for the rewards that players get when they reach a score.
#include <algorithm>
#include <cmath>
#include <fstream>

#include "config/tables/pvp_rank_reward.h"
#include "config/tables/score_reward.h"
#include "engine/files/digest.h"
#include "gameserver/player.pb.h"
#include "gameserver/rank.pb.h"
#include "local_server/content.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

using CommonProtocol::Commonshare::RANK_CUPS;
using CommonProtocol::Commonshare::RANK_CUPS_CITY;
using CommonProtocol::Commonshare::RANK_CUPS_PROVINCE;
using CommonProtocol::Commonshare::RankItem;

namespace server {
namespace {

constexpr int PlayerCount = 1000;

// Returns how many trophies the leaderboard shows for a player that the server has invented.
// `place` starts with 0 for the best one. The best are far apart, the others close together.
//
// The number grows with each day on which the real player has played, but more and more slowly, so
// that the real player can overtake them all. Calendar days are not used, because a wrong clock
// could make the numbers too high to reach.
int TrophiesOf(int place, int daysPlayed) {
    const double firstDayTrophies = 1.5 * (PlayerCount - place) + 1400.0 / (place + 1);
    return static_cast<int>(firstDayTrophies * std::cbrt(std::max(daysPlayed, 1)));
}

// Adds invented players until the leaderboard has PlayerCount entries. The JSON file contains only
// the best ones.
void AddOtherPlayers(google::protobuf::RepeatedPtrField<RankItem>& ranks) {
    constexpr int AvatarCount = 20;
    static const std::vector<std::string> names = [] {
        std::vector<std::string> read;
        std::ifstream file(InContent("AssetRaw/Config/txt/AINickName.txt"));
        for (std::string name; std::getline(file, name);) read.push_back(engine::ToBase64(name));
        return read;
    }();
    if (names.empty()) return;
    for (int i = ranks.size(); i < PlayerCount; ++i) {
        RankItem& player = *ranks.Add();
        player.set_pid(3000000 + i);
        player.set_name(names[static_cast<std::size_t>(i) % names.size()]);
        player.mutable_avatar()->set_avatarid(i % AvatarCount + 1);
        player.mutable_title()->set_title(1);
    }
}

// Returns whether the player's city is also a province. The game then shows only one leaderboard
// for both, with the rewards of the city.
bool IsCityAProvince(const Player::EnterMainViewRsp& player) {
    return player.regiondata().province() == player.regiondata().city();
}

// Places the player among the others, and returns the requested part of the leaderboard.
template <class Request>
Code GetRanks(PlayerAccount& account, const Request& request,
              typename Request::Response& response) {
    const Player::EnterMainViewRsp& player = account.Snapshot();
    const Rank::GetRankListRsp& others = account.State<Rank::GetRankListRsp>();
    *response.mutable_regiondata() = player.regiondata();
    response.set_resettime(NextWeekStart());
    google::protobuf::RepeatedPtrField<RankItem>& ranks = *response.mutable_ranks();
    ranks = others.ranks();
    AddOtherPlayers(ranks);
    const int daysPlayed = account.progress.daysPlayed;
    for (int i = 0; i < ranks.size(); ++i) ranks[i].set_score(TrophiesOf(i, daysPlayed));
    // The leaderboard of a province shows every second player of the country, that of a city every
    // third.
    const bool isProvince = request.ranktype() == RANK_CUPS_PROVINCE;
    const bool isCity =
        request.ranktype() == RANK_CUPS_CITY || (isProvince && IsCityAProvince(player));
    const int fraction = isCity ? 3 : isProvince ? 2 : 1;
    int index = 0;
    ranks.erase(std::remove_if(ranks.begin(), ranks.end(),
                               [&](const auto&) { return index++ % fraction != 0; }),
                ranks.end());
    RankItem& self = *ranks.Add();
    self.set_pid(account.pid);
    self.set_name(player.nick());
    *self.mutable_avatar() = player.avatar();
    *self.mutable_title() = player.title();
    self.set_score(player.playerdata().rankscore());
    std::stable_sort(ranks.begin(), ranks.end(),
                     [](const auto& a, const auto& b) { return a.score() > b.score(); });
    for (int i = 0; i < ranks.size(); ++i) {
        ranks[i].set_rank(i + 1);
        if (ranks[i].pid() == account.pid) *response.mutable_self() = ranks[i];
    }
    response.set_total(ranks.size());
    const int first = std::clamp(request.start(), 1, ranks.size() + 1) - 1;
    const int last = first + std::clamp(request.num(), 0, ranks.size() - first);
    ranks.DeleteSubrange(last, ranks.size() - last);
    ranks.DeleteSubrange(0, first);
    return SUCCESS;
}

// Marks a reward as claimed, with one bit per reward. Returns false if the reward is not available.
bool MarkClaimed(Player::EnterMainViewRsp& player, const Configs::ScoreReward& reward) {
    std::uint64_t& bits = (*player.mutable_rankrewardrecord())[reward.Id / 64];
    const std::uint64_t bit = std::uint64_t{1} << reward.Id % 64;
    if (bits & bit || player.playerdata().rankscoremax() < reward.Score) return false;
    bits |= bit;
    return true;
}

template <class Response>
void Give(PlayerAccount& account, const std::vector<int>& items, const std::vector<int>& counts,
          Response& response) {
    for (const auto& item : account.GiveMerged(items, counts, "rank_reward"))
        *response.add_rewards() = account.DescribeChange(item);
}

Code ClaimReward(PlayerAccount& account, const Rank::ClaimRankRewardReq& request,
                 Rank::ClaimRankRewardRsp& response) {
    const Configs::ScoreReward* reward = Row<ScoreRewardManager>(request.rewardid());
    response.set_reward_id(request.rewardid());
    if (!reward || !MarkClaimed(account.Snapshot(), *reward)) return MISS_DATA;
    Give(account, reward->RewardIds, reward->RewardNums, response);
    return SUCCESS;
}

Code ClaimAll(PlayerAccount& account, const Rank::ClaimAllRankRewardReq&,
              Rank::ClaimAllRankRewardRsp& response) {
    std::vector<int> items, counts;
    for (const Configs::ScoreReward* reward : Rows<ScoreRewardManager>()) {
        if (!MarkClaimed(account.Snapshot(), *reward)) continue;
        (*response.mutable_record())[reward->Id / 64] |= std::uint64_t{1} << reward->Id % 64;
        items.insert(items.end(), reward->RewardIds.begin(), reward->RewardIds.end());
        counts.insert(counts.end(), reward->RewardNums.begin(), reward->RewardNums.end());
    }
    Give(account, items, counts, response);
    return SUCCESS;
}

Code GetRecord(PlayerAccount& account, const Rank::GetRankRewardRecordReq&,
               Rank::GetRankRewardRecordRsp& response) {
    *response.mutable_record() = account.Snapshot().rankrewardrecord();
    Rank::GetRankListReq firstTen;
    firstTen.set_start(1);
    firstTen.set_num(10);
    Rank::GetRankListRsp list;
    GetRanks(account, firstTen, list);
    *response.mutable_ranks() = list.ranks();
    *response.mutable_self() = list.self();
    response.set_beyond(static_cast<float>(list.total() - list.self().rank()) /
                        static_cast<float>(list.total()));
    return SUCCESS;
}

}  // namespace

void RewardRanks(PlayerAccount& account) {
    const std::int64_t week = WeekOf(ServerTime());
    const std::int64_t lastWeek = std::exchange(account.progress.lastWeek, week);
    if (lastWeek == 0 || lastWeek == week || account.Snapshot().playerdata().rankscore() == 0)
        return;
    for (const auto& [type, name] :
         {std::pair(RANK_CUPS, "全国"), {RANK_CUPS_PROVINCE, "全省"}, {RANK_CUPS_CITY, "全市"}}) {
        if (type == RANK_CUPS_PROVINCE && IsCityAProvince(account.Snapshot())) continue;
        Rank::GetRankListReq request;
        request.set_ranktype(type);
        Rank::GetRankListRsp list;
        GetRanks(account, request, list);
        const int rank = list.self().rank();
        const auto* const reward =
            First<PvpRankRewardManager>([&, type = type](const Configs::PvpRankReward& row) {
                return static_cast<int>(row.RankType) == type && row.MinRank <= rank &&
                       rank <= row.MaxRank;
            });
        if (reward)
            SendMail(account, fmt::format("{}第{}名的赛季奖励", name, rank),
                     {reward->Item1Id, reward->Item2Id, reward->Item3Id, reward->Item4Id,
                      reward->Item5Id, reward->GloryTitle},
                     {reward->Item1Num, reward->Item2Num, reward->Item3Num, reward->Item4Num,
                      reward->Item5Num, 1});
    }
}

void Rules::AddRanks() {
    Register(GetRanks<Rank::GetRankListReq>);
    Register(GetRanks<Rank::GetRankList2Req>);
    Register(ClaimReward);
    Register(ClaimAll);
    Register(GetRecord);
}

}  // namespace server
