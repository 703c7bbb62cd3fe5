/*
 * Checks the ring and the line that show where a shot will land. The fixture starts a match
 * without automatic play and prepares one clear, which the tests change and pass to OnHit() of the
 * logic. That call updates the ring and the line in the scene, and the tests read the result from
 * transforms, line points and material properties. PreviewShot() is also called directly for
 * values that the scene doesn't show.
 */
#include "core/app.h"
#include "match/rally/game_logic.h"
#include "match_view/rings/landing_ring.h"
#include "match_view/rings/shot_preview.h"
#include "match_view/scene/rv_game_scene.h"
#include "watched_match_fixture.h"

using engine::Vector3;

namespace {

class RingsTest : public WatchedMatchTest {
  protected:
    RingsTest() {
        match.isAutoPlayed = false;
        EXPECT_EQ(match.Start(1), "");
        Run(0.1);
        hit.hitActorID = Player().id;
        hit.shotType = ShotType::Drop_Far;
        hit.swipeTimeType = SwipeTimeType::Middle;
        hit.hitPoint = {0.0f, 1.5f, -4.0f};
        hit.heightAngle = 50;
        hit.launchDirection = 90;
        hit.speed = 14;
        // The velocity is derived from the angles and the speed, so it must be generated again
        // whenever one of them changes.
        hit.GenBaseVelocity();
    }

    static RVGameLogic& Logic() { return *BattleManager::GetInstance().Logic(); }
    static const Actor& Player() { return *Logic().actorMgr.GetHomeFieldActor(); }
    static RVGameScene& Scene() { return *RVGameScene::GetInstance(); }
    static const engine::LineRenderer& Line() { return *Scene().drawMgr->GetRenderer(888); }
    // The ring is shown and hidden by its scale, so its object can be read at any time.
    static bool HasRing() {
        return Scene().downShowGo->Transform().LocalScale() == Vector3(1, 1, 1);
    }
    static float OnRing(std::string_view property) {
        return Scene().downShowGo->Get<LandingRing>()->material->GetFloat(property);
    }
    static ShotPreview Preview(const HitInfo& info) {
        return PreviewShot(Logic().gameData.baseConfig, info, Player());
    }

    HitInfo hit;
};

TEST_F(RingsTest, ShowsTheRingAtTheLandingPointUntilTheOpponentHits) {
    EXPECT_FALSE(HasRing());
    Logic().badmintonLogic.OnHit(hit);
    ASSERT_TRUE(HasRing());
    EXPECT_GE(OnRing("_Radius"), 0.65f);
    const Vector3 ring = Scene().downShowGo->Transform().Position();
    EXPECT_EQ(Line().points.back().x, ring.x);
    EXPECT_GT(Line().points.size(), 20u);
    EXPECT_EQ(Line().colorGradient.alphaKeys[0].alpha, Scene().color.alphaKeys[0].alpha);

    // A shuttle in the net fades the line out, but the ring stays until the opponent hits.
    match.OnShuttleNet();
    Run(0.3);
    for (const engine::AlphaKey& key : Line().colorGradient.alphaKeys) EXPECT_LT(key.alpha, 0.01f);
    EXPECT_TRUE(HasRing());

    hit.hitActorID = Logic().actorMgr.GetAwayFieldActor()->id;
    Logic().badmintonLogic.OnHit(hit);
    EXPECT_FALSE(HasRing());
    EXPECT_THAT(Line().points, testing::IsEmpty());
}

TEST_F(RingsTest, PreviewLandsWhereTheShuttleLands) {
    // Takes its own copy of the start, then makes the same steps as the preview. That is why the
    // landing points can be compared exactly, with the height removed.
    PredictedFlight flight{hit.hitPoint, hit.velocity};
    Logic().badmintonLogic.OnHit(hit);
    while (!flight.Step(Logic().gameData.baseConfig, hit.shotType)) continue;
    EXPECT_EQ(Scene().downShowGo->Transform().Position(), Vector3(flight.position.ProjectXZ()));
    EXPECT_FALSE(App::Instance->isDebugModel);
    EXPECT_EQ(Scene().Object().Find("0"), nullptr) << "the cubes are only shown in debug mode";
}

TEST_F(RingsTest, MarksWhereTheShotWouldLoseThePoint) {
    // At 0 points, a serve has to land at a negative x, and at 1 point at a positive one. A serve
    // to z = 1 is too short, although a clear may land there. For other shots, the side doesn't
    // depend on the score.
    const struct {
        ShotType shot;
        int score;  // decides into which service box the player has to serve
        float x, z;
        bool wins;
    } cases[] = {{ShotType::Drop_Far, 0, 1, 1, true},  {ShotType::Drop_Far, 0, 1, -1, false},
                 {ShotType::Drop_Far, 0, 3, 1, false}, {ShotType::Drop_Near, 1, -1, 1, true},
                 {ShotType::Serve, 0, -1, 4, true},    {ShotType::Serve, 0, 1, 4, false},
                 {ShotType::Serve, 1, 1, 4, true},     {ShotType::Serve, 1, -1, 4, false},
                 {ShotType::Serve, 0, -1, 1, false}};
    const LandingRing& ring = *Scene().downShowGo->Get<LandingRing>();
    for (const auto& [shot, score, x, z, wins] : cases) {
        // Set before the hit, because the bounds are written to the material when the shuttle is
        // hit.
        Logic().statisticsMgr.homeCourtScore = score;
        hit.shotType = shot;
        Logic().badmintonLogic.OnHit(hit);
        const engine::Vector4 min = ring.material->GetVector("_BoundsMin"),
                              max = ring.material->GetVector("_BoundsMax");
        EXPECT_EQ(min.x <= x && x <= max.x && min.z <= z && z <= max.z, wins)
            << static_cast<int>(shot) << " at " << score << " points lands at " << x << ", " << z;
    }
}

TEST_F(RingsTest, PredictsTheRiskOfHittingTheNet) {
    struct Case {
        int heightAngle, speed;
        NetRisk risk;
        bool isStopped;
    };
    // Some risk alone doesn't decide whether the shuttle is stopped: at 0 degrees and a speed of
    // 12 it is, at 2 degrees and 19 it isn't.
    for (const Case& shot : {Case{60, 14, NetRisk::None, false}, Case{0, 12, NetRisk::Some, true},
                             Case{2, 19, NetRisk::Some, false}, Case{-5, 30, NetRisk::All, true}}) {
        hit.heightAngle = shot.heightAngle;
        hit.speed = shot.speed;
        hit.GenBaseVelocity();
        EXPECT_EQ(Preview(hit).netRisk, shot.risk) << shot.heightAngle;
        Logic().badmintonLogic.OnHit(hit);
        EXPECT_EQ(OnRing("_IsStopped") > 0, shot.isStopped) << shot.heightAngle;
    }
    // Without a speed, the preview contains no landing point. Without a type of shot, the ring has
    // a default radius.
    hit.velocity = {};
    // The velocity was cleared directly. Generating it again would restore it from the speed and
    // the angles.
    EXPECT_FALSE(Preview(hit).simulateHits[7].hasLanded);
    hit.shotType = ShotType::None;
    EXPECT_FLOAT_EQ(Preview(hit).radius, 1.6f);
}

}  // namespace
