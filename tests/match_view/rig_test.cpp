// Tests how heads and hands follow the shuttle.
#include "engine/scene/scene_object.h"
#include "match/rally/game_logic.h"
#include "match_view/characters/aim_target_controller.h"
#include "match_view/characters/rig_control.h"
#include "match_view/characters/role_appearance_ctrl.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"
#include "watched_match_fixture.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

TEST(BezierCurveTest, PassesThroughItsPoints) {
    // A curve that was given no points still has default ones, unlike the emptied curve at the
    // end.
    EXPECT_EQ(BezierCurve().EvaluatePosition(0.5f), Vector3(-2.25f, 0, -3.75f));
    BezierCurve curve{
        .points = {{{0, 0, 0}, {1, 0, 0}}, {{3, 0, 0}, {1, 0, 0}}, {{3, 3, 0}, {0, 1, 0}}}};
    // Whole numbers hit the points themselves. Without a loop, t is clamped to 0..2; with one, it
    // wraps at 3, so -1 means 2 and 4 means 1. At 2.5 the curve is halfway from the last point to
    // the first, with the controls (3, 4) and (-1, 0): x = (3 + 9 - 3) / 8 = 1.125 and y = (3 +
    // 12) / 8 = 1.875.
    const struct {
        bool loop;
        float t;
        Vector3 position;
    } cases[] = {{false, 1, {3, 0, 0}},
                 {false, 2.5f, {3, 3, 0}},
                 {false, -1, {0, 0, 0}},
                 {true, 3, {0, 0, 0}},
                 {true, -1, {3, 3, 0}},
                 {true, 4, {3, 0, 0}},
                 {true, 2.5f, {1.125f, 1.875f, 0}}};
    for (const auto& [loop, t, position] : cases) {
        curve.loop = loop;
        EXPECT_LT(engine::Length(curve.EvaluatePosition(t) - position), 1e-5f) << loop << " " << t;
    }
    // Without points there is nothing to interpolate, and the result is the zero vector.
    curve.points.clear();
    EXPECT_EQ(curve.EvaluatePosition(1), Vector3());
}

TEST_F(EngineTest, BlendsAimWeightsFromOnePresetToTheNext) {
    SceneObject& head = SceneObject::Create("Head");
    auto& aim = head.AddComponent<engine::MultiAimConstraint>();
    auto& control = head.AddComponent<AimTargetController>();
    SceneObject& shuttle = SceneObject::Create("Shuttle");
    // Each target has one weight per preset. The shuttle goes from 1 in preset 0 to 0 in preset 1.
    // The target without an object creates no source, so there is only one.
    control.targets = {{nullptr, {{"", 0.3f}}}, {&shuttle, {{"", 1}, {"", 0}}}};
    Run(0.05);
    ASSERT_EQ(aim.sources.size(), 1u);
    control.SwitchToPreset(1);
    engine::Step(0.05);
    // Half of the change is done after 0.05 s. After 0.11 s in total, the weight has arrived at 0
    // and doesn't overshoot.
    EXPECT_NEAR(aim.sources[0].weight, 0.5f, 1e-4f);
    engine::Step(0.06);
    EXPECT_EQ(aim.sources[0].weight, 0);
    control.SwitchToPreset(2);  // ignored, because there is no preset with this index
    EXPECT_EQ(control.currentPresetIndex, 1);
    control.UpdateTargetTransform(1, &head);
    EXPECT_EQ(aim.sources.size(), 2u);
}

TEST_F(WatchedMatchTest, PlayersLookAtTheShuttleAndReachForIt) {
    ASSERT_EQ(match.Start(1), "");
    const ActorView& player = *match.View()->actorViewMgr.GetHomeView();
    auto& rig = *player.RoleShowCtrl()->boneCtrl->Object().Get<RigControl>();
    const auto& hand = *rig.Object().Find("Rig/IK/Right Hand")->Get<engine::RigConstraint>();
    const SceneObject& rightHand = *rig.Object().Find("root/hips/body/handR");
    // These keep the worst values of the whole match, so a single bad frame is enough to fail.
    float maxAngle = 0, reach = 0, maxGap = 0;
    int frames = 0;
    const auto measure = [&] {
        const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
        const Vector3 shuttle = match.View()->badmintonView.GetPosition();
        const Vector3 toShuttle = shuttle - rig.headBone->Transform().Position();
        // The angle is only measured after 20 frames, because the player needs time to turn the
        // head.
        const bool isApproaching =
            logic.IsPlaying() && !logic.badmintonLogic.lastHitFromHomeField && toShuttle.z > 3;
        // Starts again from 0 whenever the shuttle stops approaching, so each new shot gives the
        // player a third of a second.
        frames = isApproaching ? frames + 1 : 0;
        if (frames < 20) return;
        const float turn =
            engine::Dot(rig.headBone->Transform().Forward(), engine::Normalized(toShuttle));
        // Rounding can push the cosine slightly above 1, for which acos() would return NaN.
        maxAngle = std::max(maxAngle, std::acos(std::min(turn, 1.0f)) / engine::DegreesToRadians);
        reach = std::max(reach, hand.weight);
        // At lower weights, the animation still holds the hand back, so a gap to the target says
        // nothing.
        if (hand.weight > 0.65f)
            maxGap = std::max(maxGap, engine::Length(rig.rightHandTarget->Transform().Position() -
                                                     rightHand.Transform().Position()));
    };
    for (int frame = 0; frame < 60 * 60 && !match.IsOver(); ++frame) {
        measure();
        engine::Step(1 / 60.0);
    }
    EXPECT_GT(maxAngle, 0) << "the player never looked at a shuttle";
    EXPECT_LT(maxAngle, 35);
    // Also proves that maxGap was measured at all. It would otherwise stay 0 and pass.
    EXPECT_GT(reach, 0.65f);
    EXPECT_LT(maxGap, 0.3f) << "the hand stays where the animation has placed it";
}

// Tests the movements of the head and the hands without a match.
class RigControlTest : public EngineTest {
  protected:
    // The members below are initialized first, in their order of declaration: the rig is added to
    // a finished but inactive figure. The figure is activated last, when the rig has its settings.
    RigControlTest() {
        rig.IKMaxDistance = 5;
        rig.rWeight = rig.lWeight = 1;
        rig.target = &shuttle;
        figure.SetActive(true);
    }
    static SceneObject& MakeFigure() {
        SceneObject& figure = SceneObject::Create("Player");
        figure.SetActive(false);
        SceneObject& rig = SceneObject::Create("Rig", &figure);
        SceneObject::Create("Head Aim", &rig).AddComponent<engine::MultiAimConstraint>();
        SceneObject& hands = SceneObject::Create("IK", &rig);
        SceneObject::Create("Left Hand", &hands).AddComponent<engine::MultiAimConstraint>();
        SceneObject::Create("Right Hand", &hands).AddComponent<engine::MultiAimConstraint>();
        // The figure is still inactive here, so the search has to include inactive objects. With
        // all weights at 0, any weight seen later was set by the rig.
        for (auto* constraint : figure.GetAllInChildren<engine::RigConstraint>(true))
            constraint->weight = 0;
        return figure;
    }
    float Weight(const char* path) const {
        return figure.Find(path)->Get<engine::RigConstraint>()->weight;
    }

    SceneObject& figure = MakeFigure();
    SceneObject& shuttle = SceneObject::Create("Shuttle");
    RigControl& rig = figure.AddComponent<RigControl>();
};

TEST_F(RigControlTest, HeadAndHandsReactToThePositionOfTheShuttle) {
    SceneObject& head = SceneObject::Create("Head", &figure);
    head.Transform().SetLocalPosition({0, 1.6f, 0});
    rig.headBone = &head;
    // The hands need a shuttle that can be caught within 5 m, so at 9 m only the head reacts. The
    // head ignores a shuttle behind the player, while the right hand still reaches for it. The
    // left hand only helps with the high one in front.
    const struct {
        const char* name;
        Vector3 shuttle;
        bool reaches;
        bool head, left, right;
    } cases[] = {{"ahead", {0, 1.5f, 4}, true, true, false, true},
                 {"high", {0, 3, 3.5f}, true, true, true, true},
                 {"no time to reach", {0, 3, 3.5f}, false, true, false, false},
                 {"behind", {0, 3, -3.5f}, true, false, false, true},
                 {"on the floor", {0, 0.2f, 4}, true, false, false, false},
                 {"far", {0, 1.5f, 9}, true, true, false, false}};
    for (const auto& [name, position, reaches, looks, left, right] : cases) {
        shuttle.Transform().SetPosition(position);
        rig.isCatchBall = reaches;
        // Long enough for the weights to settle. Each row starts with the weights of the previous
        // one, so they must fall as well as rise.
        Run(3);
        EXPECT_NEAR(Weight("Rig/Head Aim"), looks ? 0.8f : 0, 0.01f) << name;
        EXPECT_NEAR(Weight("Rig/IK/Left Hand"), left, 0.01f) << name;
        EXPECT_NEAR(Weight("Rig/IK/Right Hand"), right, 0.01f) << name;
    }
}

TEST_F(RigControlTest, LimitsTheAnglesOfABone) {
    // 300 degrees are the same as -60, which is below the limit of -45. The 20 degrees around z
    // are within their limits and must survive.
    figure.Transform().SetLocalEuler({0, 300, 20});
    RigControl::LimitAngle(figure, {}, {true, -45, 45}, {true, -90, 90});
    const Vector3 turn = figure.Transform().LocalEuler();
    // The angle may be read back as 315, so it is wrapped before the comparison.
    EXPECT_NEAR(RigControl::WrapAngle(turn.y), -45, 0.01f);
    EXPECT_NEAR(turn.z, 20, 0.01f);
}

}  // namespace
