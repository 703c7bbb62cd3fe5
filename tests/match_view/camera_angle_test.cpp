// Tests how the main camera reacts to the angle of a shot.
#include "core/app.h"
#include "core/utils/pause_utils.h"
#include "match/rally/game_logic.h"
#include "match_view/cameras/virtual_camera_controller.h"
#include "watched_match_fixture.h"

namespace {

// The constructor puts the shuttle at z = 3 and the home player at z = -3, so a shot along
// negative z flies straight at the player. The camera under test is the one of the running match,
// and it reads this state directly.
class CameraAngleTest : public WatchedMatchTest {
  protected:
    CameraAngleTest() {
        match.isAutoPlayed = false;
        EXPECT_EQ(match.Start(1), "");
        Run(0.1);
        Camera().SyncProps({});
        Shuttle().curPosition = {0, 1, 3};
        Logic().actorMgr.GetHomeFieldActor()->SetPosition({0, -3});
    }
    static RVGameLogic& Logic() { return *BattleManager::GetInstance().Logic(); }
    static RVBadmintonLogic& Shuttle() { return Logic().badmintonLogic; }
    static VirtualCameraControlller& Camera() { return *App::Instance->virCam; }

    // Gives the shuttle a velocity with this angle to the long side of the court, as if `hitter`
    // had hit it.
    static void Fly(const Actor& hitter, float degrees) {
        const float angle = degrees * engine::DegreesToRadians;
        Shuttle().lastHitInfo.hitActorID = hitter.id;
        // The horizontal speed is 20 for every angle. 0 degrees gives (0, 3, -20), straight
        // towards the home player, and 90 degrees would fly purely sideways.
        Shuttle().lastHitInfo.velocity = {std::sin(angle) * 20, 3.0f, -std::cos(angle) * 20};
    }
};

TEST_F(CameraAngleTest, WidensForShotsThatPassThePlayer) {
    const Actor& opponent = *Logic().actorMgr.GetAwayFieldActor();
    // The type of the list is deduced from the first pair, so only that one is spelled out. The
    // tolerance is tighter than the gap between 30 and 29.541, so the test pins the computed
    // angle, not the given one.
    for (const auto& [degrees, seen] :
         {std::pair(0.0f, 0.0f), {30, 29.541f}, {45, 44.765f}, {60, 60}, {75, 74.930f}}) {
        Fly(opponent, degrees);
        EXPECT_NEAR(Camera().GetB2PAngle(), seen, 0.01f);
    }
    // The last shot of the loop, at 75 degrees, is still set. Only the part above 20 degrees
    // counts: 54.93 * 0.3 widens the view from 42 to about 58.5, and 54.93 * 0.15 lowers the tilt
    // from 19.5 to about 11.3.
    EXPECT_NEAR(Camera().CalculateTargetFOV(), 42 + (74.93f - 20) * 0.3f, 0.01f);
    EXPECT_NEAR(Camera().CalculateTargetRotation().x, 19.5f - (74.93f - 20) * 0.15f, 0.01f);

    Shuttle().curPosition = {0, 1, -1};  // too close to the player for a useful angle
    EXPECT_EQ(Camera().GetB2PAngle(), 0);
    Shuttle().curPosition = {0, 1, 3};
    // The shuttle is back in its useful position, so the 0 can only come from the hitter: a shot
    // by the home player does not count.
    Fly(*Logic().actorMgr.GetHomeFieldActor(), 60);
    EXPECT_EQ(Camera().GetB2PAngle(), 0);
}

TEST_F(CameraAngleTest, StaysWhenTheShuttleHasPassedThePlayer) {
    float& view = Camera().Object().Get<engine::VirtualCamera>()->fieldOfView;
    view = 42;
    Camera().Transform().SetLocalEuler({19.5f, 0, 0});
    Fly(*Logic().actorMgr.GetAwayFieldActor(), 0);
    // The shuttle is now behind the player but still flies away from him, which makes the angle
    // 180 and the calculated target 90. The view must not follow that target.
    Shuttle().curPosition = {0, 1, -6};
    EXPECT_NEAR(Camera().GetB2PAngle(), 180, 0.01f);
    EXPECT_NEAR(Camera().CalculateTargetFOV(), 42 + 160 * 0.3f, 0.01f);
    // The next test shows that the camera still moves during such a pause, so the pause is not
    // what keeps the view at 42.
    const PauseUtils::Pause pause = PauseUtils::PauseMatchAndTime();
    Run(1);
    EXPECT_EQ(view, 42);
    EXPECT_NEAR(Camera().Transform().LocalEuler().x, 19.5f, 1e-3f);
}

TEST_F(CameraAngleTest, MovesSmoothlyWhenTheAngleJumps) {
    float& view = Camera().Object().Get<engine::VirtualCamera>()->fieldOfView;
    const auto tilt = [] { return Camera().Transform().LocalEuler().x; };
    view = 42;
    Camera().Transform().SetLocalEuler({19.5f, 0, 0});
    Fly(*Logic().actorMgr.GetAwayFieldActor(), 75);
    // The target is about 58.5, but one frame may cover only 0.1 to 0.5 of the 16.5 degrees. A
    // jump would fail the upper limit, a camera at rest the lower one.
    engine::Step(1 / 60.0);
    EXPECT_GT(view, 42.1f);
    EXPECT_LT(view, 42.5f);
    EXPECT_LT(tilt(), 19.4f);
    EXPECT_GT(tilt(), 19.3f);
    const PauseUtils::Pause pause = PauseUtils::PauseMatchAndTime();
    Run(1);
    EXPECT_GT(view, 55) << "a lesson that waits for the player does not stop the camera";
}

TEST_F(CameraAngleTest, LooksUpAsFastToTheLeftAsToTheRight) {
    const auto tiltAfterOneFrame = [](float turn) {
        // Turns of -3 and 357 degrees are the same. The round trip through a quaternion yields the
        // angles in the engine's own form, while the target keeps the plain number, so the tilt
        // must not depend on how a turn is written.
        const engine::Vector3 current = engine::Quaternion::FromEuler({19.5f, turn, 0}).Euler();
        return Camera().LerpRotation(current, {10, turn, 0}).x;
    };
    EXPECT_NEAR(tiltAfterOneFrame(-3), tiltAfterOneFrame(3), 1e-3);
}

TEST_F(CameraAngleTest, LooksUpAtHighShuttles) {
    // Compared with the base values 19.5 and 42, the camera looks 3.8 degrees further up and sees
    // 5.5 degrees more.
    Shuttle().curPosition.y = Fix64(3.8f);
    EXPECT_NEAR(Camera().CalculateTargetRotation().x, 15.7f, 1e-3);
    EXPECT_NEAR(Camera().CalculateTargetFOV(), 47.5f, 1e-3);
}

TEST_F(CameraAngleTest, DoesNotMoveWhileAGuideControlsIt) {
    Camera().IsGuideControl = true;
    Camera().Transform().SetPosition({1, 2, 3});
    Run(0.1);
    EXPECT_EQ(Camera().Transform().Position(), engine::Vector3(1, 2, 3));
}

}  // namespace
