// Tests that banners, the scoreboard, the serve hint, drinks and coaches appear one at a time
// during a match.
#include <gmock/gmock.h>

#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/events/app_events.h"
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "data/player_datas.h"
#include "drive/watched_match.h"
#include "engine/draw/screen.h"
#include "engine/ui/event_system.h"
#include "engine/ui/text.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/breaks/game_drink_helper.h"
#include "support/engine_test.h"
#include "ui/framework/turns.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/match_panels_setup.h"
#include "ui/panels/guide.h"
#include "ui/panels/match.h"

using engine::SceneObject;

namespace {

class BannerOrderTest : public EngineTest {
  protected:
    // Runs before each test body, so the panels are set up but no match exists yet. A test has to
    // call match.Start() before it uses Logic().
    BannerOrderTest() { SetUpMatchPanels(); }

    static RVGameLogic& Logic() { return *BattleManager::GetInstance().Logic(); }
    // The sum grows whichever side scores, so one number is enough to notice a new point.
    static int Points() {
        return Logic().statisticsMgr.homeCourtScore + Logic().statisticsMgr.awayCourtScore;
    }
    // Lists what is on screen as words in a fixed order, each followed by a space. Two things at
    // once give two words, such as "score banner ", which equals none of the single-word strings
    // in the tests. An empty screen gives "".
    static std::string Visible() {
        const SceneObject& hud = Panels::Find(UIGameTips::Info()).View()->Object();
        // An active node is not enough: the scoreboard is hidden by a scale of 0 while its node
        // can stay active.
        const auto isShown = [&](const char* node) {
            return hud.Find(node)->ActiveInHierarchy() &&
                   hud.Find(node)->Transform().LocalScale().x > 0;
        };
        std::string visible;
        if (UIKill::IsOpen()) visible += "speed ";
        if (isShown("content/Shows/scoreShow")) visible += "score ";
        if (UIGameDrink::IsOpen()) visible += "drink ";
        if (UIIngamePopupTips::IsOpen()) visible += "banner ";
        if (isShown("content/Shows/serveTips")) visible += "hint ";
        if (isShown("content/coachSkill/Banner")) visible += "coach ";
        return visible;
    }
    static void Drink() {
        Dispatch(EventsDef::ON_DRINK_TRIGGER_SKILL, Logic().actorMgr.GetHomeFieldActor(), 50101, 2);
    }

    // Swipes as the player does to serve.
    static void Serve() {
        // The finger moves 70 pixels to the left and 250 up within 0.1 seconds. The click event is
        // dispatched by hand between press and release.
        engine::Input::Down({270, 250});
        Dispatch(EventsDef::ON_CLICK_ANY);
        Run(0.1);
        engine::Input::Up({200, 500});
    }

    WatchedMatch match;
};

TEST_F(BannerOrderTest, NeverShowsTwoBannersAtTheSameTime) {
    using testing::AnyOf;
    ASSERT_EQ(match.Start(1), "");
    Run(0.2);
    std::set<std::string> combinations;
    int points = 0;
    // At most 36000 steps of 1/60 second, which is ten minutes. A match that hangs then fails the
    // check of IsOver() below instead of running forever.
    for (int frame = 0; frame < 60 * 600 && !match.IsOver(); ++frame) {
        const int before = Logic().gameFrame;
        Run(1 / 60.0);
        const std::string visible = Visible();
        combinations.insert(visible);
        // The frame comparison leaves out steps in which the match stood still. While a rally
        // really advances, only the coach's banner may be visible.
        if (Logic().IsPlaying() && Logic().gameFrame > before) {
            ASSERT_THAT(visible, AnyOf("", "coach ")) << frame;
        }
        if (std::exchange(points, Points()) == points) continue;
        // After each point, a banner, a drink and a coach are requested at the same time.
        KillBanner::Current().ShowKill(50, 0);
        Drink();
        // The id changes with the score: 10101 after the first point, 10201 after the second.
        Dispatch(EventsDef::ON_SKILL_ACTIVE, 10001 + 100 * points);
    }
    EXPECT_TRUE(match.IsOver());
    // The set is sorted and must match exactly. A mixed entry such as "banner drink " would fail,
    // and so would a kind of display that never appeared.
    EXPECT_THAT(combinations, testing::ElementsAre("", "banner ", "coach ", "drink ", "hint ",
                                                   "score ", "speed "));
    EXPECT_THAT(loggedProblems, testing::IsEmpty());
}

TEST_F(BannerOrderTest, ThePlayerCanServeWhileTheScoreIsShown) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    Run(3);
    // The hint and the scoreboard take turns, so the hint has to go before the scoreboard can
    // appear.
    MatchHud::Current().HideServeTips();
    MatchHud::Current().BoardCastScore(1, 0);
    Run(0.5);
    EXPECT_EQ(Visible(), "score ");
    Serve();
    Run(0.2);
    EXPECT_TRUE(Logic().IsPlaying());
    EXPECT_EQ(Visible(), "");
}

TEST_F(BannerOrderTest, DropsWaitingBannersWhenTheMatchEnds) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    Run(3);
    MatchHud::Current().HideServeTips();
    // This request comes first and gets the turn. The ones that follow have to queue behind it,
    // which gives the end of the match something to drop.
    KillBanner::Current().ShowKill(50, 0);
    MatchHud::Current().BoardCastScore(6, 0);
    Drink();
    Dispatch(EventsDef::ON_READY_FROM_SINGLE_FINISH);
    MatchBanners::Current().ShowMatchPoint(true);
    Dispatch(EventsDef::ON_SKILL_ACTIVE, 10101);
    Run(0.5);
    EXPECT_EQ(Visible(), "speed ");
    Logic().GiveUp();
    UIGameTips::Close();  // a result panel closes this panel when it opens
    Run(0.1);
    // The queue must be empty after 0.1 seconds, so the waiting requests were dropped and not
    // played out. The 5 seconds after it would reveal a late one, and a dropped drink must not
    // leave the match paused.
    EXPECT_TRUE(Turns::IsIdle());
    Run(5);
    EXPECT_EQ(Visible(), "");
    EXPECT_FALSE(Logic().IsPause());
}

// The test takes a turn itself, in the name of the talk panel, so that the banner of the last
// smash has to wait. After 0.5 seconds of waiting it still appears; after 1.5 seconds it must be
// left out.
TEST_F(BannerOrderTest, TheLastSmashHasNoBannerIfTheResultWouldCutItOff) {
    match.isAutoPlayed = false;
    for (const auto& [wait, isShown] : {std::pair(0.5, true), {1.5, false}}) {
        ASSERT_EQ(match.Start(1), "");
        Run(4);
        MatchHud::Current().HideServeTips();
        Run(0.2);
        const engine::Owner owner;
        const auto taking = Turns::Take(UIInGameTalk::Info().name, owner.GetLife());
        Run(0.2);
        Turns::Turn speech = taking.Result();
        // The state is set before the banner is requested, so the request already belongs to a
        // finished match.
        Logic().SetState(GameState::ALL_FINISH);
        KillBanner::Current().ShowKill(50, 0);
        Run(wait);
        EXPECT_EQ(Visible(), "");
        speech.End();
        std::set<std::string> seen;
        // Collects what is visible in each frame until the match is over, because a short look at
        // the end could miss the banner.
        for (; !match.IsOver(); Run(1 / 60.0)) seen.insert(Visible());
        EXPECT_EQ(seen.contains("speed "), isShown) << "after " << wait << " seconds";
    }
}

TEST_F(BannerOrderTest, ShowsTrophiesAtMatchPointOnlyIfTheOpponentHasARank) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    Run(5);
    BattleManager& manager = BattleManager::GetInstance();
    manager.myInfo.score = 20;
    // With 30 trophies for the opponent, the opponent's match point shows 30 and the player's own
    // shows 20, from myInfo. With -1 neither side's match point shows trophies.
    const std::tuple<int, bool, const char*> cases[] = {
        {-1, false, ""}, {-1, true, ""}, {30, false, "奖杯 30"}, {30, true, "奖杯 20"}};
    for (const auto& [score, isHome, shown] : cases) {
        manager.rivalInfo.score = score;
        MatchBanners::Current().ShowMatchPoint(isHome);
        Run(0.5);
        ASSERT_TRUE(UIIngamePopupTips::IsOpen());
        const SceneObject& view = Panels::Find(UIIngamePopupTips::Info()).View()->Object();
        const SceneObject& trophies = *view.Find("content/MatchPoint/Rank/score");
        EXPECT_EQ(trophies.ActiveInHierarchy() ? trophies.Get<engine::Text>()->text : "", shown);
        // Closes the banner so that the next case opens it again with its own values.
        UIIngamePopupTips::Close();
    }
}

TEST_F(BannerOrderTest, AServeClosesTheBanner) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    Run(0.5);
    ASSERT_EQ(Visible(), "banner ");
    Serve();
    Run(0.2);
    EXPECT_EQ(Visible(), "");
    EXPECT_TRUE(Logic().badmintonLogic.hasBeenServed);
}

TEST_F(BannerOrderTest, AnEarlyTapDoesNotCloseTheBannerButAServeDoes) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    while (Visible().empty()) Run(1 / 60.0);
    // This is a tap without a swipe, sent in the first frame that shows the banner.
    Dispatch(EventsDef::ON_CLICK_ANY);
    Run(0.1);
    EXPECT_EQ(Visible(), "banner ") << "the player could not see it before the tap";
    Serve();
    Run(0.2);
    EXPECT_EQ(Visible(), "");
    EXPECT_TRUE(Logic().badmintonLogic.hasBeenServed);
}

TEST_F(BannerOrderTest, AServeDropsABannerThatStillWaits) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    Run(5);
    MatchHud::Current().HideServeTips();
    MatchHud::Current().BoardCastScore(2, 0);
    // The scoreboard was requested first and has the turn, so this banner is still waiting when
    // the player serves.
    MatchBanners::Current().ShowMatchPoint(true);
    Run(0.3);
    ASSERT_EQ(Visible(), "score ");
    Serve();
    // Looks at each of 180 frames, or 3 seconds, because a banner that opened only briefly would
    // escape a single check at the end.
    for (int frame = 0; frame < 60 * 3; ++frame) {
        Run(1 / 60.0);
        ASSERT_FALSE(UIIngamePopupTips::IsOpen()) << "the banner would stop the shuttle";
    }
    EXPECT_TRUE(Logic().badmintonLogic.hasBeenServed);
}

}  // namespace
