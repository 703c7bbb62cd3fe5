// The guides that the game comes with, on its own panels: whoever does nothing but what the finger
// says makes his first upgrade, opens his first chest and gets a coach.
#include "core/events/player_events.h"
#include "data/email_data.h"
#include "data/guide/guide_data.h"
#include "data/guide/plot_data.h"
#include "data/match/battle_lv_data.h"
#include "data/rewards/activity_data.h"
#include "engine/draw/screen.h"
#include "guide/lobby/lobby_guides.h"
#include "support/lobby_test.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"

namespace {

class FirstStepsTest : public LobbyTest {
  protected:
    FirstStepsTest() {
        engine::Screen::SetSize(540, 960);
        guides.Init();
        engine::During(engine::Phase::Update).Add(GetLife(), [this] { guides.OnFrame(); });
    }
    ~FirstStepsTest() override { GuideModule::Use(nullptr); }

    // He comes back from that match: what it opens is open, and the server names its guides.
    void WinLevel(int level) {
        server->Player().notes["beaten"] = level;
        player.battleLvData->data->set_bestlv(level + 1);
        player.emailData->GetEmailList();  // with any answer come those news
        Run(0.1);
        player.plotData->UpdatePlotIds(std::vector<int>());
        player.activityData->toOpenSign = false;
        UIMgr::CloseAll();
        UIBottomMenu::Open();
    }
    // Does what the finger says, until that guide has ended.
    void Follow(int guide) {
        EXPECT_TRUE(player.guideData->HasGuide(guide));
        for (int taps = 0; taps < 6 && player.guideData->HasGuide(guide); ++taps) {
            Run(3);
            Tap<UIGuideView>("btnForceButton");
        }
        EXPECT_FALSE(player.guideData->HasGuide(guide));
    }

    LobbyGuides& guides = LobbyGuides::GetInstance();
};

TEST_F(FirstStepsTest, TheFingerLeadsToTheFirstUpgradeTheFirstChestAndTheFirstCoach) {
    const std::pair<int, const char*> ends[] = {
        {1, "UpgradeEquipLevelReq"}, {2, "OpenBoxReq"}, {3, "LotteryCoachReq"}, {4, "UseCoachReq"}};
    for (const auto& [guide, request] : ends) {
        if (guide < 4) WinLevel(guide);
        Asked();
        Follow(guide);
        Run(1.5);  // a chest opens slowly
        EXPECT_NE(Asked().find(request), std::string::npos) << request;
    }
}

}  // namespace
