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

using Battle::ReportBattle3Req, Battle::ReportBattle3Rsp;

namespace {

RankData& Ranks() {
    return *Datas().rankData;
}

}  // namespace

void BattleResultDatas::ResendResult() {
    ReportBattle3Req stored;
    if (!storedResult_.Load(stored)) return;
    AskQuietly(Server().Battle().ReportBattle3(stored), [this](const ReportBattle3Rsp& answer) {
        storedResult_.OnResponse(answer.code());
        if (answer.code() == Code{}) Ranks().SyncRankScore(answer.rankscore());
    });
}

void BattleResultDatas::SendFinishInfo(const MatchReport& report) {
    resultInfo = ResultInfo(report);
    const ReportBattle3Req request = MakeDuelEndRequest(report);
    storedResult_.Store(request);
    AskQuietly(Server().Battle().ReportBattle3(request),
               [this](const ReportBattle3Rsp& answer) { OnFinishReq(answer); });
}

void BattleResultDatas::OnFinishReq(const ReportBattle3Rsp& answer) {
    storedResult_.OnResponse(answer.code());
    engine::Log::Warning("Duel", "OnFinishReq = {}", ToJson(answer));
    if (answer.code() == Code{}) {
        Ranks().SyncRankScore(answer.rankscore());
        resultInfo.rankScoreChange = answer.rankscorechange();
        resultInfo.rivalScore = answer.rivalscore();
        resultInfo.rivalScoreChange = answer.rivalscorechange();
    } else {  // the server has refused the result and sent no scores
        resultInfo.rivalScore = Datas().userData->opponentPlayerScore;
    }
    resultInfo.rankScore = Ranks().rankScore;
    resultInfo.ratingScore = answer.battlescore();
    resultInfo.isNewRecord = answer.isnewrecord();
    SettlementScoreConfManager::ForEach([&](const Configs::SettlementScoreConf* row) {
        const auto counted = answer.record().find(row->Id);
        if (counted != answer.record().end())
            resultInfo.recordList.push_back({.id = row->Id, .data = counted->second});
    });
    resultInfo.rewardList = ItemsData::ConvertToReawrd(answer.reward());
    UIResultScore::Open();
}

void BattleResultDatas::ReqDoubleReward(const std::string& adToken) {
    Ask(Server().Battle().DoubleReward(adToken), [](const Battle::DoubleRewardRsp& answer) {
        std::vector<RewardItem> rewards = ItemsData::ConvertToReawrd(answer.reward());
        UIRewardList::ShowPrizeList(rewards, "额外获得");
    });
}
