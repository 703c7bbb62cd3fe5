// Tests that the data modules and the local server agree, with the game's own content.
#include <gmock/gmock.h>

#include "config/tables/robot_numeric_conf.h"
#include "core/app.h"
#include "core/events/event_dispatcher.h"
#include "core/events/reward_events.h"
#include "core/timers/time_mgr.h"
#include "core/timers/timer_system.h"
#include "data/email_data.h"
#include "data/growth/coachs_data.h"
#include "data/growth/consumable_data.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/growth/skin_data.h"
#include "data/items_data.h"
#include "data/match/actor_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/battle_result_datas.h"
#include "data/match/chairperson_data.h"
#include "data/match/challenge_data.h"
#include "data/match/match_records.h"
#include "data/match/rank_data.h"
#include "data/match/specialty_helper.h"
#include "data/player_datas.h"
#include "data/rewards/activity_data.h"
#include "data/rewards/ad_data.h"
#include "data/rewards/chest_data.h"
#include "data/rewards/shop_datas.h"
#include "data/rewards/task_data.h"
#include "data/user_datas.h"
#include "gameserver/player.pb.h"
#include "local_server/opponents.h"
#include "match/match_content.h"
#include "net/network_screen.h"
#include "support/direct_server.h"
#include "support/online_test.h"
#include "ui/framework/ui_queue_module.h"

namespace {

// Connects the real data modules to a local server in the same process. A request stays unanswered
// until the test calls Answer(), so tests can look at the state before and after a response. The
// constructor logs the player in and answers the requests this causes, so each test starts with
// the data of a new player.
class WholeServerTest : public OnlineTest {
  protected:
    WholeServerTest() {
        app.timeMgr = std::make_shared<TimeMgr>();
        app.timerSystem = std::make_shared<TimerSystem>();
        app.uiQueueModule = std::make_shared<UIQueueModule>();
        // The content is loaded before the server is created and the player logs in, because both
        // work with the configuration tables.
        EXPECT_EQ(LoadContent(), "");
        server.emplace();
        player.Init();
        player.OnLogin();
        Answer();
    }
    ~WholeServerTest() override {
        // The tables are global. Without clearing them, later tests would find the game's content
        // instead of their own rows.
        for (Configs::Table* table : Configs::AllTables()) table->Clear();
    }
    // Lets the server answer the waiting requests and then runs the game for a moment, so that the
    // modules process the responses.
    void Answer() {
        server->Answer();
        Run(0.1);
    }

    App& app = engine::SceneObject::Create("App").AddComponent<App>();
    PlayerDatas& player = PlayerDatas::GetInstance();
    // Optional, because the server must be created in the constructor's body after the content has
    // been loaded, not with the other members.
    std::optional<DirectServer> server;
};

TEST_F(WholeServerTest, LevelDuelAndLeaderboardWorkWithTheLocalServer) {
    const ActorInfo me = player.actorData->GenActorInfo();
    EXPECT_EQ(me.nickName, "羽球新人");
    EXPECT_GT(player.actorData->GetActorProp(Configs::Attribute::AttributeStamina), 0);
    EXPECT_TRUE(me.wearEquipDic.contains(Configs::EquipPart::Racket));

    BattleLvData& levels = *player.battleLvData;
    const std::int64_t gold = player.itemDatas->GetGoldCount();
    // The task finishes when the response has been processed, so it can be checked only after
    // Answer().
    engine::Task<bool> started = levels.StartLv(1);
    Answer();
    // Done() is asked first, so that Result() is not read from an unfinished task. Without a
    // started level the remaining checks make no sense, so the test stops here.
    ASSERT_TRUE(started.Done() && started.Result());
    EXPECT_NE(player.actorData->GetRobotInfo().nickName, "");
    levels.EndLv({.result = MatchResult::Win, .selfMatchScore = 3});
    Answer();
    // Winning level 1 moves the value on to 2.
    EXPECT_EQ(levels.BestLv(), 2);
    EXPECT_GT(player.itemDatas->GetGoldCount(), gold);

    const engine::Task<bool> duel = player.userData->StartBattleReq(2);
    // The start of the duel has to be answered before its result is sent.
    Answer();
    player.battleResultDatas->SendFinishInfo({.result = MatchResult::Win, .selfMatchScore = 5});
    Answer();
    EXPECT_GT(player.rankData->rankScore, 0);
    EXPECT_FALSE(player.battleResultDatas->resultInfo.rewardList.empty());

    player.rankData->ClearRankItem();
    // With the cache emptied, this call has nothing to return and makes the module ask the server.
    // The same call after Answer() finds the item.
    player.rankData->GetRankItem(CommonProtocol::Commonshare::RANK_CUPS, 0);
    Answer();
    EXPECT_NE(player.rankData->GetRankItem(CommonProtocol::Commonshare::RANK_CUPS, 0), nullptr);
}

TEST_F(WholeServerTest, ServerAndHeadlessMatchesUseTheSameOpponents) {
    RobotNumericConfManager::ForEach([](const Configs::RobotNumericConf* row) {
        Share::RobotData sent;
        // A failure leaves just this lambda, so the remaining rows are still compared.
        ASSERT_TRUE(server::FillRobot(row->Id, sent));
        RobotData robot = FromServer(sent);
        // MakeRobot() creates opponents for matches without a server. They have no equipment,
        // clothes or trophies.
        robot.equip = robot.fashion = {};
        robot.cups = 0;
        EXPECT_TRUE(robot == MakeRobot(row->Id))
            << row->Id << ": the server and MakeRobot() differ, see robot_data.h";
    });
}

TEST_F(WholeServerTest, PlatformRewardIsGivenOnlyOnce) {
    const std::int64_t diamonds = player.itemDatas->GetDiamondCount();
    player.activityData->GetTiktokReward();
    Answer();
    const std::int64_t more = player.itemDatas->GetDiamondCount();
    EXPECT_GT(more, diamonds);
    // The second claim must leave the number of diamonds as it was after the first. It is compared
    // with `more`, not with the number at the start.
    player.activityData->GetTiktokReward();
    Answer();
    EXPECT_EQ(player.itemDatas->GetDiamondCount(), more);
    EXPECT_TRUE(player.userData->isGetTiktokReward);
}

TEST_F(WholeServerTest, NewDayUpdatesTheSignInDataDuringTheSession) {
    // This level unlocks the sign-in and all other functions.
    server->Player().Snapshot().mutable_playerlv()->set_bestlv(36);
    player.activityData->OpenSign({});
    Answer();
    // The sign-in day before the change of date, to be compared with the one after it.
    const int day = player.activityData->data->total;
    // Pretends that the server last saw the player on a much earlier day, so the next request
    // starts a new one.
    server->Player().progress.lastDay = 1;
    // The shop request has nothing to do with the sign-in. It merely gives the server an occasion
    // to notice the new day.
    player.shopDatas->ReqAllShop();
    Answer();
    // The days run from 1 to 7 and start again: 3 becomes 4, and 7 becomes 1.
    EXPECT_EQ(player.activityData->data->total, day % 7 + 1);
}

TEST_F(WholeServerTest, NewDayIsAnnouncedOnceEvenBeforeTheSignInIsUnlocked) {
    // The type has no name, so the registration below has to refer to its method through
    // decltype(days).
    struct : engine::Owner {
        void Count() { ++count; }
        int count = 0;
    } days;
    app.globalDispatcher->Register(EventsDef::ON_NEW_DAY, &days, &decltype(days)::Count);
    // Redeems an ad token directly on the server and then sends an ordinary request, whose answer
    // gives the client the chance to learn of the change.
    const auto watchAd = [&] {
        server->Player().RedeemAdToken(server->Player().CreateAdToken());
        player.shopDatas->ReqAllShop();
        Answer();
    };
    watchAd();
    // An ad watched on the same day must not be taken for a new day.
    EXPECT_EQ(days.count, 0);
    player.adData->nextResetTime -= 86400;  // simulates that the player logged in yesterday
    // The server's day has to change as well as the client's reset time, so that both sides agree
    // that a day has passed.
    server->Player().progress.lastDay = 1;
    watchAd();
    // Repeated on the same new day, to show that the event is not sent a second time.
    watchAd();
    EXPECT_EQ(days.count, 1);
    EXPECT_FALSE(player.activityData->data) << "the sign-in is still locked";
}

TEST_F(WholeServerTest, InformsThePlayerOfEveryRefusedRequest) {
    // Collects the tips. They are appended, so a tip shown twice for one request would fail the
    // comparison as well as a missing one.
    struct : NetworkScreen {
        void ShowTip(const std::string& text) override { seen += text; }
        std::string seen;
    } screen;
    NetworkScreen::Use(&screen);
    constexpr auto Free = Share::CONSUMPTION_FREE;
    constexpr auto Day = CommonProtocol::Commonshare::MISSION_DAY;
    SpecialtyHelper& drills = SpecialtyHelper::Instance();
    // Uses the ids of things the player has equipped, so that the requests refer to items the
    // modules know.
    const int racket = player.equipsData->GetCurEquipId(Configs::EquipPart::Racket);
    const int drink = player.equipsData->GetCurEquipId(Configs::EquipPart::Juice);
    // Some methods return a task. Detach() takes it over, so that it can go on after the press has
    // returned.
    const auto wait = [](auto task) { engine::Detach(std::move(task), "a press"); };
    // The shops must be loaded while the server still accepts requests. ReqBuyShopGood() sends
    // nothing for goods that the shop does not have, and then no refusal would arrive.
    player.shopDatas->ReqAllShop();
    Answer();
    // From here on, the server refuses the requests with this code.
    server->Faults().code = CommonProtocol::Commonerror::ITEM_NOT_ENOUGH;
    // Each entry stands for one action of the player and has to lead to exactly one tip. A new
    // request method should get an entry here, because nothing else makes this test cover it.
    const std::function<void()> presses[] = {
        [&] { player.activityData->Sign({}); },
        [&] { player.activityData->SignAgain("", {}); },
        [&] { player.activityData->GetTiktokReward(); },
        [&] { player.activityData->GetBilibiliEntryReward(); },
        [&] { player.activityData->GetBilibiliDesktopReward(); },
        [&] { player.chestData->OpenBoxReq(1, 1, {}); },
        [&] { player.chestData->OpenPointsBox({}); },
        [&] { player.coachData->UseCoach(1001, 1); },
        [&] { player.coachData->UpgradeCoachLevel(1, {}); },
        [&] { player.coachData->CoachStarUp(1001); },
        [&] { player.coachData->CoachTrain(1); },
        [&] { player.coachData->LotteryCoach(1, Free, {}); },
        [&] { player.coachData->SelectCoach(1001, {}); },
        [&] { player.coachData->UseReq(1001); },
        [&] { player.consumableData->UseConsumableReq(drink); },
        [&] { player.consumableData->UpgradeConsumableReq(drink); },
        [&] { player.equipsData->WearEquipReq(racket); },
        [&] { player.equipsData->UpgradeEquipLevelReq(racket); },
        [&] { player.exericeData->UpgradeLv({}); },
        [&] { player.skinData->SendEquipFashionRequest({}); },
        [&] { player.emailData->GetEmailList(); },
        [&] { player.emailData->ReadMail(1); },
        [&] { player.emailData->ReceiveMail(1); },
        [&] { player.emailData->ReceiveAllMail(); },
        [&] { player.emailData->DeleteMailList(1); },
        [&] { player.emailData->DeleteAllReadMail(); },
        [&] { player.rankData->ReGetRankList({}, 1, 1, {}); },
        [&] { player.rankData->GetRankBeyond({}); },
        [&] { player.rankData->ChangeRegionReq(true, {}); },
        [&] { player.rankData->ClaimRankRewardReq(1); },
        [&] { player.rankData->ClaimAllRankRewardReq(); },
        [&] { player.shopDatas->ReqAllShop(); },
        [&] { player.shopDatas->ReqBuyShopGood(1, 1); },
        [&] { player.shopDatas->ReqBuyShopGoodWithGoodsId(1); },
        [&] { player.shopDatas->ReqAdBuyShopGood(1, "", {}); },
        [&] { player.shopDatas->BuySeveral({}, 1, {}); },
        [&] { player.shopDatas->ReqRefreshShop(1); },
        [&] { player.shopDatas->ReceiveGiftReward(1); },
        [&] { player.taskData->GetMissionList(Day, {}); },
        [&] { player.taskData->ReceiveMissionReward(Day, 1, {}); },
        [&] { player.taskData->ReceiveActivityReward(Day, {}); },
        [&] { player.userData->ReqSelectSex(0); },
        [&] { wait(player.userData->SetTitleRsp(1)); },
        [&] { wait(player.userData->SetAvatarRsp(1)); },
        [&] { wait(player.userData->GetTitlesReq()); },
        [&] { wait(player.userData->GetAvatarsReq()); },
        [&] { wait(player.userData->StartBattleReq(2)); },
        [&] { wait(player.battleLvData->StartLv(1)); },
        [&] { player.battleLvData->SweepLv(1, 1, {}); },
        [&] { player.battleResultDatas->ReqDoubleReward(""); },
        [&] { player.challengeData->StartFloor({}); },
        [&] { player.chairpersonData->StartChallenge({}); },
        [&] { drills.OpenUISpecialty(); },
        [&] { drills.StarTutorLevel(1, Free); },
        [&] { drills.QuickBattle(1, Free, 1, {}); },
        [&] { drills.OpenShopView(); },
    };
    for (const auto& press : presses) {
        // Cleared for each press, so that a failure names the requests of the press that caused
        // it.
        server->requestNames.clear();
        press();
        Answer();
        EXPECT_EQ(screen.seen, "没有成功，请稍后再试")
            << testing::PrintToString(server->requestNames);
        // Without this, the next comparison would still contain the previous tip.
        screen.seen.clear();
    }
    // Answer() is deliberately not called. The run of 10.1 s has to outlast the time that the
    // client waits for a response.
    wait(UserDatas::GetTitlesReq());
    Run(10.1);
    EXPECT_EQ(screen.seen, "没有成功，请稍后再试") << "a missing response must be reported too";
    // The screen is a local variable, so it must be unregistered before the test ends and destroys
    // it.
    NetworkScreen::Use(nullptr);
}

}  // namespace
