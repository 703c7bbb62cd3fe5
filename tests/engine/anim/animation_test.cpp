/*
 * Checks animation from single curves up to clips, state controllers and weighted mixing. Clips
 * and controllers are written as JSON and played on a small tree of nodes, whose position, fields
 * and method calls show the result. Step() simulates one frame of the given length and Run() a
 * period of time, which is why exact values are expected after some steps and a tolerance is
 * allowed after others. Mistakes in the data are expected as logged problems or error texts, not
 * as crashes.
 */
#include <nlohmann/json.hpp>

#include "engine/anim/animation_graph.h"
#include "engine/anim/animation_player.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/scene/template_reference.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

// A component to be animated. Its fields show the values that clips write, and `calls` records the
// events that reach Ring().
class Lamp : public Component {
  public:
    float alpha = 0.5f;
    Color color;
    std::string calls;

    void Ring(int times) { calls += fmt::format("ring{} ", times); }

    // Clips and events find fields and methods by these described names. `calls` is left out,
    // because just the tests use it.
    BOOST_DESCRIBE_CLASS(Lamp, (Component), (alpha, color, Ring), (), ())
};
// Makes the type known by name, which the template text in TemplateContainsClipsAndControllers
// needs to create a Lamp.
COMPONENT(Lamp);

// Reads a clip that is expected to be valid. The result is used even after a reported error, so
// faulty texts must go to ReadClip() directly, as in ErrorsNameTheFieldAndReason.
AssetRef<AnimationClip> Clip(const char* name, const char* fields) {
    const auto clip = ReadClip(name, Json::parse(fields));
    EXPECT_TRUE(clip) << clip.error;
    return *clip;
}

class AnimationTest : public EngineTest {
  protected:
    // Puts one lamp on a child node and one on the root, so tests can tell a track for "@lamp"
    // from an event that calls a method on the root.
    AnimationTest() {
        Building building("root");
        lamp = &SceneObject::Create("lamp", &building.Root()).AddComponent<Lamp>();
        rootLamp = &building.Root().AddComponent<Lamp>();
        root = &building.Finish(nullptr);
    }

    float Height() const { return root->Transform().LocalPosition().y; }

    SceneObject* root;
    Lamp* lamp;
    Lamp* rootLamp;
};

TEST(CurveTest, PassesThroughItsKeys) {
    // Between the equal keys at 1 and 2 the curve must stay flat without overshooting 10. Before
    // the first and after the last key it keeps their values.
    const Curve curve({{0, 0}, {1, 10}, {2, 10}, {3, 0}});
    const std::pair<float, float> points[] = {{-1, 0}, {0, 0},    {0.5f, 5}, {1, 10}, {1.5f, 10},
                                              {2, 10}, {2.5f, 5}, {3, 0},    {4, 0}};
    for (const auto& [time, value] : points)
        EXPECT_NEAR(curve.Evaluate(time), value, 1e-4f) << time;
    // With the last argument set, evenly rising keys give a straight line without slowing down at
    // the ends, so 0.1 stays 0.1.
    const Curve steady({{0, 0}, {1, 1}, {2, 2}}, {}, true);
    EXPECT_NEAR(steady.Evaluate(0.1f), 0.1f, 1e-5f);
    // Half the time squared is 0.25, and a quarter of the way from 0 to 4 is 1.
    EXPECT_NEAR(Curve({{0, 0}, {1, 4}}, Ease::InQuad).Evaluate(0.5f), 1, 1e-5f);
    EXPECT_EQ(Curve().Evaluate(1), 0);
    // Of two keys at the same time, the later one counts.
    EXPECT_EQ(Curve({{1, 5}, {1, 7}}).Evaluate(1), 7);
}

TEST_F(AnimationTest, ClipChangesNodesAndFieldsAndCallsMethods) {
    AnimationPlayer& player = root->AddComponent<AnimationPlayer>();
    // The keys are times in seconds. The tracks for "ghost", "position.q" and "position.w" and the
    // method "Nobody" do not exist; each must be reported once, not once per frame, and must not
    // stop the others.
    player.clip = Clip("Show", R"({
        "position": {"0": [0, -10], "1": [0, 0], "ease": "Linear"},
        "rotation.z": {"0": 0, "1": 360, "ease": "Linear"},
        "@lamp.alpha": {"0": 0, "1": 1, "ease": "Linear"},
        "@lamp.Lamp.color.g": {"0": 1, "1": 0, "ease": "Linear"},
        "@lamp.active": {"0": true, "0.6": false},
        "@ghost.alpha": 1,
        "@lamp.position.q": 1,
        "@lamp.position.w": 1,
        "events": [{"time": 0, "call": "Ring", "with": 1}, {"time": 1, "call": "Ring", "with": 2},
                   {"time": 0.5, "call": "Nobody"}]})");
    // The clip states no length, so its last key at 1 s determines it.
    EXPECT_EQ(player.Length(), 1);
    player.Play();
    Run(0.5);
    EXPECT_NEAR(Height(), -5, 1e-3f);
    EXPECT_NEAR(root->Transform().LocalEuler().z, 180, 1e-2f);
    EXPECT_NEAR(lamp->alpha, 0.5f, 1e-3f);
    EXPECT_NEAR(lamp->color.g, 0.5f, 1e-3f);
    // Only the green part is animated, so red keeps its own value.
    EXPECT_EQ(lamp->color.r, 1);
    EXPECT_EQ(rootLamp->calls, "ring1 ");
    EXPECT_TRUE(player.IsPlaying());
    // Runs past the end, to 1.1 s. The event at exactly 1 s must still be called, and the final
    // pose stays.
    Run(0.6);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(Height(), 0);
    EXPECT_FALSE(lamp->Object().ActiveSelf());
    EXPECT_EQ(rootLamp->calls, "ring1 ring2 ");
    EXPECT_EQ(loggedProblems,
              (std::vector<std::string>{
                  "Animation: clip Show animates \"alpha\" of the node \"ghost\", which root does "
                  "not have",
                  "Animation: clip Show animates \"position.q\" of the node \"lamp\", which root "
                  "does not have",
                  "Animation: clip Show animates \"position.w\" of the node \"lamp\", which root "
                  "does not have",
                  "Animation: no component on root has the method Nobody that an event calls"}));
    // Stopping gives the animated nodes and fields the values they had before the clip.
    player.Stop();
    Run(0.1);
    EXPECT_EQ(lamp->alpha, 0.5f);
    EXPECT_TRUE(lamp->Object().ActiveSelf());
    player.PlayClip("Hide");
    EXPECT_EQ(loggedProblems.size(), 5u);
}

TEST_F(AnimationTest, LoopingClipCallsItsEventsInEachLoop) {
    AnimationPlayer& player = root->AddComponent<AnimationPlayer>();
    player.clip = Clip("Spin", R"({"length": 1, "loop": true, "position.y": {"0": 0, "1": 1,
        "ease": "Linear"}, "events": [{"time": 0.25, "call": "Ring"}]})");
    player.Play();
    // A single frame of 2.5 s passes the event at 0.25, 1.25 and 2.25 s, so it must be called
    // three times. Without "with" the argument is 0.
    Step(2.5);
    EXPECT_EQ(rootLamp->calls, "ring0 ring0 ring0 ");
    EXPECT_NEAR(Height(), 0.5f, 1e-5f);
}

TEST_F(AnimationTest, ControllerChangesTheStateWhenItsConditionsAreMet) {
    Animator& animator = root->AddComponent<Animator>();
    animator.clips = {Clip("Rest", R"({"length": 1, "loop": true, "position": [0, 1]})"),
                      Clip("Jump", R"({"length": 1, "position": [0, 5]})"),
                      Clip("Land", R"({"length": 0.5, "position": [0, 3]})")};
    // A state plays the clip of the same name unless "clip" says otherwise. A step in "next"
    // without conditions is taken when the clip ends, whereas "fromAny" needs all its conditions
    // at once.
    const auto controller = ReadController("Jumper", Json::parse(R"({
        "states": [{"name": "Rest"}, {"name": "Jump", "next": [{"to": "Fall"}]},
                   {"name": "Fall", "clip": "Land", "speed": 0.5, "next": [{"to": "Rest"}]}],
        "fromAny": [{"to": "Jump", "when": ["Go", "Legs > 1", "!Tired"], "blend": 0.5}]})"));
    ASSERT_TRUE(controller) << controller.error;
    animator.controller = *controller;
    std::string calls;
    const auto entered =
        animator.stateEntered.Add([&](const std::string& state) { calls += "+" + state; });
    const auto exited =
        animator.stateExited.Add([&](const std::string& state) { calls += "-" + state; });
    Run(0.5);
    EXPECT_EQ(Height(), 1);
    animator.SetTrigger("Go");
    // The trigger is set, but Legs is still 0 and Tired is true, so the state stays. The trigger
    // is kept and takes effect later without being set again.
    animator.SetBool("Tired", true);
    Run(0.1);
    EXPECT_EQ(animator.CurrentState(), "Rest");
    animator.SetFloat("Legs", 2);
    animator.SetBool("Tired", false);
    // A frame without duration changes the state but leaves the blend at its very start, which
    // makes the heights below exact.
    Step(0);
    EXPECT_EQ(animator.CurrentState(), "Jump");
    // Changing the state has used up the trigger. Otherwise it would start the jump again.
    EXPECT_EQ(animator.GetFloat("Go"), 0);
    Step(0.25);
    EXPECT_NEAR(Height(), 3, 1e-5f);  // half way from 1 to 5, because the states are blended
    Step(0.25);
    EXPECT_NEAR(Height(), 5, 1e-5f);
    // The jump lasts 1 s and is now at 1.1 s, so the state Fall has begun.
    Run(0.6);
    EXPECT_EQ(Height(), 3);
    // At full speed the clip of 0.5 s would be over by now. At half speed it takes 1 s and ends in
    // the next run.
    Run(0.5);  // this state plays its clip at half speed
    EXPECT_EQ(animator.CurrentState(), "Fall");
    Run(0.5);
    EXPECT_EQ(animator.CurrentState(), "Rest");
    EXPECT_EQ(calls, "+Rest-Rest+Jump-Jump+Fall-Fall+Rest");
    EXPECT_EQ(animator.ClipLength("Land"), 0.5f);
    EXPECT_EQ(animator.ClipLength("Fly"), 0);
}

TEST_F(AnimationTest, AnimatorPlaysAStateFromAGivenTime) {
    Animator& animator = root->AddComponent<Animator>();
    animator.clips = {Clip("Idle", R"({"length": 1})"),
                      Clip("Rise", R"({"position.y": {"0": 0, "2": 4, "ease": "Linear"}})")};
    animator.resetWhenDisabled = true;
    // The start is a fraction of the clip: half of 2 s is 1 s. After another 0.5 s, the height is
    // 1.5 * 2 = 3.
    animator.Play("Rise", 0.5f);
    EXPECT_EQ(animator.NormalizedTime(), 0.5f);
    Run(0.5);
    EXPECT_NEAR(Height(), 3, 1e-3f);
    animator.Play("Rise", 1);
    Step(0);
    EXPECT_EQ(Height(), 4);
    root->SetActive(false);
    // Because of resetWhenDisabled, the node returns to the height it had before the animation.
    EXPECT_EQ(Height(), 0);
    animator.Play("Rise");  // starts when the object becomes active again
    root->SetActive(true);
    EXPECT_EQ(animator.CurrentState(), "Rise");
    animator.Play("Dive");
    EXPECT_EQ(loggedProblems,
              std::vector<std::string>{"Animation: root has no state \"Dive\" to play"});
    root->SetActive(false);
    root->SetActive(true);
    // Nothing was requested while the object was inactive, so the animator starts with its first
    // state instead of continuing Rise.
    EXPECT_EQ(animator.CurrentState(), "Idle");
}

TEST_F(AnimationTest, GraphMixesClipsByWeight) {
    Animator& animator = root->AddComponent<Animator>();
    AnimationGraph graph("1_test");
    graph.SetOutput(animator);
    const Ref<GraphClip> low = graph.Add(Clip("Low", R"({"length": 1, "position": [0, 2],
        "rotation": [0, 0, 350], "@lamp.alpha": 1})"));
    const Ref<GraphClip> high = graph.Add(Clip("High", R"({"length": 2, "position": [0, 6],
        "rotation": [0, 0, 10]})"));
    graph.Play();
    Run(0.1);
    // New clips have the weight 0, so nothing moves yet.
    EXPECT_EQ(Height(), 0);
    // The height is 0.75 * 2 + 0.25 * 6 = 3. Angles take the shorter way: from 350 to 10 it is 20
    // degrees, a quarter of which leads to 355, whereas a plain average would give 265.
    low->weight = 0.75f;
    high->weight = 0.25f;
    Run(0.1);
    EXPECT_NEAR(Height(), 3, 1e-4f);
    EXPECT_NEAR(root->Transform().LocalEuler().z, 355, 0.1f);
    // Only the clip "Low" changes the lamp. For the remaining weight, the lamp keeps its own value.
    EXPECT_NEAR(lamp->alpha, 0.875f, 1e-4f);
    // The three runs add up to 1 s, the length of "Low".
    Run(0.8);
    EXPECT_GE(low->time, 0.999);
    // The flag `done` is set one frame later, so that other code can still see the end of the clip.
    EXPECT_FALSE(low->done);
    Run(0.1);
    EXPECT_TRUE(low->done);
    low->GoTo(0);
    EXPECT_FALSE(low->done);
    graph.Remove(low);
    // The reference becomes empty when the clip is removed, so holders can notice it.
    EXPECT_FALSE(low);
    high->weight = 1;
    Run(0.1);
    // "High" now has the whole weight. No remaining clip changes the lamp, so its alpha is back at
    // 0.5.
    EXPECT_EQ(Height(), 6);
    EXPECT_EQ(lamp->alpha, 0.5f);
}

TEST_F(AnimationTest, TemplateContainsClipsAndControllers) {
    // Finds no assets, so the clips and the controller have to come from the template's own text.
    struct Nothing : AssetSource {
        AssetRef<Asset> Find(std::string_view, const std::type_info&) override { return nullptr; }
    } nothing;
    // The indentation of the nodes makes Title a child of Panel. The animator refers to clips and
    // a controller that are defined further down in the same text.
    const auto view = ViewTemplate::Read(R"(
/Panel
  Animator controller=Steps clips=[Show, Blink]
  /Title
    Lamp alpha=0
clip Show
  @Title.alpha = {0: 0, 0.5: 1, ease: Linear}
clip Blink
  @Title.Lamp.color = {0: "#000000", 1: "#FFFFFF", ease: Linear}
controller Steps
  states = [{name: Show, next: [{to: Blink}]}, {name: Blink}]
)",
                                         "panel", nothing);
    ASSERT_TRUE(view) << view.error;
    SceneObject& panel = (*view)->Instantiate();
    const Lamp& title = *panel.Find("Title")->Get<Lamp>();
    Run(0.25);
    EXPECT_NEAR(title.alpha, 0.5f, 1e-3f);
    // Show ends at 0.5 s and leads to Blink. After another 0.5 s, Blink is half way from black to
    // white; the wider tolerance allows for the frame in which the state changes.
    Run(0.25);
    Run(0.5);
    EXPECT_EQ(panel.Get<Animator>()->CurrentState(), "Blink");
    EXPECT_NEAR(title.color.g, 0.5f, 0.02f);
}

TEST(AnimationText, ErrorsNameTheFieldAndReason) {
    const std::pair<const char*, const char*> clips[] = {
        {R"({"alpha": {"soon": 1}})", "alpha: expected a time in seconds or \"ease\", found soon"},
        {R"({"position": {"0": [0, 1], "1": 2}})",
         "position: the values of a curve must have the same number of parts"},
        {R"({"length": "long"})", "length: expected a number, found a string"},
    };
    for (const auto& [text, error] : clips)
        EXPECT_EQ(ReadClip("a", Json::parse(text)).error, error);
    const Json wrongState = Json::parse(R"({"states": [{"name": "A", "next": [{"to": "B"}]}]})");
    EXPECT_EQ(ReadController("a", wrongState).error, "there is no state B");
    // None of these is a valid condition: an unsupported operator, a missing number, a missing
    // name, a lone "!" and a "!" before a comparison.
    for (const char* condition : {"Speed >= 2", "Speed >", "> 2", "!", "!Speed > 2"}) {
        Json controller = Json::parse(R"({"states": [{"name": "A"}], "fromAny": [{"to": "A"}]})");
        // The braces make an array with one element, which is why the error names when[0].
        controller["fromAny"][0]["when"] = {condition};
        EXPECT_EQ(ReadController("a", controller).error,
                  std::string("fromAny[0].when[0]: expected a condition such as Open, !Open or "
                              "Speed > 2, found ") +
                      condition);
    }
}

}  // namespace
