// The player's rank in duels: the score with its rewards, and the leaderboards. A leaderboard is
// received in pages; each page is requested when one of its entries is first needed.
//
//   const RankData::RankItem* row = ranks.GetRankItem(type, index);  // null: not received yet
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "data/data_module.h"

enum class RankListType : int { None, Week, Friend, Nation };
enum class RankListLocationType : int { None, Nation, Province, City };

namespace CommonProtocol::Commonshare {
class RankItem;
enum RankType : int;
}  // namespace CommonProtocol::Commonshare
namespace Configs {
struct PvpRankReward;
struct RankScore;
struct ScoreReward;
struct Title;
}  // namespace Configs
namespace Rank {
class ClaimAllRankRewardRsp;
class ClaimRankRewardRsp;
class GetRankListRsp;
}  // namespace Rank
namespace Share {
class RegionData;
}

class RankData : public DataModule {
  public:
    using RankItem = CommonProtocol::Commonshare::RankItem;
    using RankType = CommonProtocol::Commonshare::RankType;
    using Done = std::function<void()>;

    struct RankTypeData {
        RankTypeData();
        ~RankTypeData();

        std::unique_ptr<RankItem> myRankItem;  // null until the server has sent it
        // The entries received so far, by index.
        std::map<int, std::unique_ptr<RankItem>> rankItems;
        int total = 0;                                  // -1: unknown
        std::int64_t resetTime = 0;                     // seconds since 1970
        std::unique_ptr<Share::RegionData> regionData;  // null: unknown

        void Clear();
    };
    struct {
        RankTypeData WeekRankData, CountryRankData, ProvinceRankData, CityRankData;
    } allRankData;

    static constexpr int onceReqRankCount = 10;

    // Which rewards are claimed: for each of them, bit id % 64 is set in records[id / 64].
    std::map<int, std::uint64_t> records;
    int rankScore = 0;
    int hisRankScore = 0;  // the highest score that the player has ever had
    float beyond = 0;      // the share of players who have a lower score
    // The rewards for scores, sorted by rising score.
    std::vector<const Configs::ScoreReward*> listScoreReward;
    std::vector<const Configs::RankScore*> listRankScore;
    std::vector<const Configs::PvpRankReward*> listRankRewardCountry, listRankRewardProvince,
        listRankRewardCity, listRankRewardWeek;

    void OnLogin() override { InitRewardDatas(); }
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;

    // The functions below are about the leaderboards. Indices begin at 0.
    RankTypeData& GetRankTypeData(RankType rankType);
    const RankItem* GetRankItem(RankType rankType, int index);
    // Returns an entry, or a placeholder if the entry was not received yet.
    RankItem GetRankList3(RankType rankType, int index);
    static RankItem makeEmptyRankItem(int index);
    // Despite its name, returns true if the index is beyond the last entry.
    bool isIndexInTotal(RankType rankType, int index);
    void RequestRankList(RankType rankType, int index);
    bool GetRankList(RankType rankType, int start, int num);
    void ReGetRankList(RankType rankType, int start, int num, Done callback);
    void GetRankListResetTime(RankType rankType, Done callback);
    void ClearRankItem();
    void ClearRegionDataRankItem();  // called after a change of the player's region
    // The server has located the player in another region. Accepts or declines the change to this
    // region. If the server refuses, `callback` is not called.
    void ChangeRegionReq(bool change, Done callback);
    static RankType GetRankType(RankListType type, RankListLocationType location);
    static std::string GetResetTime(std::int64_t time);
    void GetRankBeyond(Done callback);
    void OnlyGetRankBeyond();

    // The functions below are about the player's score and its rewards.
    void SyncRankScore(int score);
    void SyncHisMaxScore(int score) { hisRankScore = score; }
    void GetRankRewardRecordReq();
    void ClaimRankRewardReq(int rewardId);
    void ClaimAllRankRewardReq();
    bool IsRankIdReceived(int rewardId) const;
    int GetUnReceived();       // returns the score of the next unclaimed reward
    int GetNextScoreReward();  // returns the score of the next reward above the player's score
    bool IsReceivedFinish();
    // Returns the ID of the first row of the table ScoreReward that requires at least this score.
    // If there is none, returns the number of rows minus 1.
    int GetCurScoreConfig(int score);

    // The functions below find the tier (rank) of a score. GetRankScoreConf() returns null below
    // the first tier, GetNextRankScoreConf() returns null on the last one.
    static const Configs::RankScore* GetRankScoreConf(int score);
    static const Configs::RankScore* GetNextRankScoreConf(int score);
    int GetCurRank() const;
    std::string GetScoreName(int score);
    std::string GetCurScoreName(int score);

    // The functions below return images and texts.
    std::string GetRankIcon(int score);
    static std::string GetRankIcon(const Configs::RankScore& conf) { return GetRankIconPath(conf); }
    static std::string GetRankIconPath(const Configs::RankScore& conf);
    static std::string GetRankRewardIcon(int rank);
    static std::string GetRankRewardTitleIcon(int titleId);
    static const Configs::Title* GetRankTitleByPvPRewardTitle(int itemId);
    // Return a text that names the places on a leaderboard that get the same reward. If `rank` is
    // 0, these are the places from `min` to `max`.
    static std::string GetPvPRewardTitleText(int rankType, int rank);
    static std::string GetPvPRewardTitleText(int rankType, int rank, const std::string& region);
    static std::string GetPvPRewardTitleText(int rankType, int rank, const std::string& region,
                                             int min, int max);

  private:
    void InitRewardDatas();
    void InitPvPRewardConfig();
    const Configs::RankScore* FindScore(int score);
    void SetRankList(RankTypeData& list, int start, const Rank::GetRankListRsp& response);
    void ClaimRankRewardRsp(const Rank::ClaimRankRewardRsp& response);
    void ClaimAllRankRewardRsp(const Rank::ClaimAllRankRewardRsp& response);

    // The keys of the leaderboard pages that were received, and of those that were requested.
    std::set<int> downloadIndexs_, requestingIndexs_;
    bool isRewardInit_ = false;
};
