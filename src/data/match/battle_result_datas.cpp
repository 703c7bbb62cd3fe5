/*
 * Reports a finished duel and collects in resultInfo what the result panel needs. SendFinishInfo()
 * fills it from the local report, and OnFinishReq() completes it from the response before it opens
 * the panel. OnResult(), which the header passes to `results`, hands the new rank score to
 * rankData.
 */
#include "data/match/battle_result_datas.h"

#include "config/tables/settlement_score_conf.h"
#include "data/items_data.h"
#include "data/match/match_records.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/tasks/log.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "net/messages/json.h"
#include "ui/panels/match.h"
#include "ui/panels/rewards.h"

using Battle::ReportBattle3Rsp;

void BattleResultDatas::SendFinishInfo(const MatchReport& report) {
    // Replaces the whole struct, so the records and rewards of the previous duel are gone before
    // OnFinishReq() appends new ones.
    resultInfo = ResultInfo(report);
    results.Send(MakeDuelEndRequest(report),
                 [this](const ReportBattle3Rsp& response) { OnFinishReq(response); });
}

void BattleResultDatas::OnResult(const ReportBattle3Rsp& response) {
    if (response.code() == Code{}) Datas().rankData->SyncRankScore(response.rankscore());
}

void BattleResultDatas::OnFinishReq(const ReportBattle3Rsp& response) {
    engine::Log::Warning("Duel", "OnFinishReq = {}", ToJson(response));
    if (response.code() == Code{}) {
        resultInfo.rankScoreChange = response.rankscorechange();
        resultInfo.rivalScore = response.rivalscore();
        resultInfo.rivalScoreChange = response.rivalscorechange();
    } else {  // the server has refused the result and sent no scores
        // Both score changes keep the 0 that they have had since SendFinishInfo().
        resultInfo.rivalScore = Datas().userData->opponentPlayerScore;
    }
    resultInfo.rankScore = Datas().rankData->rankScore;
    resultInfo.ratingScore = response.battlescore();
    resultInfo.isNewRecord = response.isnewrecord();
    // Going through the table instead of the response gives the lines the order of the table. Rows
    // without a count in the response get no line.
    SettlementScoreConfManager::ForEach([&](const Configs::SettlementScoreConf* row) {
        const auto counted = response.record().find(row->Id);
        if (counted != response.record().end())
            resultInfo.recordList.push_back({.id = row->Id, .data = counted->second});
    });
    resultInfo.rewardList = ItemsData::ConvertToReawrd(response.reward());
    UIResultScore::Open();
}

void BattleResultDatas::ReqDoubleReward(const std::string& adToken) {
    Ask(Server().Battle().DoubleReward(adToken), [](const Battle::DoubleRewardRsp& response) {
        std::vector<RewardItem> rewards = ItemsData::ConvertToReawrd(response.reward());
        UIRewardList::ShowPrizeList(rewards, "额外获得");
    });
}
