#include "core/events/match_events.h"
#include "match/match_guide.h"
#include "match/match_view.h"
#include "support/match_test.h"

class SwipeTimingTest : public MatchTest {
  protected:
    SwipeTimingTest() {
        dispatcher->Register(EventsDef::ON_SWIPE_FAIL, this, &SwipeTimingTest::OnSwipeFail);
    }
    void OnSwipeFail(LostBy mistake) {
        isTooEarly = mistake != LostBy::Late && mistake != LostBy::LowSmash;
    }
    int FramesToLanding() { return Shuttle().predictionPoints.dropFarFrame - logic->gameFrame; }

    bool isTooEarly = false;  // whether the last failed swipe was too early
};

// A ring is lit while a smash is possible. If the player swipes earlier, the smash must not wait
// for the shuttle. Otherwise players could hit every shuttle by swiping down all the time.
TEST_F(SwipeTimingTest, SmashWaitsForTheShuttleOnlyIfItsRingIsLit) {
    const HitOp smash{.shotType = ShotType::Stand_Smash, .swipeTimeType = SwipeTimeType::Middle};
    // Swipes a smash when the shuttle is `distance` metres away from the player. Returns whether
    // the smash waits until the shuttle arrives.
    const auto swipe = [&](double distance, double upwards, double forwards = 12) {
        Start();
        Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0.0, upwards, -forwards});
        while (!Home().hitMgr.IsDistanceAvaild(Shuttle().curPosition, Fix64(distance))) Frame();
        Home().hitMgr.DoAccurateHit(smash);
        Frame();
        return !Home().hitMgr.waitToHit.IsEmpty();
    };
    const auto isSmashed = [&] {
        while (!Shuttle().lastHitFromHomeField && logic->IsPlaying()) Frame();
        return Shuttle().lastHitInfo.shotType == ShotType::Stand_Smash;
    };
    EXPECT_TRUE(swipe(0.8, 8));
    EXPECT_TRUE(isSmashed());

    EXPECT_FALSE(swipe(4, 8));
    EXPECT_TRUE(isTooEarly);
    const Fix64_3 place = Home().props.position;
    int frames = 0;
    for (; Home().IsInAction(); ++frames) {
        Home().hitMgr.DoAccurateHit(smash);
        logic->AddMoveOp({0.0, -6.0});
        Frame();
    }
    EXPECT_EQ(frames, 41) << "a frame is slightly shorter than 0.02 s in fixed point";
    EXPECT_TRUE(Home().hitMgr.waitToHit.IsEmpty() && Home().props.position == place);
    while (Shuttle().curPosition.y > 2) {
        EXPECT_FALSE(Home().swipeTiming.IsSmashRingLit())
            << "otherwise the player could keep swiping until a smash hits";
        Frame();
    }
    isTooEarly = false;
    Home().hitMgr.DoAccurateHit(
        {.shotType = ShotType::Drop_Far, .swipeTimeType = smash.swipeTimeType});
    EXPECT_FALSE(isSmashed());
    EXPECT_TRUE(Shuttle().lastHitFromHomeField && Shuttle().lastHitInfo.IsBadShot());
    EXPECT_FALSE(isTooEarly) << "the bad hit was swiped in time";

    EXPECT_TRUE(swipe(0.8, 8));
    Home().hitMgr.DoAccurateHit(
        {.shotType = ShotType::Drop_Far, .swipeTimeType = smash.swipeTimeType});
    Frame();
    EXPECT_TRUE(isTooEarly && Home().swipeTiming.HasRingBeenLit())
        << "the player reads that this was the moment for a smash";
    Home().hitMgr.DoAccurateHit(smash);
    Frame();
    EXPECT_TRUE(Home().hitMgr.waitToHit.IsEmpty()) << "a smash right after a too early clear fails";
    EXPECT_EQ(logic->statisticsMgr.ReasonOf({}), LostBy::MissedSmash) << "it was not too late";

    EXPECT_FALSE(swipe(4, 2.5, 20) || isTooEarly)
        << "the shuttle is high but out of reach, so the ring is never lit";
    EXPECT_FALSE(swipe(1, 1) || isTooEarly) << "the shuttle stays too low for a smash";
    while (logic->IsPlaying()) Frame();
    EXPECT_FALSE(Home().IsInAction()) << "the player must be able to serve next";

    struct : MatchGuide {
        bool IsTimingTaught() const override { return false; }
        bool IsSmashWanted() const override { return false; }
    } guide;
    struct : MatchView {
        void PlaySfx(std::string_view) override { ++sounds; }
        int sounds = 0;
    } show;
    MatchGuide::Use(&guide);
    MatchView::Use(&show);
    EXPECT_TRUE(swipe(4, 8)) << "before the timing is taught, early smashes wait";
    EXPECT_FALSE(swipe(1, 1) || Home().IsInAction() || show.sounds > 0)
        << "lenient levels have no penalty";
    while (logic->IsPlaying()) Frame();
    EXPECT_EQ(logic->statisticsMgr.lostPoints[static_cast<int>(LostBy::Late)], 1)
        << "the player does not know smashes yet";
    MatchView::Use(nullptr);
    MatchGuide::Use(nullptr);
}

// A swipe that is much too early causes a bad hit. Otherwise players who ignore the shuttle would
// hit it as well as players who watch it.
TEST_F(SwipeTimingTest, SwipeLongBeforeTheShuttleArrivesCausesABadHit) {
    struct : MatchGuide {
        bool GuideAwayScoreIsAdd() const override { return isLenient; }
        bool isLenient = false;
    } guide;
    MatchGuide::Use(&guide);
    // `swipes` contains the frames in which the player swipes, counted back from the frame in which
    // the shuttle would land.
    const auto isBad = [&](std::vector<int> swipes) {
        Start();
        isTooEarly = false;
        Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0.0, 8.0, -12.0});
        while (!Shuttle().lastHitFromHomeField && logic->IsPlaying()) {
            if (std::ranges::find(swipes, FramesToLanding()) != swipes.end())
                Home().hitMgr.DoAccurateHit(
                    {.shotType = ShotType::Drop_Far, .swipeTimeType = SwipeTimeType::Middle});
            Frame();
        }
        EXPECT_TRUE(Shuttle().lastHitFromHomeField);
        return Shuttle().lastHitInfo.IsBadShot();
    };
    EXPECT_FALSE(isBad({25}) || isTooEarly);
    EXPECT_TRUE(isBad({40}) && isTooEarly)
        << "otherwise swipes in a steady rhythm would hit quick and slow clears";
    EXPECT_TRUE(isBad({80, 25})) << "the first of two swipes was too early";
    guide.isLenient = true;
    EXPECT_FALSE(isBad({80}));
    EXPECT_TRUE(isTooEarly) << "lenient levels also report early swipes";
    MatchGuide::Use(nullptr);
}

// Many beginners swipe up as soon as the smash ring lights up. Against opponents who return smashes
// better than clears, they only have to wait a little longer.
TEST_F(SwipeTimingTest, PlayersReadThatTheyMissedASmashOnlyIfItWasTheBestShot) {
    struct : MatchGuide {
        bool IsInGuide_5() const override { return isOnlySmash; }
        bool isOnlySmash = false;
    } guide;
    MatchGuide::Use(&guide);
    // The lists contain the numbers for clears, drops, jump smashes, serves and smashes.
    const struct {
        std::vector<int> reciveMistake;
        bool isOnlySmash;
        LostBy reason;
    } cases[] = {{{}, false, LostBy::MissedSmash},
                 {{99, 0, 0, 99, 99}, false, LostBy::MissedSmash},
                 {{0, 0, 0, 99, 1}, false, LostBy::Early},
                 {{0, 0, 0, 99}, false, LostBy::Early},  // all smashes are returned well
                 {{0, 0, 0, 99, 1}, true, LostBy::MissedSmash}};
    for (const auto& [reciveMistake, isOnlySmash, reason] : cases) {
        SCOPED_TRACE(testing::PrintToString(reciveMistake));
        guide.isOnlySmash = isOnlySmash;
        away.robotBehaviors.front().reciveMistake = reciveMistake;
        away.robotBehaviorType = RobotBehaviorType::B;  // the opponent is exhausted
        Start();
        Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0.0, 8.0, -12.0});
        while (!Home().swipeTiming.HasRingBeenLit()) Frame();
        Home().hitMgr.DoAccurateHit(
            {.shotType = ShotType::Drop_Far, .swipeTimeType = SwipeTimeType::Middle});
        Frame();
        EXPECT_EQ(logic->statisticsMgr.ReasonOf({}), reason);
        while (!Shuttle().lastHitFromHomeField) Frame();
        EXPECT_EQ(logic->statisticsMgr.missedSmashCount, reason == LostBy::MissedSmash);
    }
    MatchGuide::Use(nullptr);
}

TEST_F(SwipeTimingTest, MarkShowsWhenAndInWhichDirectionToSwipe) {
    struct : MatchGuide {
        bool IsSmashWanted() const override { return isSmashWanted; }
        bool IsInGuide_5() const override { return isOnlySmash; }
        bool isSmashWanted = true, isOnlySmash = false;
    } guide;
    MatchGuide::Use(&guide);
    const auto fly = [&](double upwards, double forwards) {
        Start();
        Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0.0, upwards, -forwards});
    };
    // Returns the swipes that the marks ask for until the shuttle lands, while the player does not
    // swipe. "both": the player can choose between a smash and a clear.
    const auto marks = [&] {
        std::string shown;
        for (std::string last = "none "; logic->IsPlaying(); Frame()) {
            const SwipeTiming& timing = Home().swipeTiming;
            const bool isDown = timing.Mark() == SwipeMark::Down, isUp = timing.IsTimeForClear();
            EXPECT_EQ(timing.Mark() == SwipeMark::Up, isUp && !isDown);
            const char* const mark = isDown && isUp ? "both "
                                     : isDown       ? "down "
                                     : isUp         ? "up "
                                                    : "none ";
            if (mark != last) shown += mark;
            last = mark;
        }
        return shown;
    };
    const auto marksOf = [&](double upwards, double forwards) {
        fly(upwards, forwards);
        return marks();
    };
    EXPECT_EQ(marksOf(8, 7), "down both up none ") << "a high shuttle can be smashed first";
    EXPECT_EQ(marksOf(1, 9), "up none ") << "a low shuttle can't be smashed";
    EXPECT_EQ(marksOf(0, 3), "") << "the shuttle does not reach the net";
    EXPECT_EQ(marksOf(-2, 20), "") << "the net will stop the shuttle";
    guide.isSmashWanted = false;
    EXPECT_EQ(marksOf(8, 7), "up none ");
    guide = {};
    guide.isOnlySmash = true;
    EXPECT_EQ(marksOf(8, 7), "down none ") << "the guide ignores other swipes";
    guide = {};

    // Players who see the smash ring already wait for the next arrow. It must not be early.
    for (const bool isRingShown : {true, false}) {
        guide.isSmashWanted = isRingShown;
        fly(8, 7);
        while (!Home().swipeTiming.IsTimeForClear()) Frame();
        EXPECT_EQ(FramesToLanding() - SwipeTiming::EarliestBeforeLanding,
                  isRingShown ? 0 : +SwipeTiming::ShortestReaction);
    }
    guide = {};

    fly(1, 9);
    while (Home().swipeTiming.Mark() == SwipeMark::None) Frame();
    Home().hitMgr.DoAccurateHit(
        {.shotType = ShotType::Drop_Far, .swipeTimeType = SwipeTimeType::Middle});
    EXPECT_EQ(Home().swipeTiming.Mark(), SwipeMark::None) << "the player has already swiped";

    fly(8, 7);
    while (!Home().swipeTiming.IsTimeForClear()) Frame();
    Home().hitMgr.DoAccurateHit(
        {.shotType = ShotType::Stand_Smash, .swipeTimeType = SwipeTimeType::Middle});
    EXPECT_EQ(Home().swipeTiming.Mark(), SwipeMark::Down);
    EXPECT_FALSE(Home().swipeTiming.IsTimeForClear()) << "the player has chosen the smash";
    MatchGuide::Use(nullptr);
}

// No bullet time slows the shuttle down for them.
TEST_F(SwipeTimingTest, ExhaustedPlayersCanSwipeEarlier) {
    for (const bool isExhausted : {false, true}) {
        Start();
        if (isExhausted) Home().props.hp = 0;
        isTooEarly = false;
        Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0.0, 8.0, -7.0});
        Frame();  // predicts the flight
        while (FramesToLanding() > SwipeTiming::EarliestWhenExhausted) Frame();
        EXPECT_EQ(Home().swipeTiming.IsTimeForClear(), isExhausted);
        Home().hitMgr.DoAccurateHit(
            {.shotType = ShotType::Drop_Far, .swipeTimeType = SwipeTimeType::Middle});
        Frame();
        EXPECT_NE(isTooEarly, isExhausted);
    }
}

// Players who wait for the ring must still have time to swipe. Only bullet time gives it to them
// after quick shots.
TEST_F(SwipeTimingTest, RingClosesSoonerForExhaustedPlayersIfTheShuttleLandsSoon) {
    constexpr double SwipeSeconds = 0.35;  // of a slow swipe
    for (const bool isQuick : {false, true})
        for (const bool isExhausted : {false, true}) {
            SCOPED_TRACE(testing::Message() << isQuick << isExhausted);
            Start();
            if (isExhausted) Home().props.hp = 0;
            if (isQuick)
                Fly(Away(), ShotType::Stand_Smash, {0.0, 2.6, 3.0}, {0.0, -4.0, -30.0});
            else
                Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0.0, 8.0, -9.0});
            while (!Home().swipeTiming.IsTimeForClear()) Frame();
            const double ring = static_cast<double>(Home().swipeTiming.RingSeconds());
            const double longest = static_cast<double>(SwipeTiming::LongestRingSeconds);
            EXPECT_EQ(ring < longest, isExhausted && isQuick);
            EXPECT_TRUE(ring + SwipeSeconds < FramesToLanding() * 0.02 || !isExhausted);
        }
}

// After a flat return, the shuttle is still a little too far away when the ring closes. The shot
// then waits for it.
TEST_F(SwipeTimingTest, PlayersWhoWaitForTheRingHitWell) {
    for (RobotBehaviorData& each : away.robotBehaviors) {
        each.bullettimeRate = 1;
        each.totalFrameTimes = 3;  // as all opponents
    }
    const int ring = static_cast<int>(SwipeTiming::LongestRingSeconds / Fix64(0.02f));
    for (const int wait : {ring - 6, ring, ring + 3}) {
        SCOPED_TRACE(wait);
        Start();
        Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0, 1, -16});
        while (!Home().swipeTiming.IsTimeForClear()) Frame();
        Frames(wait);
        Home().hitMgr.DoAccurateHit(
            {.angle = 90, .shotType = ShotType::Drop_Far, .swipeTimeType = SwipeTimeType::Middle});
        while (!Shuttle().lastHitFromHomeField && logic->IsPlaying()) Frame();
        const bool isGood =
            Shuttle().lastHitInfo.shotQualityLevel == RVBattleConst::PERFECT_QUALITY;
        EXPECT_EQ(isGood, wait >= ring);
        EXPECT_EQ(logic->statisticsMgr.Mistake(), isGood ? LostBy::Chance : LostBy::SlightlyEarly);
    }
}

// The shuttle is nearly too low to hit. A shot that waited until it is closer would miss it.
TEST_F(SwipeTimingTest, LateDropsDontWaitForABetterHit) {
    Start();
    Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0, 1, -16});
    const auto afterNext = [this] { return Shuttle().PathFromNow().After(2).position; };
    while (afterNext().y >= tuning->baseConfig.hitBaseParamConfig.minDropFarHeight) Frame();
    Home().props.position = afterNext().ProjectXZ() - Fix64_3(0.0, 0.0, 0.9);
    Home().hitMgr.DoAccurateHit(
        {.angle = 90, .shotType = ShotType::Drop_Near, .swipeTimeType = SwipeTimeType::Middle});
    while (!Shuttle().lastHitFromHomeField && logic->IsPlaying()) Frame();
    EXPECT_TRUE(Shuttle().lastHitFromHomeField);
}

// Serves fall less steeply than other shots, so they pass the player far from the body.
TEST_F(SwipeTimingTest, HighServesCanBeSmashedWell) {
    // Lets the opponent serve, and smashes when the ring lights up. Returns whether it does.
    // `error` is the angle between the swipe and the arrow at the ring, in degrees.
    const auto smash = [&](double upwards, int error = 0) {
        Start();
        Fly(Away(), ShotType::Serve, {-0.5, 1.15, 2.25}, {3.0, upwards, -9.5});
        while (logic->IsPlaying() && !Home().swipeTiming.IsSmashRingLit()) Frame();
        if (!logic->IsPlaying()) return false;
        Frames(25);  // the player needs time to react
        Home().hitMgr.DoAccurateHit({.angle = Home().swipeTiming.SmashAngle() + error,
                                     .velocityRate = Fix64::Half,
                                     .shotType = ShotType::Stand_Smash,
                                     .swipeTimeType = SwipeTimeType::Middle});
        bool isNear = false;
        for (; !Shuttle().lastHitFromHomeField; Frame())
            isNear = Home().hitMgr.IsHitPerfectTiming(Shuttle().curPosition);
        EXPECT_FALSE(isNear) << "any smash would be good";
        return true;
    };
    EXPECT_FALSE(smash(3.5)) << "otherwise players could smash each serve in a fixed rhythm";
    EXPECT_TRUE(smash(4));
    EXPECT_EQ(Shuttle().lastHitInfo.shotType, ShotType::Stand_Smash);
    EXPECT_EQ(Shuttle().lastHitInfo.shotQualityLevel, RVBattleConst::PERFECT_QUALITY)
        << "the smash could fly into the net, although the game has asked for it";
    for (const int error : {-15, 15}) {
        EXPECT_TRUE(smash(4, error));
        Frame();  // predicts the flight
        EXPECT_TRUE(logic->gameData.baseConfig.courtData.venueBounds.Contains(
            Shuttle().GetNextDownPosition()))
            << "players never swipe exactly in the direction of the arrow";
    }
}

TEST_F(SwipeTimingTest, MistakesDoNotAffectTheNextRally) {
    Start();
    const auto startShot = [&] {
        Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0.0, 8.0, -12.0});
    };
    const auto swipe = [&](ShotType shot) {
        isTooEarly = false;
        Home().hitMgr.DoAccurateHit({.shotType = shot, .swipeTimeType = SwipeTimeType::Middle});
        Frame();
    };
    startShot();
    swipe(ShotType::Drop_Far);
    EXPECT_TRUE(isTooEarly);
    Home().hitMgr.ClearWaitHit();
    while (logic->curState != GameState::READY) Frame();
    EXPECT_FALSE(Home().swipeTiming.willHitBadly) << "the next serve would deviate twice as far";

    startShot();
    swipe(ShotType::Stand_Smash);
    EXPECT_TRUE(isTooEarly) << "the ring was not lit yet";
    while (logic->curState != GameState::READY) Frame();

    startShot();
    while (FramesToLanding() != 25) Frame();
    swipe(ShotType::Drop_Far);
    while (!Shuttle().lastHitFromHomeField && logic->IsPlaying()) Frame();
    EXPECT_TRUE(Shuttle().lastHitFromHomeField && !Shuttle().lastHitInfo.IsBadShot());
}

// Players follow the arrow that they have seen. They must not miss the shuttle if it sinks too low
// for a smash before their swipe ends.
TEST_F(SwipeTimingTest, SmashThatComesTooLateBecomesAClear) {
    for (const bool isHigh : {false, true}) {
        SCOPED_TRACE(isHigh);
        Start();
        if (isHigh)
            Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0.0, 8.0, -7.0});
        else
            Fly(Away(), ShotType::Drop_Near, {0.0, 1.6, 3.0}, {0.0, 2.0, -7.0});
        while (!Home().swipeTiming.IsSmashRingLit()) Frame();
        // Some players only react when the arrow up appears beside the one that points down.
        while (isHigh && !Home().swipeTiming.IsTimeForClear()) Frame();
        EXPECT_EQ(Home().swipeTiming.Mark(), SwipeMark::Down);
        Frames(isHigh ? 20 : 25);
        Home().hitMgr.DoAccurateHit(
            {.shotType = ShotType::Stand_Smash, .swipeTimeType = SwipeTimeType::Middle});
        while (!Shuttle().lastHitFromHomeField && logic->IsPlaying()) Frame();
        EXPECT_EQ(Shuttle().lastHitInfo.shotType, ShotType::Drop_Far);
        EXPECT_TRUE(Shuttle().lastHitFromHomeField);
        EXPECT_FALSE(isTooEarly);
        EXPECT_FALSE(Shuttle().lastHitInfo.IsBadShot());
    }
}

// Otherwise, players would see a clear that does not count, and read that they should have smashed.
TEST_F(SwipeTimingTest, LateSmashMissesWhereOnlySmashesCount) {
    struct : MatchGuide {
        bool IsInGuide_5() const override { return true; }
    } guide;
    MatchGuide::Use(&guide);
    Start();
    Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0.0, 8.0, -7.0});
    while (!Home().swipeTiming.IsSmashRingLit()) Frame();
    while (Home().swipeTiming.IsSmashRingLit()) Frame();
    isTooEarly = true;
    Home().hitMgr.DoAccurateHit(
        {.shotType = ShotType::Stand_Smash, .swipeTimeType = SwipeTimeType::Middle});
    while (!Shuttle().lastHitFromHomeField && logic->IsPlaying()) Frame();
    EXPECT_FALSE(Shuttle().lastHitFromHomeField);
    EXPECT_FALSE(isTooEarly);
    EXPECT_EQ(logic->statisticsMgr.lostPoints[static_cast<int>(LostBy::Late)], 1);
    MatchGuide::Use(nullptr);
}
