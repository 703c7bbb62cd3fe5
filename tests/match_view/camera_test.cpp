/*
 * Checks where the match cameras stand, which of them is live and how long a shake lasts. The
 * static functions of RVCameraCtrl are tested with plain numbers, without a scene. The other tests
 * build a main camera with a CameraBrain and a VirtualCameraManager: the manager switches or
 * shakes its virtual cameras, and the tests read the result from the brain or from the camera's
 * noise. Init() has to run before a test switches or shakes cameras.
 */
#include "assets/assets_manager.h"
#include "core/app.h"
#include "engine/draw/virtual_camera.h"
#include "engine/tasks/background.h"
#include "match_view/cameras/rv_camera_ctrl.h"
#include "match_view/cameras/virtual_camera_controller.h"
#include "match_view/cameras/virtual_camera_manager.h"
#include "support/engine_test.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

TEST(RVCameraCtrlTest, StaysBehindThePlayerAndTurnsTowardsTheOpponent) {
    // The height 2 is taken over as y, and the distance 4 puts the camera at -5 - 4 = -9.
    EXPECT_EQ(RVCameraCtrl::CalcCameraPosition(2, {0, 0, -5}, {3, 0, 2}, 4, 1, 0.5f, 3),
              Vector3(1, 2, -9));
    // For a player at z = 2 the camera is still on the negative side, at -6. A plain 2 - 4 would
    // give -2.
    EXPECT_EQ(RVCameraCtrl::CalcCameraPosition(2, {0, 0, 2}, {0, 0, -5}, 4, 1, 0.5f, 3).z, -6);
    EXPECT_EQ(RVCameraCtrl::GetEulerAnglesPitch({}, {1, 0, 0}, 1, 14), 0);
    EXPECT_FLOAT_EQ(RVCameraCtrl::GetEulerAnglesPitch({}, {-5.18f, 0, 0}, 1, 14), -14);
}

TEST(RVCameraCtrlTest, WidensTheFieldOfViewNearTheCenter) {
    // At z = 1 the full 80 is added to 42. At z = 1 + 2 = 3, the end of the range, nothing is
    // added.
    EXPECT_EQ(RVCameraCtrl::CalcCameraFOV({0, 0, 1}, 1, 42, 2, 80), 122);
    EXPECT_EQ(RVCameraCtrl::CalcCameraFOV({0, 0, 3}, 1, 42, 2, 80), 42);
    // A range of 0 must not cause a division by zero.
    EXPECT_EQ(RVCameraCtrl::CalcCameraFOV({0, 0, 1}, 1, 42, 0, 80), 42);
}

class CameraTest : public EngineTest {
  protected:
    // The members below are initialized before this body runs, so the camera object already exists
    // here.
    CameraTest() {
        engine::FinishWorkEveryFrame(true);
        AssetsManager::InitApp();
        SceneObject::Create("App").AddComponent<App>();
        camera.AddComponent<engine::Camera>();
        camera.AddComponent<engine::CameraBrain>();
    }

    void Init() {
        manager.Init();
        for (int frame = 0; frame < 10; ++frame) {
            // The steps take no time: the cameras get ten frames to load, but no timer advances.
            engine::Step(0);
            AssetsManager::Update();
        }
    }
    std::string LiveCameraName() {
        // The brain needs a moment to react to a switch. These 0.05 seconds count towards the
        // durations in the tests.
        Run(0.05);
        return camera.Get<engine::CameraBrain>()->Live()->Name();
    }

    SceneObject& camera = SceneObject::Create("MainCamera");
    VirtualCameraManager& manager =
        SceneObject::Create("VirtualCameraManager").AddComponent<VirtualCameraManager>();
};

// Init() is not called, and no match runs. The controller gets its two targets by hand, and the
// Calculate methods return the targets themselves, without smoothing over frames.
TEST_F(CameraTest, PlacesTheMainCameraByItsConfig) {
    SceneObject &player = SceneObject::Create("Player"), &other = SceneObject::Create("Other");
    player.Transform().SetPosition({0, 0, -5});
    other.Transform().SetPosition({5, 0, 4});
    SceneObject& main = SceneObject::Create("Main");
    main.AddComponent<engine::VirtualCamera>();
    auto& controller = main.AddComponent<VirtualCameraControlller>();
    controller.SyncProps({});
    controller.follow = &player;
    controller.lookAt = &other;
    const Vector3 position = controller.CalculateTargetPosition();
    EXPECT_NEAR(position.x, 0.6667f, 1e-4);
    EXPECT_EQ(position.y, 8.25f);
    EXPECT_EQ(position.z, -5);
    EXPECT_NEAR(controller.CalculateTargetRotation().x, 19.5f, 1e-4);
    EXPECT_NEAR(controller.CalculateTargetRotation().y, 13.3971f, 1e-4);
    EXPECT_EQ(controller.CalculateTargetFOV(), 42);
}

TEST_F(CameraTest, ReturnsToTheMainCameraAfterSpecialCameras) {
    Init();
    EXPECT_EQ(camera.Get<engine::CameraBrain>()->rules.size(), manager.AllCameras().size())
        << "each camera has its own transition";
    EXPECT_EQ(LiveCameraName(), "Main");
    const Vector3 position = camera.Transform().Position();
    manager.SwitchTo(CameraType::Smash);
    EXPECT_EQ(LiveCameraName(), "Smash");
    EXPECT_EQ(camera.Transform().Position(), position) << "the smash camera keeps the current view";
    // This camera returns to the main camera after its own duration.
    manager.SwitchTo(CameraType::FlySmash);
    // With the 0.05 seconds of LiveCameraName(), the camera must still be live after about 0.7
    // seconds and must have handed over after about 0.95.
    Run(0.65);
    EXPECT_EQ(LiveCameraName(), "FlySmash");
    Run(0.2);
    EXPECT_EQ(LiveCameraName(), "Main");
    manager.SwitchTo(CameraType::Custom);  // ignored, because the scene has no such camera
    EXPECT_EQ(LiveCameraName(), "Main");
}

TEST_F(CameraTest, StopsTheShakeAfterItsDuration) {
    Init();
    const auto noise = [&] {
        return manager.AllCameras()[0].vcam->Object().Get<engine::CameraNoise>()->amplitude;
    };
    manager.Shake(0.1f, 1, 2);
    Run(0.05);
    // The second shake starts at 0.05 and lasts until 0.15. The check at 0.13 is later than the
    // end of the first shake, which must not stop the second. At 0.18 both are over.
    manager.Shake(0.1f, 3, 2);
    Run(0.08);
    EXPECT_EQ(noise(), 3);
    Run(0.05);
    EXPECT_EQ(noise(), 0);
}

TEST(CameraTypeTest, IsParsedFromAPartOfItsName) {
    const auto parse = VirtualCameraManager::ParseCameraTypeFromName;
    EXPECT_EQ(parse("smash"), CameraType::Smash);
    // This name also contains "smash", so the longer name has to win.
    EXPECT_EQ(parse("FlySmash"), CameraType::FlySmash);
    EXPECT_EQ(parse("Main"), CameraType::Main);
    EXPECT_EQ(parse("Balcony"), CameraType::Custom);
    EXPECT_EQ(parse(""), CameraType::None);
}

}  // namespace
