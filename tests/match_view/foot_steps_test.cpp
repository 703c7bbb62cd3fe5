// Tests that running players step instead of sliding.
#include "match_view/characters/foot_steps.h"

#include "match_view/characters/role_appearance_ctrl.h"
#include "match_view/views/actor_view.h"
#include "watched_match_fixture.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

// The fixture stands in for an animation: it writes the places of the feet, and FootSteps then
// corrects them during the frame. The body is declared before the component, because the component
// is added to it.
class FootStepsTest : public EngineTest {
  protected:
    FootStepsTest() {
        steps.takesSteps = true;
        steps.feet = {&SceneObject::Create("Left", &body), &SceneObject::Create("Right", &body)};
    }
    Vector3 Place(int foot) const { return {foot == 0 ? -0.12f : 0.12f, 0.07f, 0}; }
    // Moves the body and places its feet, as an animation does, and then runs one frame.
    void Frame(float speed) {
        // The speed is in metres per second, so a speed of 3 moves the body by 0.05 in one frame.
        body.Transform().SetPosition(body.Transform().Position() + Vector3(0, 0, speed / 60));
        // The places have to be written again for each frame, because FootSteps moves the same
        // objects.
        for (int foot = 0; foot < 2; ++foot)
            steps.feet[foot]->Transform().SetLocalPosition(Place(foot));
        engine::Step(1 / 60.0);
    }
    Vector3 Position(int foot) const { return steps.feet[foot]->Transform().Position(); }

    SceneObject& body = SceneObject::Create("Body");
    FootSteps& steps = body.AddComponent<FootSteps>();
};

TEST_F(FootStepsTest, FeetStandStillUntilTheirNextStep) {
    for (const float speed : {0.5f, 3.0f, 6.0f}) {
        int stepCounts[] = {0, 0};
        for (int frame = 0; frame < 120; ++frame) {
            const Vector3 before[] = {Position(0), Position(1)};
            Frame(speed);
            for (int foot = 0; foot < 2; ++foot) {
                const Vector3 now = Position(foot);
                // A foot at rest is at a height of 0.07. Anything slightly above that counts as
                // being in the air.
                const bool wasInAir = before[foot].y > 0.071f, isInAir = now.y > 0.071f;
                // Counts a step once, in the frame in which the foot leaves the ground.
                stepCounts[foot] += isInAir && !wasInAir;
                // The steps need a moment to adapt to the new speed.
                if (frame > 10 && !wasInAir && !isInAir) {
                    // The body moves 0.1 per frame at a speed of 6. A foot that slid along with it
                    // would exceed this limit.
                    EXPECT_LT(engine::Length(now - before[foot]), 0.01f) << speed;
                }
                EXPECT_LT(std::abs(now.z - body.Transform().Position().z), 0.55f) << speed;
            }
        }
        EXPECT_GE(stepCounts[0], 2) << speed;
        // The feet take turns, so one can be at most one step ahead.
        EXPECT_NEAR(stepCounts[0], stepCounts[1], 1) << speed;
    }
}

TEST_F(FootStepsTest, FeetMoveAsAnimatedAfterALastStep) {
    for (int frame = 0; frame < 30; ++frame) Frame(3);
    steps.takesSteps = false;
    Frame(0);
    // At least one foot must still be in the air: the feet finish with a step instead of jumping
    // to their animated places. After 8 frames in total both have arrived.
    EXPECT_GT(std::max(Position(0).y, Position(1).y), 0.08f);
    for (int frame = 0; frame < 7; ++frame) Frame(0);
    for (int foot = 0; foot < 2; ++foot)
        EXPECT_LT(engine::Length(steps.feet[foot]->Transform().LocalPosition() - Place(foot)),
                  1e-4f);
}

TEST_F(FootStepsTest, AStepTakesAFootToItsPlaceInAnotherAnimation) {
    steps.takesSteps = false;
    constexpr Vector3 Places[] = {{-0.12f, 0.07f, 0.4f}, {-0.3f, 0.07f, -0.4f}};
    // Returns the longest way that the left foot covers in a single frame.
    const auto run = [&](int frames, Vector3 place) {
        float furthest = 0;
        for (int frame = 0; frame < frames; ++frame) {
            const Vector3 before = Position(0);
            steps.feet[0]->Transform().SetLocalPosition(place);
            engine::Step(1 / 60.0);
            furthest = std::max(furthest, engine::Length(Position(0) - before));
        }
        return furthest;
    };
    run(3, Places[0]);
    steps.OnClipReplaced();
    // The two places are about 0.82 apart. After a change of clip, the foot must spread this way
    // over several frames and arrive within ten.
    EXPECT_LT(run(10, Places[1]), 0.3f);
    EXPECT_LT(engine::Length(Position(0) - Places[1]), 1e-4f);
    // The same distance without a change of clip belongs to the animation, so the foot must follow
    // it within one frame.
    run(1, Places[0]);
    EXPECT_LT(engine::Length(Position(0) - Places[0]), 1e-4f) << "a clip can move feet very fast";
}

TEST_F(WatchedMatchTest, RunningPlayersDoNotSlide) {
    ASSERT_EQ(match.Start(8), "");
    constexpr float MaxHeight = 0.1f;    // of a foot on the ground
    constexpr float MaxMovement = 0.3f;  // after a point, players are placed on the court
    float way = 0, slideWay = 0;         // metres
    std::map<const ActorView*, std::array<Vector3, 3>> positions;  // of the body and the feet
    for (int frame = 0; frame < 60 * 30; ++frame) {
        engine::Step(1 / 60.0);
        for (const bool isHome : {true, false}) {
            // The opponent of the other side is the player of this side.
            const ActorView* const player = match.View()->actorViewMgr.GetOpponentView(!isHome);
            const auto& feet = player->RoleShowCtrl()->actorGo->Get<FootSteps>()->feet;
            const std::array now{player->GetPosition(), feet[0]->Transform().Position(),
                                 feet[1]->Transform().Position()};
            // Stores the new positions and returns the previous ones. This comes before the
            // `continue` below, so skipped frames still update the positions and the next distance
            // covers just one frame.
            const std::array before = std::exchange(positions[player], now);
            const float moved = engine::Length(now[0] - before[0]);
            if (!player->ActorLogic().moveCtrl.isMoving || moved > MaxMovement) continue;
            way += moved;
            // Keeps this value if no foot is on the ground, and such a frame adds no sliding.
            // Otherwise the foot that moved less counts, because the other one may be in the
            // middle of a step.
            float slide = MaxMovement;
            for (int foot = 1; foot <= 2; ++foot)
                if (now[foot].y < MaxHeight)
                    slide = std::min(slide, engine::Length(now[foot] - before[foot]));
            if (slide < MaxMovement) slideWay += slide;
        }
    }
    // Makes sure that the players ran at all, so that the limit below means something. For a way
    // of 40 metres, the feet may slide less than 10.
    EXPECT_GT(way, 10);
    EXPECT_LT(slideWay, way / 4);
}

}  // namespace
