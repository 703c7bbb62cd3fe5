#include "config/tables/skill_effect.h"
#include "core/events/match_events.h"
#include "match/match_guide.h"
#include "match/match_show.h"
#include "support/match_test.h"

class HitManagerTest : public MatchTest {
  protected:
    HitManagerTest() {
        dispatcher->Register(EventsDef::ON_SWIPE_FAIL, this, &HitManagerTest::OnSwipeFail);
    }
    // Returns the result of a smash swipe with the shuttle at this height above the player.
    ShotType Smash(double height) {
        logic->hitInfo = {};
        Shuttle().curPosition = Home().props.position + Fix64_3(0, Fix64(height), 0);
        Home().hitMgr.waitToHit = {.shotType = ShotType::Stand_Smash,
                                   .swipeTimeType = SwipeTimeType::Middle};
        Home().hitMgr.TryHitWait();
        return logic->hitInfo.shotType;
    }
    void OnSwipeFail(bool isEarly) { isTooEarly = isEarly; }
    // Starts a shot of the opponent that is far from landing.
    void ShuttleComes() {
        Fly(Away(), ShotType::Drop_Far, {0, 2, 3}, {0, 6, -6});
        Frame();
    }

    bool isTooEarly = false;  // the last feedback on a failed swipe
};

TEST_F(HitManagerTest, ASmashWantsItsMoment) {
    Start();
    ShuttleComes();
    EXPECT_EQ(Smash(2.1), ShotType::Stand_Smash);
    EXPECT_EQ(Smash(1.5), ShotType::Bad);
}

TEST_F(HitManagerTest, WhoCanJumpSmashesHighAndBadShotsFromTheAir) {
    Configs::SkillEffect jump;
    jump.EffectType = {static_cast<int>(SkillEffectType::FlySmash)};
    home.skillEffectList = {&jump};
    Start();
    ShuttleComes();
    EXPECT_EQ(Smash(2.1), ShotType::Stand_Smash);
    EXPECT_EQ(Smash(2.5), ShotType::Fly_Smash);
    Shuttle().lastHitInfo.shotQualityLevel = RVBattleConst::BAD_QUALITY;
    EXPECT_EQ(Smash(2.1), ShotType::Fly_Smash);
}

TEST_F(HitManagerTest, TheBackhandReachesLessAndNobodyReachesAcrossTheNet) {
    tuning->baseConfig.hitBaseParamConfig.backhandHitableDistance = Fix64::Half;
    Start();
    for (Actor* actor : {&Home(), &Away()}) {
        const int side = actor->isHomeCourt ? 1 : -1;
        actor->SetPosition({0.0, side * -0.5});
        const auto reaches = [&](double x, double z) {
            return actor->hitMgr.IsHitTimingAvaildByType({side * x, 1.0, side * z},
                                                         ShotType::Drop_Far);
        };
        EXPECT_TRUE(reaches(1, -0.5));
        EXPECT_FALSE(reaches(-1, -0.5)) << "the backhand side";
        EXPECT_TRUE(reaches(-0.4, -0.5));
        EXPECT_FALSE(reaches(0, 0.1));
    }
}

TEST_F(HitManagerTest, TellsInWhichFrameAWaitingShotWillBeHit) {
    Configs::SkillEffect jump;
    jump.EffectType = {static_cast<int>(SkillEffectType::FlySmash)};
    for (const bool canJump : {false, true})
        for (const ShotType shot :
             {ShotType::Drop_Far, ShotType::Drop_Near, ShotType::Stand_Smash}) {
            if (canJump) home.skillEffectList = {&jump};
            Start();
            ShuttleComes();
            while (!Home().hitMgr.IsDistanceAvaild(Shuttle().curPosition, 2)) Frame();
            EXPECT_EQ(Home().hitMgr.GetHitFrame(), 0) << "nothing waits";
            Home().hitMgr.waitToHit = {.shotType = shot, .swipeTimeType = SwipeTimeType::Middle};
            Frame();
            while (Home().moveCtrl.isMoving) Frame();
            const int frame = Home().hitMgr.GetHitFrame();
            EXPECT_GT(frame, logic->gameFrame + 5) << "long enough before";
            while (!Shuttle().lastHitFromHomeField && logic->IsPlaying()) Frame();
            EXPECT_EQ(frame, logic->gameFrame - 1) << static_cast<int>(shot) << canJump;
        }
}

// Otherwise a player who always swipes down, without looking, would always hit the shuttle.
TEST_F(HitManagerTest, ASmashWaitsForItsMomentOnlyOnceItsRingIsLit) {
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
TEST_F(HitManagerTest, AShuttleThatIsSwipedLongBeforeItComesIsHitBadly) {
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

TEST_F(HitManagerTest, ARallyBeginsWithoutTheMistakesOfTheLastOne) {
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

// Otherwise a player who runs to the net after each hit and smashes a moment later would nearly
// always hit the shuttle.
TEST_F(HitManagerTest, TheRingIsLitForASecondAtMostAlsoAtTheNet) {
    Start();
    Home().SetPosition({0, -2});
    Fly(Away(), ShotType::Drop_Far, {0.0, 1.6, 3.0}, {0.0, 16.0, -6.0});
    while (!Home().hitMgr.IsSmashRingLit()) Frame();
    Home().hitMgr.waitToHit = {.shotType = ShotType::Stand_Smash,
                               .swipeTimeType = SwipeTimeType::Middle};
    EXPECT_EQ(Home().hitMgr.GetHitFrame(), logic->gameFrame + 50);
}
