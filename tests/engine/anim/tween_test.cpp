/*
 * Checks the easing curves and then tweens and sequences: their timing, callbacks, owners, errors
 * and use in tasks. Most tests start tweens that write to a number or append a word to a shared
 * text, advance the clock, and compare the two. Step plays a single frame of the given length,
 * which shows how the engine handles several events in one frame, while Run just lets the time
 * pass. Taking the text also empties it, so each check sees only what happened since the last one.
 */
#include "engine/anim/tween_values.h"
#include "engine/tasks/clock.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

class TweenTest : public EngineTest {
  protected:
    // Returns a tween from 0 to 1 that records its name when it is complete.
    Tween Number(float seconds, float& value, const char* name = "") {
        // Linear easing makes the value equal to the elapsed part of the duration, so the tests
        // can compute it directly.
        return TweenNumber(&owner, 0, 1.0f, seconds, [&value](float now) { value = now; })
            .Eased(Ease::Linear)
            .OnComplete([this, name] { calls += name; });
    }
    std::string TakeCalls() { return std::exchange(calls, {}); }

    Owner owner;
    std::string calls;
    // No tween made by Number writes -1, so this value shows that a setter has not been called
    // yet.
    float a = -1, b = -1;
};

TEST(EaseTest, CurvesPassThroughKnownPoints) {
    // The values follow from the formulas. For example, InOutQuint at 0.25 is 16 * 0.25^5 = 1/64,
    // and OutSine at 1/3 is the sine of 30 degrees. OutBack goes beyond 1 before it returns.
    const std::tuple<Ease, float, float> cases[] = {
        {Ease::Linear, 0.25f, 0.25f},         {Ease::InQuad, 0.5f, 0.25f},
        {Ease::OutQuad, 0.5f, 0.75f},         {Ease::InOutQuad, 0.25f, 0.125f},
        {Ease::InOutQuad, 0.75f, 0.875f},     {Ease::OutCubic, 0.5f, 0.875f},
        {Ease::InQuart, 0.5f, 0.0625f},       {Ease::OutQuart, 0.5f, 0.9375f},
        {Ease::InOutQuint, 0.25f, 1 / 64.0f}, {Ease::OutCirc, 0.5f, 0.866025f},
        {Ease::InOutCirc, 0.5f, 0.5f},        {Ease::OutSine, 1 / 3.0f, 0.5f},
        {Ease::InOutSine, 0.25f, 0.146447f},  {Ease::OutBack, 0.5f, 1.087698f},
        {Ease::OutBounce, 0.5f, 0.765625f},
    };
    for (const auto& [ease, time, part] : cases)
        EXPECT_NEAR(Eased(ease, time), part, 1e-4f) << static_cast<int>(ease) << " at " << time;
    // Goes through the enum by number, so OutBounce has to remain its last value for all curves to
    // be tested.
    for (int ease = 0; ease <= static_cast<int>(Ease::OutBounce); ++ease) {
        EXPECT_EQ(Eased(static_cast<Ease>(ease), 0), 0);
        EXPECT_EQ(Eased(static_cast<Ease>(ease), 1), 1);
        // A curve must not jump next to its ends. The limit is wide because the circular curves
        // are steep there: OutCirc at 0.0001 is already about 0.014.
        EXPECT_NEAR(Eased(static_cast<Ease>(ease), 1e-4f), 0, 2e-2f) << ease;
        EXPECT_NEAR(Eased(static_cast<Ease>(ease), 0.9999f), 1, 2e-2f) << ease;
    }
}

TEST_F(TweenTest, ReachesItsEndValueAfterItsDuration) {
    const Tween tween = Number(0.5f, a, "done");
    Run(0.25);
    EXPECT_NEAR(a, 0.5f, 1e-5f);
    EXPECT_TRUE(tween.IsActive());
    Run(0.25);
    EXPECT_EQ(a, 1);
    EXPECT_EQ(calls, "done");
    EXPECT_FALSE(tween.IsActive());
}

TEST_F(TweenTest, RoundsIntegersAndReachesTheirEndValue) {
    std::vector<std::int64_t> seen;
    // This is 2^53 + 1, which a double cannot hold. The tween reaches it only if the end value is
    // passed on as an integer and not calculated as a double.
    constexpr std::int64_t Big = 9'007'199'254'740'993;
    TweenNumber(&owner, 0, std::int64_t{10}, 1, [&](std::int64_t now) {
        seen.push_back(now);
    }).Eased(Ease::Linear);
    std::int64_t big = 0;
    TweenNumber(&owner, 1, Big, 1, [&](std::int64_t now) { big = now; });
    // The steps give 2.6, 5.2, 7.8 and 10.4, which are rounded to 3, 5 and 8 and, at the end,
    // limited to 10.
    for (int i = 0; i < 4; ++i) Step(0.26);
    EXPECT_EQ(seen, (std::vector<std::int64_t>{3, 5, 8, 10}));
    EXPECT_EQ(big, Big);
}

TEST_F(TweenTest, MovesObjectsUntilTheyAreDestroyed) {
    SceneObject& parent = SceneObject::Create("parent");
    parent.Transform().SetLocalPosition({10, 0, 0});
    SceneObject& object = SceneObject::Create("object", &parent);
    // The target is a world position. With the parent at 10, a world position of 20 is a local
    // position of 10.
    TweenPosition(&object, {20, 0, 0}, 0.1f);
    // From applies the start value at once, before any frame runs, so the object never appears at
    // its old size.
    TweenScale(&object, 2, 0.1f).From({0, 0, 0});
    EXPECT_EQ(object.Transform().LocalScale(), Vector3());
    // 450 degrees are one full turn and 90 degrees, and 90 is what the object reports afterwards.
    TweenEuler(&object, {0, 0, 450}, 0.1f);
    Run(0.2);
    EXPECT_NEAR(object.Transform().LocalPosition().x, 10, 1e-4f);
    EXPECT_EQ(object.Transform().LocalScale(), Vector3(2, 2, 2));
    EXPECT_NEAR(object.Transform().LocalEuler().z, 90, 1e-2f);

    const Tween tween = TweenScale(&object, 1, 0.1f).OnComplete([this] { calls += "completed"; });
    // Destroying the parent also ends the tweens of its child, and a tween that ends this way does
    // not report completion.
    parent.Destroy();
    Run(0.2);
    EXPECT_FALSE(tween.IsActive());
    EXPECT_EQ(calls, "");
    // A tween without an object must not crash.
    TweenScale(Ref<SceneObject>(), 1, 0.1f).From({0, 0, 0}).Looped();
    Run(0.1);
}

// Has the fields that the tweens for alpha and anchored position change.
struct Group : Component {
    float alpha = 1;
    Vector2 anchoredPosition;
};
// Keeps its alpha inside a colour, unlike Group, so the same tween function has to handle both
// forms.
struct Picture : Component {
    Color color;
    float fillAmount = 0;
};
// Shows that the tweens also accept a reference to a derived component.
struct RoundPicture : Picture {};

TEST_F(TweenTest, ChangesFieldsOfComponents) {
    SceneObject& object = SceneObject::Create("object");
    Group& group = object.AddComponent<Group>();
    const Ref<RoundPicture> picture = &object.AddComponent<RoundPicture>();
    TweenAlpha(&group, 0, 0.1f);
    TweenAnchoredPosition(&group, {3, 4}, 0.1f);
    TweenAlpha(picture, 0, 0.1f);
    TweenFill(picture, 1, 0.1f);
    TweenAlpha(Ref<Picture>(), 0, 0.1f);
    Run(0.2);
    EXPECT_EQ(group.alpha, 0);
    EXPECT_EQ(group.anchoredPosition, Vector2(3, 4));
    EXPECT_EQ(picture->color, Color(1, 1, 1, 0));
    EXPECT_EQ(picture->fillAmount, 1);
}

TEST_F(TweenTest, AppliesDelayLoopsPauseAndTimeScale) {
    // The delay and the duration end at 0.7 seconds of real time. After 0.4 the setter has not
    // been called, and after 0.8 the value is 1, although the time scale is 0.
    Number(0.2f, a).Delayed(0.5f).Unscaled();
    Clock::SetTimeScale(0);
    // This tween follows the scaled clock: it writes its start value 0 but gets no further while
    // the scale is 0.
    const Tween scaled = Number(0.2f, b);
    Run(0.4);
    EXPECT_EQ(a, -1);
    Run(0.4);
    EXPECT_EQ(a, 1);
    EXPECT_EQ(b, 0);
    Clock::SetTimeScale(1);
    Run(0.1);
    EXPECT_NEAR(b, 0.5f, 1e-4f);
    scaled.Pause();
    Run(1);
    EXPECT_NEAR(b, 0.5f, 1e-4f);
    scaled.Resume();
    Run(0.2);
    EXPECT_EQ(b, 1);

    const Tween swing = Number(1, a).Looped(Endless, Repeat::BackAndForth);
    const Tween again = Number(1, b, "end").Looped(3);
    // The time after each step is 0.75, 1.5, 2.25, 3 and 3.75. At 1.5 the swing is halfway back;
    // at 3.75 it is on its fourth pass, going back, and stands at 0.25. The other tween ends at 3
    // and keeps the value 1.
    const std::pair<float, float> expected[] = {
        {0.75f, 0.75f}, {0.5f, 0.5f}, {0.25f, 0.25f}, {1, 1}, {0.25f, 1}};
    TakeCalls();
    for (const auto& [backAndForth, fromStart] : expected) {
        Step(0.75);
        EXPECT_NEAR(a, backAndForth, 1e-5f);
        EXPECT_NEAR(b, fromStart, 1e-5f);
    }
    EXPECT_EQ(calls, "end");
    swing.Complete();  // has no effect, because this tween repeats for ever
    EXPECT_TRUE(swing.IsActive());
}

TEST_F(TweenTest, SequenceRunsItsPartsInOrder) {
    const Sequence sequence(&owner);
    // The joined tween starts together with the first one. The call waits for the longer of them,
    // until 0.2, and the interval lasts until 0.5. Inserted parts have absolute times, so the last
    // tween runs from 0.8 to 1.0 and ends the sequence.
    sequence.Append(Number(0.2f, a, "a "))
        .Join(Number(0.1f, b, "b "))
        .Call([this] { calls += "call "; })
        .Interval(0.3f)
        .Insert(0.3f, [this] { calls += "inserted "; })
        .Insert(0.8f, Number(0.2f, b, "late "))
        .OnComplete([this] { calls += "end"; });
    Run(0.15);
    EXPECT_EQ(TakeCalls(), "b ");
    Run(0.1);
    EXPECT_EQ(TakeCalls(), "a call ");
    // The time is now about 0.95, which is inside the last tween but after the inserted call.
    Step(0.7);  // one long frame, in which several parts begin or end
    EXPECT_EQ(TakeCalls(), "inserted ");
    EXPECT_GT(b, 0);
    EXPECT_LT(b, 1);
    Run(0.2);
    EXPECT_EQ(TakeCalls(), "late end");
}

TEST_F(TweenTest, CallbackCanPauseItsSequence) {
    const Sequence sequence(&owner);
    sequence.Interval(0.1f)
        .Call([&] { sequence.Pause(); })
        .Call([this] { calls += "after"; })
        .Append(Number(0.1f, a));
    Step(0);
    // This frame is long enough for the whole sequence, but nothing behind the pausing callback
    // may run before Resume.
    Step(10);
    EXPECT_EQ(calls, "");
    EXPECT_TRUE(sequence.IsPaused());
    sequence.Resume();
    Run(0.1);
    EXPECT_EQ(calls, "after");
    EXPECT_EQ(a, 1);
}

TEST_F(TweenTest, CallbackCanExtendItsSequence) {
    const Sequence sequence(&owner);
    sequence.Call([&sequence, this] {
        // The sequence grows while it is running one of its own callbacks. The new parts must not
        // disturb that callback, and they run after it returns.
        for (int i = 0; i < 20; ++i) sequence.Call([this] { calls += '.'; });
        calls += "first";
    });
    Run(0.1);
    EXPECT_EQ(TakeCalls(), "first" + std::string(20, '.'));

    const Sequence growing(&owner);
    // The twenty new tweens are added behind the one that is already waiting, so "second" comes
    // first. Together the parts take 0.1 + 0.1 + 20 * 0.01 = 0.4 seconds.
    growing.Append(TweenNumber(&owner, 0, 1, 0.1f, [](int) {}).OnComplete([&growing, this] {
        for (int i = 0; i < 20; ++i) growing.Append(Number(0.01f, a, "."));
    }));
    growing.Append(Number(0.1f, b, "second"));
    Run(0.5);
    EXPECT_EQ(TakeCalls(), "second" + std::string(20, '.'));
}

TEST_F(TweenTest, CompleteCanSkipInnerCallbacks) {
    for (const InnerCallbacks inner : {InnerCallbacks::Called, InnerCallbacks::Skipped}) {
        Sequence sequence(&owner);
        sequence.Append(Number(0.2f, a, "tween "))
            .Call([this] { calls += "call "; })
            .OnComplete([&] {
                calls += "end";
                // Completing the sequence again from its own callback must not call that callback
                // a second time.
                sequence.Complete();
            });
        Run(0.1);
        // In both modes the tweens jump to their end values and the sequence reports its own end.
        // Only the callbacks of its parts can be left out.
        sequence.Complete(inner);
        EXPECT_EQ(a, 1);
        EXPECT_EQ(TakeCalls(), inner == InnerCallbacks::Called ? "tween call end" : "end");
        Run(0.5);
        EXPECT_EQ(TakeCalls(), "");
    }
}

TEST_F(TweenTest, SequencesLoop) {
    Sequence(&owner)
        .Append(Number(1, a))
        .Append(Number(1, b))
        .Call([this] { calls += "."; })
        .Looped(2);
    Step(0);
    Step(1.5);
    EXPECT_NEAR(b, 0.5f, 1e-5f);
    // At 2.5 seconds the second pass is running, so the later tween has been set back to its start
    // value 0.
    Step(1);
    EXPECT_NEAR(a, 0.5f, 1e-5f);
    EXPECT_EQ(b, 0);
    Step(2);
    EXPECT_EQ(b, 1);
    EXPECT_EQ(TakeCalls(), "..");

    Sequence(&owner).Append(Number(1, a).Looped(Endless)).Append(Number(1, b));
    Step(0);
    Step(1.5);
    EXPECT_EQ(a, 1) << "an endless tween runs once in a sequence";
    // Lets this sequence end, because the next one writes to the same two numbers.
    Step(1);

    Sequence(&owner).Append(Number(1, a)).Append(Number(1, b)).Looped(2, Repeat::BackAndForth);
    Step(0);
    // The way back begins at 2 and plays the parts in reverse order, so the second tween is
    // halfway back while the first one still has its end value.
    Step(2.5);
    EXPECT_EQ(a, 1);
    EXPECT_NEAR(b, 0.5f, 1e-5f);
    Step(1);
    EXPECT_NEAR(a, 0.5f, 1e-5f);
    EXPECT_EQ(b, 0);
}

TEST_F(TweenTest, KillsAndCompletesTheTweensOfAnOwner) {
    SceneObject& object = SceneObject::Create("object");
    Component& component = object.AddComponent<Component>();
    const auto count = [this](float) { calls += "."; };
    TweenNumber(&component, 0, 1.0f, 1, count);
    TweenNumber(&object, 0, 1.0f, 1, count);
    Sequence(&owner).Append(TweenNumber(&object, 0, 1.0f, 1, count)).OnComplete([this] {
        calls += "end";
    });
    Step(0);
    EXPECT_EQ(TakeCalls(), "...");
    // Ending the tweens of a component leaves those of its object alone.
    KillTweens(&component);
    Step(0.1);
    EXPECT_EQ(TakeCalls(), "..");
    TweenNumber(&component, 0, 1.0f, 1, count);
    // Ending the tweens of an object includes those of its components, and also the tween inside
    // the sequence that belongs to another owner.
    KillTweens(&object);
    Step(0.1);
    EXPECT_EQ(TakeCalls(), "");
    // The sequence itself still exists and reports its end, but its only tween is gone and adds no
    // dot.
    CompleteTweens(&owner);
    EXPECT_EQ(TakeCalls(), "end");
}

TEST_F(TweenTest, ThrowingSetterEndsOnlyItsTween) {
    TweenNumber(&owner, 0, 1, 1, [](int) { throw std::runtime_error("broken"); });
    // A failing setter ends its tween after one message. A failing callback does not: it is called
    // again in the next frame, so its message appears twice, and the value still reaches 1.
    Number(0.1f, a).OnUpdate([] { throw std::runtime_error("deaf"); });
    Step(0);
    Step(0.2);
    EXPECT_EQ(a, 1);
    EXPECT_EQ(loggedProblems,
              (std::vector<std::string>{"Tween: a value: broken", "Tween: a callback: deaf",
                                        "Tween: a callback: deaf"}));
}

TEST_F(TweenTest, CallbackMayOwnAnObjectThatStartsTweens) {
    // Used as the deleter of a shared pointer, which calls it even though the pointer is null. New
    // tweens therefore start at the moment when the engine destroys the finished callback.
    const auto startTweens = [this, ref = Ref(&owner)](void*) {
        for (int i = 0; i < 20; ++i) CallAfter(ref, 0, [this] { calls += "."; });
    };
    CallAfter(&owner, 0, [kept = std::shared_ptr<void>(nullptr, startTweens)] {});
    Run(0.1);
    EXPECT_EQ(TakeCalls(), std::string(20, '.'));
    // These tweens still exist when the engine ends.
    for (int i = 0; i < 4; ++i)
        CallAfter(&owner, 1, [kept = std::shared_ptr<void>(nullptr, startTweens)] {});
}

TEST_F(TweenTest, TasksCanWaitForTweens) {
    // The captures of a lambda coroutine live in the lambda and not in the coroutine, so this
    // variable has to exist as long as the tasks that it starts.
    const auto wait = [this](Tween tween, const char* name) -> Task<> {
        try {
            co_await tween.Finished();
            calls += name;
        } catch (const Cancelled&) {
            calls += "killed ";
        }
    };
    const Tween kept = Number(0.1f, a), killed = Number(1, b);
    Detach(wait(kept, "kept "), "kept");
    Detach(wait(killed, "never "), "killed");
    Run(0.2);
    EXPECT_EQ(TakeCalls(), "kept ");
    killed.Kill();
    Run(0.1);
    EXPECT_EQ(TakeCalls(), "killed ");
    // The tween has already finished, so the task runs to its end inside Detach, without waiting
    // for a frame.
    Detach(wait(kept, "at once"), "late");
    EXPECT_EQ(TakeCalls(), "at once");
}

}  // namespace
