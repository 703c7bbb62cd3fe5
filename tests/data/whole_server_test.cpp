// The modules beside the real local server and the game's content: that both speak of the same.
#include <gmock/gmock.h>

#include "core/app.h"
#include "core/events/event_dispatcher.h"
#include "core/timers/time_mgr.h"
#include "core/timers/timer_system.h"
#include "data/growth/actor_data.h"
#include "data/items_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/battle_result_datas.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "data/rewards/activity_data.h"
#include "data/rewards/chest_data.h"
#include "data/rewards/shop_datas.h"
#include "data/user_datas.h"
#include "match/headless/match_content.h"
#include "support/direct_server.h"
#include "support/online_test.h"
#include "ui/framework/ui_queue_module.h"

namespace {

class WholeServerTest : public OnlineTest {
  protected:
    WholeServerTest() {
        app.timeMgr = std::make_shared<TimeMgr>();
        app.timerSystem = std::make_shared<TimerSystem>();
        app.uiQueueModule = std::make_shared<UIQueueModule>();
        EXPECT_EQ(LoadContent(), "");
        server.emplace();
        player.Init();
        player.OnLogin();
        Answer();
    }
    ~WholeServerTest() override {
        for (Configs::Table* table : Configs::AllTables()) table->Clear();
    }
    void Answer() {
        server->Answer();
        Run(0.1);
    }

    App& app = engine::SceneObject::Create("App").AddComponent<App>();
    PlayerDatas& player = PlayerDatas::GetInstance();
    std::optional<DirectServer> server;
};

TEST_F(WholeServerTest, AnEveningOfMatches) {
    const ActorInfo me = player.actorData->GenActorInfo();
    EXPECT_EQ(me.nickName, "羽球新人");
    EXPECT_GT(player.actorData->GetActorProp(Configs::Attribute::AttributeStamina), 0);
    EXPECT_TRUE(me.wearEquipDic.contains(Configs::EquipPart::Racket));

    BattleLvData& levels = *player.battleLvData;
    const std::int64_t gold = player.itemDatas->GetGoldCount();
    engine::Task<bool> started = levels.StartLv(1);
    Answer();
    ASSERT_TRUE(started.Done() && started.Result());
    EXPECT_NE(player.actorData->GetRobotInfo().nickName, "");
    levels.EndLv({.result = MatchResult::Win, .selfMatchScore = 3});
    Answer();
    EXPECT_EQ(levels.BestLv(), 2);
    EXPECT_GT(player.itemDatas->GetGoldCount(), gold);

    const engine::Task<bool> duel = player.userData->StartBattleReq(2);
    Answer();
    player.battleResultDatas->SendFinishInfo({.result = MatchResult::Win, .selfMatchScore = 5});
    Answer();
    EXPECT_GT(player.rankData->rankScore, 0);
    EXPECT_FALSE(player.battleResultDatas->resultInfo.rewardList.empty());

    player.rankData->ClearRankItem();
    player.rankData->GetRankItem(CommonProtocol::Commonshare::RANK_CUPS, 0);
    Answer();
    EXPECT_NE(player.rankData->GetRankItem(CommonProtocol::Commonshare::RANK_CUPS, 0), nullptr);
}

TEST_F(WholeServerTest, APlatformsRewardIsGivenOnce) {
    const std::int64_t diamonds = player.itemDatas->GetDiamondCount();
    player.activityData->GetTiktokReward();
    Answer();
    const std::int64_t more = player.itemDatas->GetDiamondCount();
    EXPECT_GT(more, diamonds);
    player.activityData->GetTiktokReward();
    Answer();
    EXPECT_EQ(player.itemDatas->GetDiamondCount(), more);
    EXPECT_TRUE(player.userData->isGetTiktokReward);
}

TEST_F(WholeServerTest, ADayMayBeginWhileHePlays) {
    server->Player().notes["beaten"] = 35;  // all is open
    player.activityData->OpenSign({});
    Answer();
    const int day = player.activityData->data->total();
    server->Player().notes["day"] = 1;
    player.shopDatas->ReqAllShop();
    Answer();
    EXPECT_EQ(player.activityData->data->total(), day % 7 + 1);
}

}  // namespace
