/*
 * Plays a small timeline of animation clips and timed activations, and compares the objects it
 * controls with a short text after given times. The fixture connects the clips, the objects and a
 * counter of stop notifications; the tests then play, pause, rewind or loop the director, or
 * replace its clips to test events. Times add up within a test, because each run continues where
 * the last one ended.
 */
#include <nlohmann/json.hpp>

#include "engine/anim/timeline_director.h"
#include "engine/scene/component_type.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

class Bell : public Component {
  public:
    int rings = 0;

    void Ring() { ++rings; }

    // Describes Ring by name, so that the events of a clip can call it.
    BOOST_DESCRIBE_CLASS(Bell, (Component), (Ring), (), ())
};
COMPONENT(Bell);

class TimelineTest : public EngineTest {
  protected:
    TimelineTest() {
        // The first clip moves the node from 0 to 1 in one second. The second starts at 1.5 and
        // blends in for one second: at 2.0 the height is halfway from 1 to 3, which is 2. It ends
        // at 2.5, the length of the timeline.
        director.clips = {{&node, Clip(R"({"position.y": {"0": 0, "1": 1, "ease": "Linear"}})")},
                          {&node, Clip(R"({"length": 1, "position.y": 3})"), 1.5f, 1}};
        // The lamp is on from 0.5 until 1.0; the flag has no end and stays on from 1.
        director.activations = {{&lamp, 0.5f, 1.0f}, {&flag, 1}};
        director.stopped.Add(director.GetLife(), [this] { ++stops; });
    }
    static AssetRef<AnimationClip> Clip(const char* fields) {
        return *ReadClip("clip", Json::parse(fields));
    }
    std::string State() const {
        return fmt::format("{:.2f}{}{}", node.Transform().LocalPosition().y,
                           lamp.ActiveSelf() ? " lamp" : "", flag.ActiveSelf() ? " flag" : "");
    }

    SceneObject& node = SceneObject::Create("node");
    SceneObject& lamp = SceneObject::Create("lamp");
    SceneObject& flag = SceneObject::Create("flag");
    TimelineDirector& director = SceneObject::Create("timeline").AddComponent<TimelineDirector>();
    int stops = 0;
};

TEST_F(TimelineTest, PlaysItsPartsAndNotifiesAtTheEnd) {
    EXPECT_EQ(director.Length(), 2.5f);
    Run(1);
    EXPECT_EQ(State(), "0.00 lamp flag");  // does not start without Play()
    director.Play();
    const std::pair<double, const char*> expected[] = {
        {0.25, "0.25"},     {0.5, "0.75 lamp"}, {0.25, "1.00 flag"},
        {0.5, "1.00 flag"}, {0.5, "2.00 flag"}, {0.5, "3.00 flag"},
    };
    for (const auto& [seconds, state] : expected) {
        EXPECT_EQ(stops, 0);
        Run(seconds);
        EXPECT_EQ(State(), state);
    }
    EXPECT_EQ(stops, 1);
    EXPECT_FALSE(director.IsPlaying());
    director.Play();  // starts again from the beginning
    Run(0.25);
    EXPECT_EQ(State(), "0.25");
}

TEST_F(TimelineTest, PausesRewindsAndEvaluates) {
    director.Play();
    Run(0.75);
    director.Pause();
    Run(1);
    EXPECT_EQ(State(), "0.75 lamp");
    // Setting the time changes no object until Evaluate applies it.
    director.SetTime(0);
    EXPECT_EQ(State(), "0.75 lamp");
    director.Evaluate();
    EXPECT_EQ(State(), "0.00");
    EXPECT_EQ(stops, 0);
    director.Play();
    Run(0.25);
    director.Stop();
    director.Stop();
    EXPECT_EQ(stops, 1);
    director.loop = true;
    director.Play();
    // Three seconds are one pass of 2.5 and half a second of the next. Starting a new pass does
    // not count as a stop.
    Run(3);
    EXPECT_EQ(State(), "0.50 lamp");
    EXPECT_EQ(stops, 1);
}

TEST_F(TimelineTest, CallsEventsInEachLoop) {
    Bell& bell = node.AddComponent<Bell>();
    director.clips = {{&node, Clip(R"({"length": 1, "events": [
        {"time": 0, "call": "Ring"}, {"time": 0.1, "call": "Ring"}, {"time": 1, "call": "Ring"}]})")}};
    director.activations.clear();
    director.loop = true;
    director.Play();
    // The third step goes from 0.75 to 1.25 in one frame. It passes the event at the end and then
    // those at 0 and 0.1 of the next pass, so the count rises from 2 to 5.
    const std::pair<double, int> expected[] = {{0.05, 1}, {0.7, 2}, {0.5, 5}, {0.5, 5}, {0.5, 8}};
    for (const auto& [seconds, rings] : expected) {
        Step(seconds);
        EXPECT_EQ(bell.rings, rings);
    }
}

TEST_F(TimelineTest, EventCanStopTheTimeline) {
    Bell& bell = director.Object().AddComponent<Bell>();
    // The stopping event lies at the very end of the clip, where the timeline would also stop by
    // itself. There must still be only one notification.
    director.clips = {{&director.Object(), Clip(R"({"length": 1, "events": [
        {"time": 0.5, "call": "Ring"}, {"time": 1, "call": "Stop"}]})")}};
    director.activations.clear();
    director.Play();
    Run(2);
    EXPECT_EQ(bell.rings, 1);
    EXPECT_EQ(stops, 1);
    EXPECT_EQ(director.Time(), 0);
}

TEST_F(TimelineTest, ContinuesAfterItsObjectsAreDestroyed) {
    director.Play();
    Run(0.25);
    node.Destroy();
    lamp.Destroy();
    Run(3);
    EXPECT_EQ(stops, 1);
}

}  // namespace
