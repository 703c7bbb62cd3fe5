#include "core/events/match_events.h"
#include "match/match_guide.h"
#include "match/match_show.h"
#include "support/match_test.h"

class SwipeTimingTest : public MatchTest {
  protected:
    SwipeTimingTest() {
        dispatcher->Register(EventsDef::ON_SWIPE_FAIL, this, &SwipeTimingTest::OnSwipeFail);
    }
    void OnSwipeFail(bool isEarly) { isTooEarly = isEarly; }

    bool isTooEarly = false;  // the last feedback on a failed swipe
};

// Otherwise a player who always swipes down, without looking, would always hit the shuttle.
TEST_F(SwipeTimingTest, ASmashWaitsForItsMomentOnlyOnceItsRingIsLit) {
    const HitOp smash{.shotType = ShotType::Stand_Smash, .swipeTimeType = SwipeTimeType::Middle};
    // Swipes with the shuttle at this distance. Returns whether the smash waits for its moment.
    const auto swipe = [&](double distance, double upwards, double forwards = 7) {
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
    EXPECT_TRUE(swipe(2, 8));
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
    EXPECT_EQ(frames, 41) << "0.02 is a little less in fixed point";
    EXPECT_TRUE(Home().hitMgr.waitToHit.IsEmpty() && Home().props.position == place);
    while (Shuttle().curPosition.y > 2) {
        EXPECT_FALSE(Home().hitMgr.IsSmashRingLit()) << "else he could go on until he meets it";
        Frame();
    }
    Home().hitMgr.DoAccurateHit(
        {.shotType = ShotType::Drop_Far, .swipeTimeType = smash.swipeTimeType});
    EXPECT_FALSE(isSmashed());
    EXPECT_TRUE(Shuttle().lastHitFromHomeField && Shuttle().lastHitInfo.IsBadShot());

    EXPECT_TRUE(swipe(2, 8));
    Home().hitMgr.DoAccurateHit(
        {.shotType = ShotType::Drop_Far, .swipeTimeType = smash.swipeTimeType});
    Frame();
    Home().hitMgr.DoAccurateHit(smash);
    Frame();
    EXPECT_TRUE(Home().hitMgr.waitToHit.IsEmpty()) << "up too early, and down a moment later";

    EXPECT_FALSE(swipe(4, 3, 9) || isTooEarly) << "high, but out of reach: no ring will come";
    EXPECT_FALSE(swipe(1, 1) || isTooEarly) << "it never comes so high";
    while (logic->IsPlaying()) Frame();
    EXPECT_FALSE(Home().IsInAction()) << "the next serve may be his";

    struct : MatchGuide {
        bool IsTimingTaught() const override { return false; }
    } guide;
    struct : MatchShow {
        void PlaySfx(std::string_view) override { ++sounds; }
        int sounds = 0;
    } show;
    MatchGuide::Use(&guide);
    MatchShow::Use(&show);
    EXPECT_TRUE(swipe(4, 8)) << "nobody has told him";
    EXPECT_FALSE(swipe(1, 1) || Home().IsInAction() || show.sounds > 0) << "it costs nothing";
    MatchShow::Use(nullptr);
    MatchGuide::Use(nullptr);
}

// Otherwise a player who swipes up without looking would hit as well as one who waits.
TEST_F(SwipeTimingTest, AShuttleThatIsSwipedLongBeforeItComesIsHitBadly) {
    struct : MatchGuide {
        bool GuideAwayScoreIsAdd() const override { return isForgiving; }
        bool isForgiving = false;
    } guide;
    MatchGuide::Use(&guide);
    const auto isBad = [&](std::vector<int> swipes) {  // frames after the opponent's hit
        Start();
        isTooEarly = false;
        Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0.0, 8.0, -7.0});
        for (int frame = 0; !Shuttle().lastHitFromHomeField && logic->IsPlaying(); ++frame) {
            if (std::ranges::find(swipes, frame) != swipes.end())
                Home().hitMgr.DoAccurateHit(
                    {.shotType = ShotType::Drop_Far, .swipeTimeType = SwipeTimeType::Middle});
            Frame();
        }
        EXPECT_TRUE(Shuttle().lastHitFromHomeField);
        return Shuttle().lastHitInfo.IsBadShot();
    };
    EXPECT_FALSE(isBad({150}) || isTooEarly);
    EXPECT_TRUE(isBad({120}) && isTooEarly)
        << "else one steady rhythm met quick and slow clears alike";
    EXPECT_TRUE(isBad({60, 150})) << "he swipes in a rhythm";
    guide.isForgiving = true;
    EXPECT_FALSE(isBad({60}));
    EXPECT_TRUE(isTooEarly) << "he hears it where it costs nothing yet";
    MatchGuide::Use(nullptr);
}

TEST_F(SwipeTimingTest, ARallyBeginsWithoutTheMistakesOfTheLastOne) {
    Start();
    const auto fly = [&] { Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0.0, 8.0, -7.0}); };
    const auto swipe = [&](ShotType shot) {
        isTooEarly = false;
        Home().hitMgr.DoAccurateHit({.shotType = shot, .swipeTimeType = SwipeTimeType::Middle});
        Frame();
    };
    fly();
    swipe(ShotType::Drop_Far);
    EXPECT_TRUE(isTooEarly);
    Home().hitMgr.ClearWaitHit();
    while (logic->curState != GameState::READY) Frame();

    fly();
    swipe(ShotType::Stand_Smash);
    EXPECT_TRUE(isTooEarly) << "its ring is still to come";
    while (logic->curState != GameState::READY) Frame();

    fly();
    Frames(150);
    swipe(ShotType::Drop_Far);
    while (!Shuttle().lastHitFromHomeField && logic->IsPlaying()) Frame();
    EXPECT_TRUE(Shuttle().lastHitFromHomeField && !Shuttle().lastHitInfo.IsBadShot());
}
