// Tests when the player sees a message about a refused request: after a tap, but not when a page
// updates itself.
#include <gmock/gmock.h>

#include "core/automatic_action.h"
#include "core/events/dispatch.h"
#include "core/events/reward_events.h"
#include "data/email_data.h"
#include "data/growth/coachs_data.h"
#include "data/match/battle_helper.h"
#include "data/match/match_records.h"
#include "data/match/rank_data.h"
#include "data/match/specialty_helper.h"
#include "data/rewards/shop_datas.h"
#include "gameserver/battle.pb.h"
#include "gameserver/share.pb.h"
#include "support/lobby_test.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/rewards.h"

namespace {

class RefusalsTest : public LobbyTest {
  protected:
    static constexpr const char* Message = "没有成功，请稍后再试";
};

// Every page passes through three phases: it opens without faults, updates itself under a fault
// when a new day begins, and is opened again under the same fault. Only the last refusal may reach
// the player.
TEST_F(RefusalsTest, APageInformsThePlayerWhenItOpensButNotWhenANewDayBegins) {
    SpecialtyHelper& drills = SpecialtyHelper::Instance();
    // This page is opened without an argument, so the item it explains must be chosen beforehand.
    player.itemDatas->uiCache.getMoreItemId = ItemConfManager::coinID;
    const std::pair<const char*, std::function<void()>> pages[] = {
        {"the store", [] { UIStore::Open(); }},
        {"the recruitment", [] { UICoachRecruit::Open(); }},
        {"the duels", [&] { player.rankData->GetRankBeyond([] { UIRank::Open(); }); }},
        {"the leaderboard", [] { UIRankingList::Open(); }},
        {"the mails", [&] { player.emailData->GetEmailList(); }},
        {"the drills", [&] { drills.OpenUISpecialty(); }},
        {"the shop of the drills", [&] { drills.OpenShopView(); }},
        {"how to get an item", [] { UiMore::Open(); }},
    };
    for (const auto& [name, open] : pages) {
        SCOPED_TRACE(name);
        // An empty description clears the fault of the previous page.
        SimulateFaults("");
        open();
        Run(1);
        // Throws away the requests of the opening, so that the check after the new day sees only
        // what the page has asked for by itself.
        TakeRequests();
        SimulateFaults("code 102");
        BeginDay();
        Run(2);
        EXPECT_NE(TakeRequests(), "") << "the page must update itself";
        EXPECT_EQ(TakeFailures(), "");
        open();
        Run(2);
        EXPECT_EQ(TakeFailures(), Message);
    }
}

// Each action needs several requests, of which the server refuses one.
TEST_F(RefusalsTest, InformsThePlayerIfAnActionFailsButNotIfOnlyItsPageIsOutOfDate) {
    // This platform claims that every ad can be shown, and reports it as watched to the end as
    // soon as somebody asks for its closing.
    struct WatchedAd : EmptyAdPlatform {
        bool ShowAd(AdType) override { return true; }
        void OnAdClose(AdType, std::function<void(bool)> onClose) override { onClose(true); }
    };
    player.adData = std::make_shared<AdData>(std::make_shared<WatchedAd>());
    const auto claimTasks = [] { Dispatch(EventsDef::ON_RECEIVE_DAY_TASK); };
    const auto drawAfterAd = [&] {
        player.coachData->LotteryCoach(1, Share::CONSUMPTION_AD, nullptr);
    };
    // Declared outside the lambda so that the task still exists while Run carries it on.
    engine::Task<bool> level;
    const auto startLevel = [&] {
        // The result of the previous match is sent first.
        StoredResult(MatchMode::Level).Store(Battle::EndLevelChallengeReq());
        level = BattleHelper::EnterLevel(1);
    };
    server->Player().Count(server::PlayerAction::Win, 2);
    UITask::Open();
    Run(0.5);
    // The same action appears twice. If the reward itself is refused, the player must know; if
    // only the list of tasks afterwards is refused, the reward has been received and a message
    // would mislead.
    const struct {
        const char* refused;
        std::function<void()> act;
        const char* message;
    } cases[] = {
        {"ReceiveMissionRewardReq", claimTasks, Message},
        {"GetMissionListReq", claimTasks, ""},
        {"LotteryCoachReq", drawAfterAd, Message},
        {"StartLevelChallengeReq", startLevel, Message},
    };
    for (const auto& [refused, act, message] : cases) {
        SCOPED_TRACE(refused);
        TakeRequests();
        // The fault names one request, so the others of the same action still succeed.
        SimulateFaults(std::string("code 102 for ") + refused);
        act();
        Run(2);
        // Shows that the action got as far as the refused request. Otherwise the case that expects
        // no message would also pass if nothing had been sent.
        EXPECT_THAT(TakeRequests(), testing::HasSubstr(refused));
        EXPECT_EQ(TakeFailures(), message);
    }
}

// The delay keeps the first request busy while the second waits behind it. The second is made
// within an AutomaticAction that has ended before any frame runs, so its origin must be stored
// with the request. If it were looked up later, both refusals would seem to come from the player
// and two messages would appear.
TEST_F(RefusalsTest, AQueuedRequestRemembersWhoHasCausedIt) {
    SimulateFaults("code 102 delay 100");
    const auto ask = [&] { player.shopDatas->RefreshTitleGrid({}); };
    ask();
    {
        const AutomaticAction action;
        ask();
    }
    Run(1);
    EXPECT_EQ(TakeFailures(), Message);
}

}  // namespace
