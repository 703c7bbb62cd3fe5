/*
 * Plays rallies and checks what they leave behind: analytics lines, sounds, score events and the
 * reasons why points were lost. One recording object is installed as view, guide and analytics
 * sink before the match starts, and the assertions read its lists. Some tests let the shuttle fly
 * frame by frame. Others write the shuttle's last hit or finish state by hand and then call the
 * statistics, so that state has to be set before the call.
 */
#include "core/analytics_reports.h"
#include "match/match_guide.h"
#include "match/match_view.h"

#include "core/events/match_events.h"
#include "support/match_test.h"

using testing::ElementsAre;
using testing::IsEmpty;

class MatchReportsTest : public MatchTest {
  protected:
    struct RecordingView : MatchView, MatchGuide, AnalyticsReports {
        bool GuideAwayScoreIsAdd() const override { return isLenient; }
        void PlaySfx(std::string_view key) override { sounds.emplace_back(key); }
        void ReportTovikEvent(std::string_view event, const ReportProperties& report) override {
            std::string text(event);
            // Each value is printed in the format of its own type, so the text also pins the type:
            // a speed of 12 appears as "12.00", but a plain zero as "0".
            for (const auto& [key, value] : report)
                std::visit([&](const auto& it) { text += fmt::format(" {}={}", key, it); }, value);
            reports.push_back(text);
        }

        bool isLenient = false;
        std::vector<std::string> sounds, reports;
    } view;

    // The listeners are in place before Start(), so nothing that the start of the match triggers
    // can bypass them.
    MatchReportsTest() {
        dispatcher->Register(EventsDef::ON_PLAYER_SCORE, this, &MatchReportsTest::OnScore);
        MatchView::Use(&view);
        MatchGuide::Use(&view);
        AnalyticsReports::Use(&view);
        Start();
    }
    void OnScore(bool isHomeWin) { scores.push_back(isHomeWin); }

    std::vector<bool> scores;
};

TEST_F(MatchReportsTest, SendsAnalyticsEventsForHitsAndPoints) {
    Fly(Away(), ShotType::Drop_Far, {0, 2, 3}, {0, 1, -5});
    HitInfo info;
    info.hitActorID = Home().id;
    info.shotType = ShotType::Drop_Far;
    info.hitPoint = {1, 2, -3};
    info.speed = 12;
    info.heightAngle = 45;
    info.launchDirection = 90;
    info.deflectionAngle = Fix64::Quarter;
    info.shotQualityLevel = 1;
    Home().OnHit(info);
    // This swipe hits nothing, so its report has the position (0,0,0). Its height of 2.00
    // therefore can't come from that position; it equals the height at which Fly() launched the
    // shuttle.
    Away().DoMissHit();
    EXPECT_THAT(
        view.reports,
        ElementsAre("hit_ball hit_player=100 player_hp_cost_new=0 hit_position=Position: (1,2,-3) "
                    "hit_type_new=1 hit_height=2.00 hit_strength=12.00 hit_angle=45.00 "
                    "hit_direction=90.00 hit_correction=0.25 player_hp_max_new=100 "
                    "player_hp_current_new=100 player_hit_quality_new=1",
                    "hit_ball hit_player=7 player_hp_cost_new=0 hit_position=Position: (0,0,0) "
                    "hit_type_new=6 hit_height=2.00 hit_strength=0 hit_angle=0 hit_direction=0 "
                    "hit_correction=0 player_hp_max_new=100 player_hp_current_new=100 "
                    "player_hit_quality_new=0"));

    // The list keeps growing during a test, and ElementsAre compares the whole of it.
    view.reports.clear();
    // The shuttle starts 1 cm above the ground and falls at speed 1, so a single frame is enough
    // for it to land in the opponent's half.
    Fly(Home(), ShotType::Drop_Far, {0.0, 0.01, 3.0}, {0, -1, 0});
    Frame();
    EXPECT_THAT(view.reports,
                ElementsAre("match_score current_score=1:0 score_player=100 player_hit_count=0 "
                            "score_source=1",
                            "game_score bot_current_score=0 player_current_score=1 "
                            "score_player_type=0"));
}

// A true from GuideAwayScoreIsAdd() keeps the opponent's score at 0 and mutes the sound, which is
// the reverse of what the name suggests. The score event is still sent in both cases, hence the
// two entries in `scores`.
TEST_F(MatchReportsTest, EarlyLevelsDoNotCountTheOpponentsPoints) {
    view.isLenient = true;
    logic->FinishSingle(false, {}, 1);
    EXPECT_EQ(logic->statisticsMgr.awayCourtScore, 0);
    EXPECT_THAT(view.sounds, IsEmpty());
    view.isLenient = false;
    logic->FinishSingle(false, {}, 1);
    EXPECT_EQ(logic->statisticsMgr.awayCourtScore, 1);
    EXPECT_THAT(view.sounds, ElementsAre("fight_deduct_01"));
    EXPECT_THAT(scores, ElementsAre(false, false));
}

// A smash that is swiped late becomes a clear. Most smashes are swipes of full length.
TEST_F(MatchReportsTest, LongSmashesDoNotCountAsLongClears) {
    // Swipes, then runs the match until the player has hit the shuttle. The check of IsPlaying()
    // ends the loop if the swipe misses. Both calls expect a dropFarCount of 1, so Start() between
    // them has to reset the statistics.
    const auto swipe = [this](ShotType shot) {
        Home().hitMgr.DoAccurateHit(
            {.velocityRate = 1, .shotType = shot, .swipeTimeType = SwipeTimeType::Middle});
        while (!Shuttle().lastHitFromHomeField && logic->IsPlaying()) Frame();
        EXPECT_EQ(logic->statisticsMgr.dropFarCount, 1);
        return logic->statisticsMgr.longClearCount;
    };
    // A high serve. The loop below waits until the shuttle can no longer reach the lowest height
    // for a smash, so the smash comes too late and is counted as a clear.
    Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0, 8, -7});
    while (Shuttle().CanReach(tuning->baseConfig.GetMinHeight(ShotType::Stand_Smash))) Frame();
    EXPECT_EQ(swipe(ShotType::Stand_Smash), 0);
    Start();
    Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0, 1, -9});
    while (!Home().swipeTiming.IsTimeForClear()) Frame();
    EXPECT_EQ(swipe(ShotType::Drop_Far), 1);
}

// The cases pin the order of the rules: two lost points give no reason but three do, the most
// frequent mistake wins, a tie goes against Exhausted, and Chance yields even to a single real
// mistake.
TEST_F(MatchReportsTest, NamesTheMistakeThatHasLostMostPoints) {
    using enum LostBy;
    RVGameStatistics& statistics = Start().statisticsMgr;
    const struct {
        std::vector<LostBy> points;
        LostBy reason;
    } cases[] = {
        {{}, Nothing},
        {{Late, Late}, Nothing},  // the player has left the match
        {{Late, Late, Late}, Late},
        {{SlightlyEarly, SlightlyEarly, SlightlyEarly, Late, Late}, SlightlyEarly},
        {{Late, Exhausted, Exhausted}, Exhausted},
        // Players can change how they play at once, but not their stamina.
        {{Exhausted, Exhausted, SlightlyEarly, SlightlyEarly}, SlightlyEarly},
        // No sign names a mistake if a good hit is lost.
        {{Chance, Chance, Chance, Aside}, Aside},
        {{Chance, Chance, Chance}, Chance},
    };
    for (const auto& [points, reason] : cases) {
        statistics.Reset();
        for (const LostBy each : points) {
            // OnSingleFinish() takes the reason from the shuttle's finish state, so it is written
            // before each point.
            Shuttle().lastFinishState.lostBy = each;
            statistics.OnSingleFinish(false, 1);
        }
        EXPECT_EQ(statistics.LostMostBy(), reason) << testing::PrintToString(points);
    }
    // The last case ended with three points lost by Chance, which gave a reason. A level score is
    // enough to withhold it.
    statistics.homeCourtScore = statistics.awayCourtScore;
    EXPECT_EQ(statistics.LostMostBy(), Nothing) << "the player has left a match without need";
}

TEST_F(MatchReportsTest, FindsOutWhyAShotOfThePlayerIsOut) {
    using enum LostBy;
    constexpr int Good = RVBattleConst::PERFECT_QUALITY, Bad = RVBattleConst::BAD_QUALITY;
    // From the hit point (0, 1, -4), the first landing point is 8 metres ahead and 4 to the side.
    // A swipe at 60 degrees drifts 8 / tan(60) = 4.6 metres sideways over that distance, so the
    // player aimed out. At 90 degrees the aim was straight, and the same landing is bad luck.
    const Fix64_3 besideTheCourt(4, 0, 4), behindIt(0, 0, 8);
    const struct {
        Fix64_3 landing;
        int direction, quality;  // direction 90: straight ahead
        LostBy reason;
    } cases[] = {{besideTheCourt, 60, Good, Aside},
                 {besideTheCourt, 90, Good, Chance},  // by its random deviation
                 {behindIt, 90, Good, Long},
                 {behindIt, 90, Bad, Early}};  // a sign has already said so
    for (const auto& [landing, direction, quality, reason] : cases) {
        Shuttle().lastHitInfo = {.launchDirection = direction,
                                 .hitActorID = Home().id,
                                 .hitPoint = {0, 1, -4},
                                 .shotType = ShotType::Drop_Far,
                                 .shotQualityLevel = quality,
                                 .freshQuality = quality};
        Shuttle().curPosition = landing;
        // FindMistake() judges the hit by the shuttle's current position and keeps the outcome for
        // ReasonOf(), so the landing point must be set first and the two calls must stay in this
        // order.
        logic->statisticsMgr.FindMistake(Shuttle().lastHitInfo);
        EXPECT_EQ(logic->statisticsMgr.ReasonOf({.isHomeFieldHit = true}), reason) << direction;
    }
}
