// Tests the first guides of a new player with the real panels. The player only taps where the
// guides point, and so makes the first upgrade, opens the first chest and gets a coach.
#include "core/events/player_events.h"
#include "data/email_data.h"
#include "data/guide/guide_data.h"
#include "data/guide/plot_data.h"
#include "data/match/battle_lv_data.h"
#include "data/rewards/activity_data.h"
#include "engine/draw/screen.h"
#include "gameserver/player.pb.h"
#include "guide/lobby/lobby_guides.h"
#include "support/lobby_test.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/rewards.h"

namespace {

class FirstStepsTest : public LobbyTest {
  protected:
    FirstStepsTest() {
        engine::Screen::SetSize(540, 960);
        guides.Init();
        engine::During(engine::Phase::Update).Add(GetLife(), [this] { guides.OnFrame(); });
    }
    ~FirstStepsTest() override { GuideModule::Use(nullptr); }

    // Simulates that the player has won a level and is back in the lobby. The victory unlocks
    // features and starts guides.
    void WinLevel(int level) {
        server->Player().Snapshot().mutable_playerlv()->set_bestlv(level + 1);
        player.battleLvData->data->bestLv = level + 1;
        // With the response to any request, the client also receives the waiting notifications.
        player.emailData->GetEmailList();
        Run(0.1);
        player.plotData->UpdatePlotIds(std::vector<int>());
        player.activityData->toOpenSign = false;
        UIMgr::CloseAll();
        UIBottomMenu::Open();
    }
    // Taps on the button that the guide points at, until the guide has ended.
    void FollowGuide(int guide) {
        EXPECT_TRUE(player.guideData->HasGuide(guide));
        for (int taps = 0; taps < 6 && player.guideData->HasGuide(guide); ++taps) {
            Run(3);
            Tap<UIGuideView>("btnForceButton");
        }
        EXPECT_FALSE(player.guideData->HasGuide(guide));
    }

    LobbyGuides& guides = LobbyGuides::GetInstance();
};

TEST_F(FirstStepsTest, GuidesLeadToTheFirstUpgradeChestAndCoach) {
    const std::pair<int, const char*> guidesAndRequests[] = {
        {1, "UpgradeEquipLevelReq"}, {2, "OpenBoxReq"}, {3, "LotteryCoachReq"}, {4, "UseCoachReq"}};
    for (const auto& [guide, request] : guidesAndRequests) {
        if (guide < 4) WinLevel(guide);
        TakeRequests();
        FollowGuide(guide);
        Run(1.5);  // a chest is opened after an animation of one second
        EXPECT_NE(TakeRequests().find(request), std::string::npos) << request;
    }
}

TEST_F(FirstStepsTest, AGuideLeadsFromTheTasksToTheStore) {
    constexpr int WayToStore = 42;
    for (int guide = 1; guide < WayToStore; ++guide)
        server->Player().progress.endedGuides.push_back(guide);
    WinLevel(5);
    ASSERT_TRUE(player.guideData->HasGuide(WayToStore));
    Run(1);
    UITask::Open();
    Run(2);
    Tap<UIGuideView>("btnForceButton");
    EXPECT_TRUE(UIStore::IsOpen());
}

}  // namespace
