/*
 * Checks how leaderboard pages are requested, stored and cleared, and how a score maps to rewards
 * and tiers. A test asks for an entry, which makes RankData send a page request, and then plays
 * the server by passing a response to Receive(). That response names neither the list nor the
 * page, so the matching request must be running when it arrives. The score tests use the two small
 * tables that the constructor loads, because the base fixture empties the tables first.
 */
#include "data/match/rank_data.h"

#include "config/tables/rank_score.h"
#include "config/tables/score_reward.h"
#include "core/events/rank_events.h"
#include "core/utils/time_util.h"
#include "data/player_test.h"
#include "engine/files/digest.h"
#include "gameserver/player.pb.h"
#include "gameserver/rank.pb.h"

namespace {

using namespace CommonProtocol::Commonshare;

class RankDataTest : public PlayerTest {
  protected:
    RankDataTest() {
        // Row 3 has zeros where the others have 5 and 1, which makes 70 a threshold without a
        // reward. The ids jump to 70 so that one claim falls into the second 64-bit word of the
        // records.
        LoadRows<ScoreRewardManager>(
            "1,20,5,1,,,,,\n2,50,5,1,,,,,\n3,70,0,0,,,,,\n70,100,5,1,,,,,\n");
        LoadRows<RankScoreManager>(
            "1,1,,,0,,A,,a,,,,,\n2,2,,,100,,B,,b,,,,,\n3,3,,,200,,C,,c,,,,,\n");
        ranks.OnLogin();
        ranks.ClearRankItem();  // the panel calls this when it opens
    }
    void Answer(int total, int first, int last) {
        Rank::GetRankListRsp response;
        response.set_total(total);
        for (int rank = first; rank <= last; ++rank) response.add_ranks()->set_rank(rank);
        Receive(response);
    }

    RankData& ranks = *player.rankData;
};

TEST_F(RankDataTest, RequestsAPageWhenOneOfItsEntriesIsNeeded) {
    // The index counts from 0 but ranks count from 1, so index 23 is rank 24. With 10 entries per
    // page, that rank is on the page that starts at 21.
    EXPECT_EQ(ranks.GetRankItem(RANK_CUPS_CITY, 23), nullptr);
    EXPECT_THAT(lastRequest->ToString(), testing::HasSubstr(R"("start":21,"num":10)"));
    ranks.GetRankItem(RANK_CUPS_CITY, 24);
    ranks.GetRankItem(RANK_CUPS_CITY, 3);  // not requested yet, because another request is running
    EXPECT_EQ(TakeRequests(), "GetRankListReq ");
    Answer(25, 21, 25);
    ASSERT_NE(ranks.GetRankItem(RANK_CUPS_CITY, 23), nullptr);
    EXPECT_EQ(ranks.GetRankItem(RANK_CUPS_CITY, 23)->rank(), 24);
    // Index 25 would be rank 26, beyond the total of 25, so the result is null and no request
    // follows.
    EXPECT_EQ(ranks.GetRankItem(RANK_CUPS_CITY, 25), nullptr);
    EXPECT_EQ(TakeRequests(), "");

    ranks.GetRankItem(RANK_CUPS_CITY, 3);
    Answer(25, 1, 10);
    EXPECT_EQ(ranks.GetRankItem(RANK_CUPS_CITY, 3)->rank(), 4);
    EXPECT_EQ(ranks.GetRankList3(RANK_CUPS_CITY, 1).rank(), 2);
    const RankItem missing = ranks.GetRankList3(RANK_CUPS, 2);
    EXPECT_EQ(missing.rank(), 3);
    EXPECT_EQ(engine::FromBase64(missing.name()), "虚位以待");
}

TEST_F(RankDataTest, LimitsTheLengthOfALeaderboard) {
    ranks.GetRankItem(RANK_CUPS, 0);
    // Taken as it stands, this total would describe a list of over two billion entries.
    Answer(std::numeric_limits<int>::max(), 1, 10);
    EXPECT_LE(ranks.GetRankTypeData(RANK_CUPS).total, 10'000);
}

TEST_F(RankDataTest, RequestsARefusedPageAgain) {
    ranks.GetRankItem(RANK_CUPS, 0);
    Rank::GetRankListRsp refusal;
    refusal.set_code(static_cast<Code>(1));
    Receive(refusal);
    // The refusal must end the running request and leave the page unloaded, otherwise this call
    // would send nothing.
    ranks.GetRankItem(RANK_CUPS, 0);
    EXPECT_EQ(TakeRequests(), "GetRankListReq GetRankListReq ");
}

TEST_F(RankDataTest, ChangeOfRegionClearsOnlyTheRegionalLists) {
    for (const RankType type : {RANK_CUPS, RANK_CUPS_PROVINCE, RANK_CUPS_CITY, RANK_WIN_WEEK}) {
        // Only one request runs at a time, so each list needs its answer before the next one is
        // asked for.
        ranks.GetRankItem(type, 0);
        Answer(10, 1, 10);
    }
    ranks.ClearRegionDataRankItem();
    // Drops the four loading requests, so that the last check counts only the new one for the
    // province.
    TakeRequests();
    EXPECT_NE(ranks.GetRankItem(RANK_CUPS, 0), nullptr);
    EXPECT_NE(ranks.GetRankItem(RANK_WIN_WEEK, 0), nullptr);
    EXPECT_EQ(ranks.GetRankItem(RANK_CUPS_PROVINCE, 0), nullptr);
    EXPECT_EQ(TakeRequests(), "GetRankListReq ");
}

TEST_F(RankDataTest, FindsTheNextUnclaimedReward) {
    RecordEvent("claimed", EventsDef::ON_RANK_ITEM_REWARD_RECORD);
    ranks.SyncRankScore(60);
    EXPECT_EQ(ranks.GetUnReceived(), 20);
    // Above 60 the next threshold is 70, but that row is skipped because it has no reward.
    EXPECT_EQ(ranks.GetNextScoreReward(), 100);
    Rank::ClaimRankRewardRsp response;
    for (const int id : {1, 2, 70}) {
        // Before the last claim, the rewards at 20 and 50 are taken. Nothing is left within a
        // score of 60, so the result is true although the reward at 100 is still open.
        EXPECT_EQ(ranks.IsReceivedFinish(), id == 70);
        response.set_reward_id(id);
        ranks.ClaimRankRewardReq(id);
        Receive(response);
        EXPECT_TRUE(ranks.IsRankIdReceived(id));
    }
    EXPECT_EQ(TakeLog(), "claimed:1 claimed:2 claimed:70 ");
    // Id 70 is 64 + 6, so its claim is bit 6 of word 1.
    EXPECT_EQ(ranks.records[1], std::uint64_t{1} << 6);
    EXPECT_EQ(ranks.GetUnReceived(), 100);
    EXPECT_EQ(ranks.GetCurScoreConfig(51), 3);
    // For a score above all rows of the table, the function returns the number of rows minus 1.
    EXPECT_EQ(ranks.GetCurScoreConfig(101), 3);

    Player::EnterMainViewRsp snapshot;
    (*snapshot.mutable_rankrewardrecord())[1] = 64;
    const std::string bytes = snapshot.SerializeAsString();
    // Comparing the exact bytes reveals a changed field number or type, which a round trip through
    // the same message class would not.
    EXPECT_EQ(bytes, std::string("\xBA\x01\x04\x08\x01\x10\x40", 7));
}

TEST_F(RankDataTest, FindsTheTierOfAScore) {
    struct Case {
        int score, tier, next;
        std::string name, current, icon;
    };
    // The functions round differently. For 150, GetScoreName() and GetRankIcon() go up to the tier
    // at 200, while GetCurScoreName() goes down to the one at 100. Above the table, the name stays
    // at the last tier but the icon path is empty. Below it, GetCurScoreName() gives the last
    // name, "C".
    for (const auto& [score, tier, next, name, current, icon] : {Case{-1, 0, 1, "A", "C", "a"},
                                                                 {0, 1, 2, "A", "A", "a"},
                                                                 {150, 2, 3, "C", "B", "c"},
                                                                 {200, 3, 0, "C", "C", "c"},
                                                                 {900, 3, 0, "C", "C", ""}}) {
        const auto idOf = [](const Configs::RankScore* row) { return row ? int(row->Id) : 0; };
        EXPECT_EQ(idOf(RankData::GetRankScoreConf(score)), tier) << score;
        EXPECT_EQ(idOf(RankData::GetNextRankScoreConf(score)), next) << score;
        EXPECT_EQ(ranks.GetScoreName(score), name) << score;
        EXPECT_EQ(ranks.GetCurScoreName(score), current) << score;
        EXPECT_EQ(ranks.GetRankIcon(score),
                  icon.empty() ? "" : "AssetRaw/Texture/ui_textures/icon_rank/" + icon + ".png");
        ranks.rankScore = score;
        EXPECT_EQ(ranks.GetCurRank(), tier) << score;
    }
}

TEST_F(RankDataTest, DescribesWhichRanksGetAReward) {
    EXPECT_EQ(RankData::GetPvPRewardTitleText(0, 2), "全国第2");
    // Rank 0 asks for the range of places instead of a single one. Its default end depends on the
    // area: 100 for the country, 10 for a city.
    EXPECT_EQ(RankData::GetPvPRewardTitleText(0, 0), "4-100");
    EXPECT_EQ(RankData::GetPvPRewardTitleText(2, 0), "4-10");
    EXPECT_EQ(RankData::GetPvPRewardTitleText(3, 1), "");
    EXPECT_EQ(RankData::GetPvPRewardTitleText(1, 1, "浙江"), "浙江第1");
    EXPECT_EQ(RankData::GetPvPRewardTitleText(2, 0, ""), "全市第4-10");
    EXPECT_EQ(RankData::GetPvPRewardTitleText(1, 0, "", 4, 20), "全省第4-20");
    EXPECT_EQ(RankData::GetPvPRewardTitleText(0, 0, "", 4, 50), "4-50");

    const std::int64_t now = TimeUtil::Stamp_NowDateTime();
    // Minutes are cut off, not rounded. The extra 59 also keep the result stable if the clock
    // moves on between the two calls.
    EXPECT_EQ(RankData::GetResetTime(now + 2 * 86400 + 5 * 3600 + 59 * 60), "2天5小时");
    EXPECT_EQ(RankData::GetResetTime(now - 1), "");
}

}  // namespace
