// Tests what is presented during a match: start, match points, points, drinks and coaches.
#include <gmock/gmock.h>

#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/events/app_events.h"
#include "core/events/match_events.h"
#include "core/events/tell.h"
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
#include "ui/match/panels_over_match.h"
#include "ui/panels/match.h"

using engine::SceneObject;

namespace {

// The fixture puts the match panels over a watched match and gives the tests one text for what is
// on the screen. WatchedMatch is a member, so it exists before the constructor body calls
// PutPanelsOverMatch.
class PresentedTest : public EngineTest {
  protected:
    PresentedTest() { PutPanelsOverMatch(); }

    static RVGameLogic& Logic() { return *BattleManager::GetInstance().Logic(); }
    // The sum of both sides changes whoever scores, so one number is enough to notice a new point.
    static int Points() {
        return Logic().statisticsMgr.homeCourtScore + Logic().statisticsMgr.awayCourtScore;
    }
    // Adds one word with a trailing space for each visible thing, in a fixed order, so a speed
    // banner and a score together give "speed score ". Tests compare the whole string, which is
    // how an overlap is noticed. An empty string means that none of the six is visible.
    static std::string Seen() {
        const SceneObject& hud = Panels::Find(UIGameTips::Info()).View()->Object();
        // A node that is active but scaled to zero counts as hidden, so both conditions are
        // needed.
        const auto isShown = [&](const char* node) {
            return hud.Find(node)->ActiveInHierarchy() &&
                   hud.Find(node)->Transform().LocalScale().x > 0;
        };
        std::string seen;
        if (UIKill::IsOpen()) seen += "speed ";
        if (isShown("content/Shows/scoreShow")) seen += "score ";
        if (UIGameDrink::IsOpen()) seen += "drink ";
        if (UIIngamePopupTips::IsOpen()) seen += "banner ";
        if (isShown("content/Shows/serveTips")) seen += "hint ";
        if (isShown("content/coachSkill/Banner")) seen += "coach ";
        return seen;
    }
    static void Drink() {
        Tell(EventsDef::ON_DRINK_TRIGGER_SKILL, Logic().actorMgr.GetHomeFieldActor(), 50101, 2);
    }

    WatchedMatch match;
};

TEST_F(PresentedTest, OneIsSeenAtATimeAndNoRallyRunsBehindIt) {
    using testing::AnyOf;
    ASSERT_EQ(match.Start(1), "");
    Run(0.2);
    std::set<std::string> all;
    int points = 0;
    // The limit is 36000 frames, or 600 seconds of match time. A match that does not end by then
    // fails the check after the loop.
    for (int frame = 0; frame < 60 * 600 && !match.IsOver(); ++frame) {
        const int before = Logic().gameFrame;
        Run(1 / 60.0);
        const std::string seen = Seen();
        all.insert(seen);
        // Looks just at frames in which the rally moved on. The coach banner is the one thing that
        // may be visible during them.
        if (Logic().IsPlaying() && Logic().gameFrame > before) {
            ASSERT_THAT(seen, AnyOf("", "coach ")) << frame;
        }
        if (std::exchange(points, Points()) == points) continue;
        // Everything that can follow a point.
        KillBanner::Current().ShowKill(50, 0);
        Drink();
        Tell(EventsDef::ON_SKILL_ACTIVE, 10001 + 100 * points);
    }
    EXPECT_TRUE(match.IsOver());
    // The set is sorted and has no duplicates, so this demands that each thing was seen alone at
    // least once. A pair such as "score banner " would be an extra element and fail.
    EXPECT_THAT(
        all, testing::ElementsAre("", "banner ", "coach ", "drink ", "hint ", "score ", "speed "));
    EXPECT_THAT(loggedProblems, testing::IsEmpty());
}

TEST_F(PresentedTest, WhatStillWaitsAtTheEndNeverComes) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    Run(3);
    // Clears the serve hint first, so that the speed banner can take its turn at once and the
    // calls after it have to wait.
    MatchHud::Current().HideServeTips();
    KillBanner::Current().ShowKill(50, 0);
    MatchHud::Current().BoardCastScore(6, 0);
    Drink();
    Tell(EventsDef::ON_READY_FROM_SINGLE_FINISH);
    MatchBanners::Current().ShowMatchPoint(true);
    Tell(EventsDef::ON_SKILL_ACTIVE, 10101);
    Run(0.5);
    EXPECT_EQ(Seen(), "speed ");
    // Gives up while the other presentations still wait. They must be dropped, since five more
    // seconds may neither show one nor leave the match paused.
    Logic().GiveUp();
    UIGameTips::Close();  // as the result does
    Run(0.1);
    EXPECT_TRUE(Turns::IsIdle());
    Run(5);
    EXPECT_EQ(Seen(), "");
    EXPECT_FALSE(Logic().IsPause());
}

TEST_F(PresentedTest, AnOpponentWithoutARankHasNoTrophiesAtMatchPoint) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    Run(5);
    // A score of -1 stands for an opponent without a rank. The text is still filled in, as "奖杯
    // -1", but its node must be inactive.
    for (const int score : {-1, 30}) {
        BattleManager::GetInstance().rivalInfo.score = score;
        MatchBanners::Current().ShowMatchPoint(false);
        Run(0.5);
        ASSERT_TRUE(UIIngamePopupTips::IsOpen());
        const SceneObject& trophies =
            *Panels::Find(UIIngamePopupTips::Info()).View()->Object().Find("MatchPoint/Rank/score");
        EXPECT_EQ(trophies.ActiveInHierarchy(), score >= 0);
        EXPECT_EQ(trophies.Get<engine::Text>()->text, fmt::format("奖杯 {}", score));
        // Without this, the second score would be tested while the banner of the first is still
        // open.
        UIIngamePopupTips::Close();
    }
}

TEST_F(PresentedTest, WhoeverServesDuringABannerEndsIt) {
    match.isAutoPlayed = false;
    ASSERT_EQ(match.Start(1), "");
    Run(0.5);
    ASSERT_EQ(Seen(), "banner ");
    // The serve is a drag: the press, the click event during the banner, and the release at
    // another point. It must end the banner and also hit the shuttlecock.
    engine::Input::Down({270, 250});
    Tell(EventsDef::ON_CLICK_ANY);
    Run(0.1);
    engine::Input::Up({200, 500});
    Run(0.2);
    EXPECT_EQ(Seen(), "");
    EXPECT_TRUE(Logic().badmintonLogic.hasBeenServed);
}

}  // namespace
