// Tests the game modes: each match starts from its page in the lobby, and leads back there.
#include "advanced_player_test.h"
#include "config/tables/chapter_conf.h"
#include "config/tables/level_conf.h"
#include "data/items_data.h"
#include "data/match/battle_helper.h"
#include "data/match/battle_lv_data.h"
#include "data/match/challenge_data.h"
#include "data/match/match_records.h"
#include "data/match/specialty_helper.h"
#include "engine/ui/text.h"
#include "gameserver/battle.pb.h"
#include "login/login_helper.h"
#include "match/rally/game_logic.h"
#include "ui/panels/rewards.h"

namespace {

class ModesTest : public AdvancedPlayerTest {
  protected:
    template <class Page>
    void GoTo() const {
        UIBottomMenu::OnClickGameTab();
        Page::Open();
        ASSERT_TRUE(SkipStoriesUntil([] { return Page::IsOpen(); }));
        SkipStories();
        // Some stories open the panel for matches against the president, which covers the page.
        if (&Page::Info() != &UIPresidentChallenge::Info()) UIPresidentChallenge::Close();
    }
    template <class Page>
    void Enter(const char* button) const {
        GoTo<Page>();
        Tap<Page>(button);
    }
    template <class Result, class Page>
    void Leave(const char* button = "confirmBtn") const {
        ASSERT_TRUE(SkipStoriesUntil([] { return Result::IsOpen(); }));
        WaitFor(2);
        // The page shows a defeat, because the player gave up.
        EXPECT_TRUE(engine::SceneObject::FindActive("loseObj"));
        Tap<Result>(button);
        EXPECT_TRUE(SkipStoriesUntil([] { return Page::IsOpen() && UIBottomMenu::IsOpen(); }));
        EXPECT_FALSE(Result::IsOpen());
        ExpectNothingPausedOrBlocked();
    }
    void RejectRequest(const std::string& request) {
        server::SimulatedFaults refusing;
        EXPECT_EQ(server::ParseFaults("code 102 for " + request, refusing), "");
        server.SimulateFaults(refusing);
    }
};

TEST_F(ModesTest, TowerMatchReturnsToTheTower) {
    // The second floor is a lesson. Its result names the lesson instead of the score.
    for (const auto& [floor, name] : {std::pair(1, ""), {2, "高远球"}}) {
        player.challengeData->SetCurrentFloorId(floor);
        Enter<UIInfinite>("enterBtn");
        GiveUp();
        ASSERT_TRUE(SkipStoriesUntil([] { return UIResultScoreTower::IsOpen(); }));
        const engine::SceneObject* const lesson = engine::SceneObject::FindActive("TxtLesson");
        EXPECT_EQ(lesson ? lesson->Get<engine::Text>()->text : "", name);
        Leave<UIResultScoreTower, UIInfinite>();
    }

    // If the server rejects the result of a match, no result page appears.
    Enter<UIInfinite>("enterBtn");
    ASSERT_TRUE(SkipStoriesUntil([] { return BattleManager::GetInstance().isInBattle; }));
    RejectRequest("EndTowerChallengeReq");
    PlayMatch();
    EXPECT_TRUE(SkipStoriesUntil([] { return UIInfinite::IsOpen() && UIBottomMenu::IsOpen(); }));
    EXPECT_FALSE(UIResultScoreTower::IsOpen() || UIGameTips::IsOpen());
    ExpectNothingPausedOrBlocked();
}

TEST_F(ModesTest, PresidentMatchReturnsToTheLevels) {
    Enter<UIPresidentChallenge>("startBtn");
    GiveUp();
    Leave<UIResultPresidentChallenge, UISelectLv>();
}

TEST_F(ModesTest, RepeatedTapsStartOnlyOneMatch) {
    const std::int64_t stamina = player.itemDatas->GetStaminaCount();
    // The player must be strong, or the game would first warn of the opponent.
    player.userData->powerCount = 10000;
    GoTo<UISelectLv>();
    const engine::Vector2 button =
        Node<UISelectLv>("startBtn").Get<engine::Rectangle>()->ScreenRect().Center();
    ASSERT_TRUE(SkipStoriesUntil([&] {
        engine::Input::Tap(button);
        return BattleManager::GetInstance().isInBattle;
    }));
    const int price = LevelConfManager::Get(player.battleLvData->challengingLvId)->Consumption;
    EXPECT_EQ(player.itemDatas->GetStaminaCount(), stamina - price);
}

// A panel that opens by itself must not open just before a match, which would close it. But if the
// server refuses the match, it must open.
TEST_F(ModesTest, NoticesWaitUntilTheServerAnswersTheRequestForAMatch) {
    player.userData->powerCount = 10000;  // otherwise the game would first warn of the opponent
    const struct {
        const char* request;
        std::function<void()> start;
    } modes[] = {
        {"StartLevelChallengeReq", [this] { Enter<UISelectLv>("startBtn"); }},
        {"StartBattleReq", [this] { Enter<UIRank>("startBtn"); }},
        {"StartTowerChallengeReq", [this] { Enter<UIInfinite>("enterBtn"); }},
        {"StartchairpersonChallengeReq", [this] { Enter<UIPresidentChallenge>("startBtn"); }},
        {"StartTutorialLevelReq",
         [] { SpecialtyHelper::Instance().StarTutorLevel(1001, Share::CONSUMPTION_FREE); }}};
    for (const auto& [request, start] : modes) {
        SCOPED_TRACE(request);
        server.SimulateFaults({.silent = true, .request = request});
        start();
        EXPECT_TRUE(MatchRequest::IsPending());
        uisignin::Open();
        WaitFor(1);
        EXPECT_FALSE(uisignin::IsOpen());
        RejectRequest(request);
        UIPresidentChallenge::Close();  // otherwise the sign-in waits for the end of this window
        ASSERT_TRUE(WaitFor([] { return uisignin::IsOpen(); }));
        EXPECT_FALSE(MatchRequest::IsPending());
        WaitFor(0.5);  // earlier taps were meant for the page behind
        Tap<uisignin>("CloseBtn");
    }
    ExpectNothingPausedOrBlocked();
}

TEST_F(ModesTest, VictoryCountsIfTheGameEndsRightAfterTheLastPoint) {
    player.userData->powerCount = 10000;  // otherwise the game would first warn of the opponent
    Enter<UISelectLv>("startBtn");
    const BattleManager& manager = BattleManager::GetInstance();
    ASSERT_TRUE(SkipStoriesUntil(
        [&] { return manager.isInBattle && manager.Logic()->curState == GameState::READY; }));
    const int level = player.battleLvData->BestLv();
    RVGameStatistics& statistics = manager.Logic()->statisticsMgr;
    statistics.homeCourtScore = statistics.scoreMax;
    statistics.OnSingleFinish(true, 0);
    WaitFor(0.1);
    EXPECT_EQ(manager.Logic()->curState, GameState::ALL_FINISH) << "the result is not sent yet";
    LoginHelper::Logout();
    WaitFor(1);
    LogInWithoutAccount(address);
    EXPECT_TRUE(WaitFor([&] { return player.battleLvData->BestLv() == level + 1; }));
    WaitFor(0.1);
    Battle::EndLevelChallengeReq result;
    EXPECT_FALSE(StoredResult(MatchMode::Level).Load(result)) << "it would be sent once more";
}

TEST_F(ModesTest, MatchThatCannotBePreparedReturnsToTheLobby) {
    BattleLvData& levels = *player.battleLvData;
    levels.isPVE = true;
    levels.challengingLvId = 9999;  // no level has this ID, so the match can't be prepared
    BattleHelper::CommonBattle(false, MatchRequest::Begin());
    EXPECT_TRUE(SkipStoriesUntil([] { return UIPopupTip::IsOpen(); }));
    WaitFor(10);
    EXPECT_TRUE(UIMain::IsOpen() && UIBottomMenu::IsOpen());
    EXPECT_FALSE(UIMatchGameLevel::IsOpen());
    ExpectNothingPausedOrBlocked();
}

TEST_F(ModesTest, MatchWithoutACourtCostsNothing) {
    ChapterConfManager::Clear();  // this table names the courts
    SpecialtyHelper& drills = SpecialtyHelper::Instance();
    const auto startDrill = [&](Share::ConsumptionType price) {
        return [&drills, price] { drills.StarTutorLevel(1001, price); };
    };
    const auto startLevel = [&] {
        engine::Detach(BattleHelper::EnterLevel(player.battleLvData->BestLv()), "a level");
    };
    const auto countMeans = [&] {
        bool isCounted = false;
        drills.RefreshForNewDay([&] { isCounted = true; });
        EXPECT_TRUE(WaitFor([&] { return isCounted; }));
        return std::array{player.itemDatas->GetStaminaCount(), drills.TrainingVoucherNum(),
                          std::int64_t{drills.GetFreeNum(1)}};
    };
    const auto before = countMeans();
    for (const std::function<void()>& start : {std::function<void()>(startLevel),
                                               {startDrill(Share::CONSUMPTION_PAY)},
                                               {startDrill(Share::CONSUMPTION_FREE)}}) {
        start();
        EXPECT_TRUE(SkipStoriesUntil([] { return UIPopupTip::IsOpen(); }));
        Tap<UIPopupTip>("confirm");
        EXPECT_EQ(countMeans(), before);
    }
}

TEST_F(ModesTest, MatchCanBeLeftWithoutAConnection) {
    Enter<UIInfinite>("enterBtn");
    ASSERT_TRUE(SkipStoriesUntil([] { return BattleManager::GetInstance().isInBattle; }));
    server.SimulateFaults({.silent = true});
    server.DropWebSockets();
    GiveUp();
    WaitFor(12);
    server.SimulateFaults({});
    const auto isBack = [] { return UIResultScoreTower::IsOpen() || UIInfinite::IsOpen(); };
    EXPECT_TRUE(SkipStoriesUntil(isBack));
    ExpectNothingPausedOrBlocked();
}

TEST_F(ModesTest, LogoutClosesTheResultPage) {
    Enter<UISelectLv>("startBtn");
    // The game may first warn of a stronger opponent.
    if (UIPopupTip::IsOpen()) Tap<UIPopupTip>("confirm");
    GiveUp();
    ASSERT_TRUE(SkipStoriesUntil([] { return UIResultScoreLv::IsOpen(); }));
    LoginHelper::Logout();
    WaitFor(2);
    EXPECT_FALSE(UIResultScoreLv::IsOpen() || UIBottomMenu::IsOpen() || UIFirstGiftPack::IsOpen());
    EXPECT_FALSE(player.battleLvData->CloseResult);
    ExpectNothingPausedOrBlocked();
}

}  // namespace
