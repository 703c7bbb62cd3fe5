/*
 * Sends touches through the engine's input to a court that covers the screen and checks what the
 * match makes of them: shots, which Match records in swipes, or moves, which the battle manager
 * counts. The fixture starts a match without automatic play, fixes the tuning and builds the
 * canvas with the swipe area, so distances and times have known results. The tests step the engine
 * themselves, so the order of touch, step and check decides the outcome. The last test needs no
 * match and calls the joystick's touch area directly.
 */
#include "config/config_mgr.h"
#include "core/utils/pause_utils.h"
#include "engine/draw/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "match/rally/game_logic.h"
#include "match_view/play/dynamic_joystick_controller.h"
#include "match_view/play/swipe_handler.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/hit_prediction.h"
#include "watched_match_fixture.h"

using engine::Input;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

namespace {

// Sends touches to the court during a match. The match waits for the player's swipes.
class SwipeTest : public WatchedMatchTest {
  protected:
    SwipeTest() {
        // The coordinates in the tests are pixels of this screen: {500, 800} is its centre, and y
        // grows upwards.
        engine::Screen::SetSize(1000, 1600);
        match.isAutoPlayed = false;
        EXPECT_EQ(match.Start(1), "");
        Tune(false);
        // A swipe's speed is multiplied by this: 400 pixels in 0.2 s are 2000 per second, and the
        // shot gets 2400.
        ConfigMgr::GetInstance().SetSwipSensitivity(1.2f);

        SceneObject::Create("Events").AddComponent<engine::EventSystem>();
        SceneObject& canvas = SceneObject::Create("Canvas");
        canvas.AddComponent<engine::Canvas>();
        SceneObject& area = SceneObject::Create("Swipes", &canvas);
        auto& rectangle = area.GetOrAdd<engine::Rectangle>();
        // Anchors from 0 to 1 without extra size stretch the area over the whole canvas.
        rectangle.anchorMin = rectangle.sizeDelta = {};
        rectangle.anchorMax = {1, 1};
        area.AddComponent<engine::HitTarget>();
        area.AddComponent<SwipeHandler>();
        Run(0.05);
    }

    // Puts a changed copy in place of the current tuning instead of writing to it, so whoever else
    // holds the old object keeps its values.
    void Tune(bool isMirrored) {
        const auto tuning = std::make_shared<MatchTuning>(*BattleManager::GetInstance().tuning);
        tuning->swipConfig = {0.5f, 0.8f, isMirrored, 900, 700, 60, 0.15f, 0.3f, 1};
        BattleManager::GetInstance().tuning = tuning;
    }
    // Presses at the centre, moves half of the way, lets the given time pass in one step and
    // releases at the end of the way. The steps of 0 deliver the events without adding time, so
    // the swipe lasts exactly the given seconds.
    void Swipe(Vector2 movement, double seconds) {
        const Vector2 start{500, 800};
        Input::Down(start);
        engine::Step(0);
        Input::Move(start + movement * 0.5f);
        engine::Step(seconds);
        Input::Up(start + movement);
        engine::Step(0);
    }
    int MoveCount() const { return BattleManager::GetInstance().manualCount; }
};

TEST_F(SwipeTest, TurnsASwipeIntoAShot) {
    struct Case {
        Vector2 movement;
        double seconds;
        bool isMirrored;
        float angle, rate, velocity;
        ShotType type;
        float strength;
        SwipeTimeType time;
    };
    using enum ShotType;
    using enum SwipeTimeType;
    // Downward swipes smash and get the angle of the opposite direction: {300, -400} counts as
    // {-300, 400}, which is 126.87 degrees, or 180 - 126.87 = 53.13 when mirrored. A level swipe
    // is still a drop. The strength of the drops is length / 750, so 400 pixels give 0.5333 and 60
    // give 0.08. A swipe of 0.15 s is already Middle.
    const Case cases[] = {
        {{0, 400}, 0.2, false, 90, 0.5714f, 2400, Drop_Far, 0.5333f, Middle},
        {{0, 150}, 0.15, false, 90, 0.7595f, 1200, Drop_Near, 0.2f, Middle},
        {{300, -400}, 0.4, true, 53.1301f, 0.8571f, 1500, Stand_Smash, 0.8571f, Long},
        {{300, -400}, 0.4, false, 126.8699f, 0.8571f, 1500, Stand_Smash, 0.8571f, Long},
        {{0, 60}, 0.1, false, 90, 0.3038f, 720, Drop_Near, 0.08f, Short},
        {{-400, 0}, 0.2, false, 180, 0.5714f, 2400, Drop_Far, 0.5333f, Middle},
    };
    for (const Case& swipe : cases) {
        SCOPED_TRACE(
            fmt::format("{}, {} in {} s", swipe.movement.x, swipe.movement.y, swipe.seconds));
        Tune(swipe.isMirrored);
        match.swipes.clear();
        Swipe(swipe.movement, swipe.seconds);
        ASSERT_EQ(match.swipes.size(), 1u);
        const HitOp& op = match.swipes[0];
        EXPECT_NEAR(static_cast<float>(op.angle), swipe.angle, 1e-3);
        EXPECT_NEAR(static_cast<float>(op.velocityRate), swipe.rate, 1e-3);
        EXPECT_NEAR(static_cast<float>(op.velocityValue), swipe.velocity, 1);
        EXPECT_EQ(op.shotType, swipe.type);
        EXPECT_NEAR(static_cast<float>(op.strengthRateShow), swipe.strength, 1e-3);
        EXPECT_EQ(op.swipeTimeType, swipe.time);
    }
    // FakeHud starts with a strength of -1, so a positive value proves that the match has shown
    // one.
    EXPECT_GT(hud.strength, 0);
}

// Lessons stop the time until the player swipes, so the shuttle can't fly to the racket.
TEST_F(SwipeTest, ShuttleMovesToTheRacketDuringASwipeThatALessonWaitsFor) {
    const RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    const Actor& player = *logic.actorMgr.GetHomeFieldActor();
    const auto& shuttle = match.View()->badmintonView;
    const HitOp smash{.shotType = ShotType::Stand_Smash, .swipeTimeType = SwipeTimeType::Middle};
    // Returns whether a smash would hit the shuttle at once.
    const auto canSmash = [&] {
        return player.swipeTiming.IsSmashRingLit() && player.hitMgr.GetHitFrame(smash, 2) != 0;
    };
    // Gives the match at most 60 * 60 frames, one minute of play, to reach such a moment.
    for (int frame = 0; frame < 60 * 60 && !canSmash(); ++frame) {
        match.isAutoPlayed = !logic.IsPlaying();  // only serves
        engine::Step(1 / 60.0);
    }
    ASSERT_TRUE(canSmash());
    const Vector3 racket(PredictHitPosition(player, smash));
    // The pause lasts as long as this object, here until the end of the test.
    const PauseUtils::Pause pause = PauseUtils::PauseMatchAndTime();
    Run(0.2);
    const auto distance = [&] { return engine::Length(shuttle.GetPosition() - racket); };
    const float before = distance();
    const engine::Transform& transform = RVGameScene::GetInstance()->badminton->Transform();
    const Vector3 angles = transform.Euler();
    Input::Down({500, 800});
    Run(0.2);
    EXPECT_NEAR(distance(), before, 1e-3) << "a clear would hit the shuttle much later";
    Input::Move({500, 500});
    Run(0.2);
    EXPECT_LT(distance(), before / 2) << before;
    EXPECT_EQ(transform.Euler(), angles) << "the shuttle still points in its direction of flight";
}

TEST_F(SwipeTest, MeasuresTheSwipeTimeIndependentlyOfTheFrameRate) {
    using Kind = engine::WindowEvent::Kind;
    for (const double rate : {30.0, 144.0}) {
        SCOPED_TRACE(rate);
        match.swipes.clear();
        double frame = 0;
        // Steps frames until the given time is reached and then sends the event with its exact
        // time. At 30 frames per second the press at 0.03 s comes after the frame at 0.033 and the
        // release at 0.17 s after the one at 0.2. Measured by frames the swipe would last 0.167 s
        // and be Middle; by its own times it lasts 0.14 s and is Short.
        const auto touch = [&](Kind kind, double time, float y) {
            for (; frame < time; frame += 1 / rate) engine::Step(1 / rate);
            engine::WindowEvents().Call({kind, true, 0, {500, y}, "", time});
        };
        touch(Kind::Down, 0.03, 800);
        touch(Kind::Up, 0.17, 1200);
        engine::Step(1 / rate);
        ASSERT_EQ(match.swipes.size(), 1u);
        EXPECT_EQ(match.swipes[0].swipeTimeType, SwipeTimeType::Short);
        EXPECT_NEAR(static_cast<float>(match.swipes[0].velocityValue), 400 / 0.14 * 1.2, 1);
    }
}

// Press and release both arrive before the one long frame. The swipe must not be lost, nor may the
// 0.2 s of the frame count as its duration, which would make it Middle.
TEST_F(SwipeTest, CountsASwipeDuringASlowFrame) {
    Input::Down({500, 800});
    Input::Up({500, 1200});
    engine::Step(0.2);
    ASSERT_EQ(match.swipes.size(), 1u);
    EXPECT_EQ(match.swipes[0].swipeTimeType, SwipeTimeType::Short);
}

TEST_F(SwipeTest, IgnoresSmashesWhileTheyAreLocked) {
    // FakeHud reports this function as closed. The downward swipe is dropped, while the upward one
    // still counts.
    hud.lockedFunction = Configs::FunctionMark::FunctionMarkSmash;
    Swipe({0, -400}, 0.2);
    EXPECT_TRUE(match.swipes.empty());
    Swipe({0, 400}, 0.2);
    EXPECT_EQ(match.swipes.size(), 1u);
}

TEST_F(SwipeTest, TapMovesThePlayer) {
    const engine::Ref<SceneObject> marker = RVGameScene::GetInstance()->clickDownTran;
    // One pixel less than the 60 that make a shot in TurnsASwipeIntoAShot, so it is a tap.
    Swipe({0, 59}, 0.2);
    EXPECT_TRUE(match.swipes.empty());
    EXPECT_EQ(MoveCount(), 1);
    const Vector3 position = marker->Transform().Position();
    EXPECT_EQ(position.y, 0);
    EXPECT_LT(engine::Length(position), 20);
    Run(0.9);
    EXPECT_EQ(marker->Transform().Position(), RVGameScene::maxDisPosition);
    Swipe({}, 1.1);
    EXPECT_EQ(MoveCount(), 1) << "releasing a long press does not move the player";
    Input::Tap({500, 1400});
    engine::Step(1 / 60.0);
    EXPECT_EQ(MoveCount(), 2);
    EXPECT_EQ(marker->Transform().Position(), RVGameScene::maxDisPosition)
        << "there is no mark on the back wall";
    hud.lockedFunction = Configs::FunctionMark::QuicklyMove;
    Input::Tap({500, 800});
    Run(0.1);
    EXPECT_EQ(MoveCount(), 2);
}

// If a pause interrupts a swipe, the match ignores it. Otherwise the next release would count as a
// swipe that the player did not make.
TEST_F(SwipeTest, IgnoresSwipesInterruptedByAPauseOrDialog) {
    // Three gestures of 600 pixels, each long enough for a shot: one is released during the pause,
    // one is pressed during the pause and released after it, and one is released over a dialog
    // that has opened meanwhile. None may count as a tap either.
    Input::Down({500, 300});
    Run(0.1);
    BattleManager::GetInstance().PauseGame();
    Input::Up({500, 900});
    Run(0.1);
    Input::Down({500, 300});
    Run(0.1);
    BattleManager::GetInstance().ContinueGame();
    Input::Up({500, 900});
    Run(0.1);
    Input::Down({500, 300});
    Run(0.1);
    SceneObject& dialog = SceneObject::Create("Question", SceneObject::FindActive("Canvas"));
    dialog.GetOrAdd<engine::Rectangle>().sizeDelta = {1000, 1600};
    dialog.AddComponent<engine::HitTarget>();
    Run(0.1);
    Input::Up({500, 900});
    Run(0.1);
    EXPECT_TRUE(match.swipes.empty());
    EXPECT_EQ(MoveCount(), 0);
}

TEST_F(SwipeTest, SwipesThatBeganBeforeTheNextServeDoNotServe) {
    RVGameLogic& logic = *BattleManager::GetInstance().Logic();
    // The first movement happens before the serve is possible. A rest of 0.2 s does not end it, so
    // going on does not serve; a rest of 0.5 s does, and the next 200 pixels are a new swipe. A
    // first movement of 20 pixels is too short to count as begun, and a last one of 2 is too short
    // to serve.
    const struct {
        float movement;
        double pause;
        float lastMovement;
        bool serves;
    } cases[] = {
        {200, 0.2, 200, false}, {20, 0.2, 200, true}, {200, 0.5, 200, true}, {200, 0.5, 2, false}};
    for (const auto& [movement, pause, lastMovement, serves] : cases) {
        logic.badmintonLogic.hasBeenServed = true;
        logic.SetState(GameState::SINGLE_FINISH);
        // Leaves five frames of the wait, so the state turns to READY after the press, while the
        // pointer rests.
        logic.waitFrame = logic.GetWaiteFrame() - 5;
        Input::Down({500, 400});
        Input::Move({500, 400 + movement});
        for (int i = 0; i < pause * 10; ++i) {  // a resting pointer trembles
            Input::Move({500.f + i % 2, 400 + movement});
            Run(0.1);
        }
        ASSERT_EQ(logic.curState, GameState::READY);
        Input::Move({500, 400 + movement + lastMovement / 2});
        Run(0.1);
        Input::Up({500, 400 + movement + lastMovement});
        Run(0.1);
        EXPECT_EQ(logic.IsPlaying(), serves)
            << movement << " pixels, " << pause << " seconds, " << lastMovement << " pixels";
    }
}

TEST_F(SwipeTest, IgnoresAPressWithoutARelease) {
    int taps = 0;
    for (const bool isFocusLost : {true, false}) {
        Input::Down({500, 300});
        Run(0.1);
        // First the window loses the focus, then the next press simply comes without a release. If
        // the old press still counted, going from 300 to 900 would be a swipe.
        if (isFocusLost)
            engine::WindowEvents().Call({.kind = engine::WindowEvent::Kind::FocusLost});
        Input::Tap({500, 900});
        Run(0.1);
        EXPECT_TRUE(match.swipes.empty()) << isFocusLost;
        EXPECT_EQ(MoveCount(), ++taps);
    }
}

TEST_F(SwipeTest, ResizingTheWindowDuringAPressMakesNoShot) {
    Input::Down({500, 300});
    Run(0.1);
    engine::Screen::SetSize(2000, 3200);
    // The same relative place on the doubled screen. Compared in plain pixels the pointer would
    // have moved by about 583, enough for a shot.
    Input::Up({1000, 600});
    Run(0.1);
    EXPECT_TRUE(match.swipes.empty());
    EXPECT_EQ(MoveCount(), 0);
}

TEST_F(SwipeTest, EachTouchMakesItsOwnShot) {
    Input::Down({200, 800}, 0);
    engine::Step(0.1);
    Input::Down({800, 800}, 1);
    engine::Step(0.1);
    Input::Up({200, 800}, 0);  // no swipe, because this touch has not moved
    engine::Step(0.1);
    EXPECT_THAT(match.swipes, testing::IsEmpty());
    // Touch 1 went down 0.2 s ago and has moved 400 pixels, as in the first case of
    // TurnsASwipeIntoAShot. Its start and duration must not be taken from touch 0.
    Input::Up({800, 1200}, 1);
    engine::Step(0);
    ASSERT_EQ(match.swipes.size(), 1);
    EXPECT_EQ(match.swipes[0].shotType, ShotType::Drop_Far);
}

TEST_F(SwipeTest, LineStaysUnderTheSwipeWhileTheCameraMoves) {
    const engine::Ref<GradientLine> line = RVGameScene::GetInstance()->gadientLine;
    // Rounds to whole pixels, because the way through the world and back leaves small differences.
    const auto onScreen = [&](engine::Vector3 point) {
        const engine::Vector3 position = engine::Camera::Main()->WorldToScreen(point);
        return engine::Vector2{std::round(position.x), std::round(position.y)};
    };
    Swipe({0, 400}, 0.2);
    EXPECT_TRUE(line->IsShown());
    const engine::Vector2 start = onScreen(line->startPoint), end = onScreen(line->endPoint);
    EXPECT_GT(end.y - start.y, 100);
    // The line that shows the swipe stays in its place on the screen when the camera changes.
    RVGameScene::GetInstance()->ChangeCameraType(CameraType::Smash);
    Run(0.15);
    EXPECT_TRUE(line->IsShown());
    EXPECT_EQ(onScreen(line->startPoint), start);
    EXPECT_EQ(onScreen(line->endPoint), end);
    Run(0.6);
    EXPECT_FALSE(line->IsShown());

    // The match may end, and its panel close, right after a swipe.
    Swipe({0, 300}, 0.1);
    ASSERT_TRUE(line->IsShown());
    // Switching off the swipe area must hide the line at once, without another frame.
    SceneObject::FindActive("Canvas/Swipes")->SetActive(false);
    EXPECT_FALSE(line->IsShown());
}

// Feeds pointer events straight to the touch area. The touch that comes first owns the joystick
// until its release; another pointer changes neither the owner nor the last position.
TEST_F(EngineTest, JoystickFollowsOnlyTheFirstTouch) {
    SceneObject& object = SceneObject::Create("Joystick");
    auto& joystick = object.AddComponent<DynamicJoystickController>();
    auto& area = SceneObject::Create("Area", &object).AddComponent<TouchAreaHandler>();
    joystick.touchHandler = &area;
    Run(0.05);
    EXPECT_FALSE(area.IsLive()) << "the area is only active in debug mode";
    joystick.showTouchAreaDebug = true;
    Run(0.05);
    EXPECT_TRUE(area.IsLive());
    EXPECT_TRUE(joystick.IsDynamicMode());

    const auto at = [](int pointerId, float x) {
        engine::PointerEvent event;
        event.pointerId = pointerId;
        event.position = {x, 0};
        return event;
    };
    area.OnPointerDown(at(engine::PointerEvent::Mouse, 10));
    area.OnPointerDown(at(2, 20));  // the joystick ignores a second touch
    area.OnDrag(at(2, 30));
    area.OnPointerUp(at(2, 30));
    EXPECT_EQ(joystick.CurrentTouch(), engine::PointerEvent::Mouse);
    EXPECT_EQ(joystick.LastTouchPosition().x, 10);
    area.OnDrag(at(engine::PointerEvent::Mouse, 15));
    EXPECT_EQ(joystick.LastTouchPosition().x, 15);
    area.OnPointerUp(at(engine::PointerEvent::Mouse, 15));
    EXPECT_FALSE(joystick.CurrentTouch());
}

}  // namespace
