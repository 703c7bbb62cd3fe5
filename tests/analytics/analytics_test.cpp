// Tests the analytics of the game together with the built-in server, which receives the events.
#include <gmock/gmock.h>

#include <fstream>
#include <nlohmann/json.hpp>

#include "analytics/ab_test.h"
#include "analytics/native/event_sender.h"
#include "analytics/preset_property.h"
#include "analytics/tdb_event.h"
#include "analytics/tovik_db_sdk.h"
#include "engine/draw/window_event.h"
#include "engine/scene/scene.h"
#include "engine/tasks/clock.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/text.h"
#include "local_server/local_server.h"
#include "support/online_test.h"

using namespace analytics;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Fixture whose server is optional, so that a test decides when the service is reachable: it can
// start it late, or stop it with server.reset(). What counts as received is what the server has
// written to events.jsonl in the folder of the test.
class AnalyticsTest : public OnlineTest {
  protected:
    // Needs a running server, because the address comes from it. The key begins with a space and
    // the first address ends with a slash, so the tests that see events arrive also show that
    // neither gets in the way.
    void Open(const std::string& secret = "local-secret") {
        TovikDBConfig config(" local-key", secret, "http://" + server->Address() + "/");
        config.SetABTestEndPoint("http://" + server->Address());
        config.SetClientVersion("1.2");
        TovikDBSDK::Initialize(config);
    }
    // Returns the events that the server has received, in order.
    std::vector<nlohmann::json> ReceivedEvents() const {
        // The file is read again on each call, so WaitFor can poll this function. If the file does
        // not exist yet, no line is read and the result is empty.
        std::vector<nlohmann::json> messages;
        std::ifstream file(folder + "/events.jsonl");
        for (std::string line; std::getline(file, line);)
            messages.push_back(nlohmann::json::parse(line));
        return messages;
    }
    void StartServer() {
        std::filesystem::create_directories(folder);
        server.emplace(server::LocalServer::Options{.eventsFile = folder + "/events.jsonl"});
    }

    std::optional<server::LocalServer> server;
};

TEST_F(AnalyticsTest, EventsContainThePlayerAndTheirProperties) {
    StartServer();
    // The player has not accepted the agreement yet, so this event is ignored.
    TDBEvent::ReportEvent("too_early", {{"n", 1}});
    std::string result;
    // Initialization finishes later, not inside Open(): the result is still empty directly after
    // that call and is filled while the test waits for the events.
    TovikDBSDK::OnInitCompleted().Add(GetLife(), [&](bool success, const std::string& message) {
        result = fmt::format("{} {}", success, message);
    });
    Open();
    EXPECT_EQ(result, "");
    TovikDBSDK::SetUserId("10001");
    TDBEvent::ReportEvent("match_start", {{"origin", 2}, {"x", 0.5}, {"name", "球"}});
    // The value of "a" is an object and is left out of the event, while a list that contains
    // objects is kept. Only "list" therefore remains in the check below.
    TDBEvent::ReportEventText("nested", R"({"a":{"b":1},"list":[{"c":2}]})");
    TDBEvent::ReportMutation(TovikDBMutationType::User, TovikDBMutationOperate::SetOnce,
                             {{"level", 3}});
    TovikDBSDK::Flush();
    // Four reports were made, but too_early came before Open(), so three are expected. The order
    // of the calls is kept, which the indexes below rely on.
    ASSERT_TRUE(WaitFor([&] { return ReceivedEvents().size() == 3; }));
    EXPECT_EQ(result, "true success");
    const auto events = ReceivedEvents();
    EXPECT_EQ(events[0]["#event"], "match_start");
    EXPECT_EQ(events[0]["#user_id"], "10001");
    // The library writes the keys of an object in alphabetical order, so "name" comes first
    // although "origin" was added first.
    EXPECT_EQ(events[0]["properties"].dump(), R"({"name":"球","origin":2,"x":0.5})");
    EXPECT_EQ(events[1]["properties"].dump(), R"({"list":[{"c":2}]})");
    EXPECT_EQ(events[2]["type"], "UserMutation");
    EXPECT_EQ(events[2]["#operate"], "setOnce");
    EXPECT_THAT(loggedProblems, IsEmpty());
}

// The first EventSender can't reach the server, so it stores its events in a file. Each later
// EventSender simulates a new start of the game.
TEST_F(AnalyticsTest, StoredEventsAreSentOnceAfterARestart) {
    EventSender::Access access{"local-key", "local-secret", "http://127.0.0.1:1"};
    {
        EventSender sender;
        // Events added before Open() are dropped. The total of 62 below would otherwise be 63.
        sender.Add({{"#event", "too early"}});
        sender.Open(access);
        sender.Add({{"#event", "first"}});
        sender.Flush();
        // Wait for the failed request before going on. This way "first" has already been tried
        // once and must still be kept for the next start.
        ASSERT_TRUE(WaitFor([&] { return !loggedProblems.empty(); }));
        EXPECT_THAT(loggedProblems[0], HasSubstr("Cannot send events"));
        // Not followed by a Flush(): the sender is destroyed with this event still waiting, so it
        // can reach the server only through the file.
        sender.Add({{"#event", "second"}});
    }
    StartServer();
    access.endPoint = "http://" + server->Address();
    EventSender sender;
    sender.Open(access);
    for (int i = 0; i < 60; ++i) sender.Add({{"#event", "later"}});
    sender.Flush();
    ASSERT_TRUE(WaitFor([&] { return sender.Waiting() == 0; }));
    // 62 = "first" and "second" from the file + 60 times "later". A lost event would make the
    // number smaller, one that was stored twice under different ids would make it larger.
    EXPECT_EQ(ReceivedEvents().size(), 62u);
    // After a crash, an event can be sent a second time. The service ignores it.
    const std::string stored = ReceivedEvents()[0].dump();
    // The file now holds one event that the server already knows and a line that breaks off in the
    // middle, as after a crash while writing. Open() skips the broken line, so 1 event waits and
    // not 2, and the server still has 62 after it was sent.
    engine::WriteFile(folder + "/player/analytics/events.jsonl", stored + "\n{\"cut");
    EventSender next;
    next.Open(access);
    EXPECT_EQ(next.Waiting(), 1);
    next.Flush();
    ASSERT_TRUE(WaitFor([&] { return next.Waiting() == 0; }));
    EXPECT_EQ(ReceivedEvents().size(), 62u);
}

TEST_F(AnalyticsTest, RejectedEventDoesNotBlockOthers) {
    StartServer();
    // Written before Open(), which loads the stored events. The bad event is therefore ahead of
    // the three good ones.
    engine::WriteFile(folder + "/player/analytics/events.jsonl", R"({"#event":"without an id"})");
    EventSender sender;
    sender.Open({"local-key", "local-secret", "http://" + server->Address()});
    for (int i = 0; i < 3; ++i) sender.Add({{"#event", "good"}});
    // Flush() is repeated with each poll, so the test does not depend on how many requests are
    // needed until the bad event is given up and the good ones are through.
    EXPECT_TRUE(WaitFor([&] {
        sender.Flush();
        return sender.Waiting() == 0;
    }));
    EXPECT_EQ(ReceivedEvents().size(), 3u);
    EXPECT_THAT(loggedProblems, ElementsAre(HasSubstr("rejected an event")));
}

TEST_F(AnalyticsTest, OldestEventsAreDroppedAboveTheLimit) {
    const std::string path = folder + "/player/analytics/events.jsonl";
    std::string lines = "{\"#event\":\"oldest\"}\n";
    // Together with "oldest" the file has MaxWaiting + 1 lines, one more than may wait.
    for (std::size_t i = 0; i < EventSender::MaxWaiting; ++i) lines += "{}\n";
    engine::WriteFile(path, lines);
    EventSender sender;
    sender.Open({"local-key", "local-secret", "http://127.0.0.1:1"});
    for (int i = 0; i < 2500; ++i) sender.Add({{"#event", "newest"}});
    EXPECT_EQ(sender.Waiting(), EventSender::MaxWaiting);
    const std::string stored = *engine::ReadFile(path);
    EXPECT_THAT(stored, testing::Not(HasSubstr("oldest")));
    // The file may be longer than the list of waiting events, but not grow without end. If the
    // 2500 new events were only appended, it would have at least MaxWaiting + 2500 lines, so this
    // bound shows that it is rewritten in between.
    EXPECT_LT(std::ranges::count(stored, '\n'), EventSender::MaxWaiting + 1500);
}

TEST_F(AnalyticsTest, ServerRejectsAWrongKey) {
    StartServer();
    // Only the secret differs from the other tests. The request is answered with 403, and nothing
    // may appear in the file of the server.
    Open("guessed");
    TDBEvent::ReportEvent("first");
    TovikDBSDK::Flush();
    ASSERT_TRUE(WaitFor([&] { return !loggedProblems.empty(); }));
    EXPECT_THAT(loggedProblems, ElementsAre(HasSubstr("403")));
    EXPECT_THAT(ReceivedEvents(), IsEmpty());
}

TEST_F(AnalyticsTest, ExperimentsAreCachedForTenMinutes) {
    StartServer();
    Open();
    std::vector<std::string> values;
    // Makes the asynchronous request look like a call: it returns once the callback has added a
    // value. A callback that never comes is not reported here but by the checks of the values.
    const auto fetch = [&](ABFetch how = ABFetch::Cached) {
        const std::size_t count = values.size();
        TovikABTest::FetchVariable(
            GetLife(), "1", "shuttle_trail",
            [&](const std::string& value) { values.push_back(value); }, how);
        WaitFor([&] { return values.size() > count; });
    };
    fetch();
    server.reset();
    fetch();  // returns the cached value, because the server has stopped
    EXPECT_THAT(values, ElementsAre("long", "long"));
    EXPECT_THAT(loggedProblems, IsEmpty());
    // Forced asks the server although a cached value exists. As the server has stopped, this logs
    // the first problem.
    fetch(ABFetch::Forced);
    EXPECT_EQ(values.back(), "");
    EXPECT_EQ(loggedProblems.size(), 1u);
    // 601,000 ms are 601 s, one second more than the ten minutes (600 s) for which a value is
    // fresh.
    engine::Clock::SetUtcMilliseconds(engine::Clock::UtcMilliseconds() + 601'000);
    fetch();  // the cached value has expired, but is used because the request fails
    EXPECT_EQ(values.back(), "long");
    EXPECT_EQ(loggedProblems.size(), 2u);
    const ABExperiment* experiment = ABTestService::Instance().GetExperiment("1");
    EXPECT_EQ(experiment->GetVariable("serve_help", false), true);
    // The type of the default value decides what can be returned. The variable is a bool, so
    // asking for a number gives the default 7.
    EXPECT_EQ(experiment->GetVariable("serve_help", 7), 7);
    EXPECT_EQ(experiment->GetAllVariable().value("serve_help", false), true);
}

TEST_F(AnalyticsTest, HeatMapReportsOneTapPerInterval) {
    StartServer();
    Open();
    auto& scene = engine::Scene::Active();
    engine::SceneObject::Create("Events").AddComponent<engine::EventSystem>();
    auto& canvas = engine::SceneObject::Create("Canvas");
    canvas.AddComponent<engine::Canvas>();
    auto& text = engine::SceneObject::Create("Title", &canvas).AddComponent<engine::Text>();
    text.text = "Go";
    // Large enough for the taps at (100.7, 200) to hit the text.
    engine::Rectangle::Of(text.Object())->sizeDelta = {4000, 4000};
    Run(0.1);
    const auto tap = [] {
        engine::Input::Tap({100.7f, 200});
        Run(0.1);
    };
    tap();  // not recorded, because the heat map has not started yet
    TovikDBSDK::StartHeatMapAnalysis();
    // Recorded. The next tap follows about 0.1 s later, within the same interval, and is dropped.
    // The pause of 0.2 s then lets the interval pass, so that the tap after it can be missing only
    // because its scene is ignored. With the last tap, two events remain.
    tap();
    tap();
    Run(0.2);
    TovikDBSDK::AddHeatMapIgnoreScene(scene.Name());
    tap();
    TovikDBSDK::HeatMapClearIgnoreScenes();
    tap();
    TovikDBSDK::Flush();
    ASSERT_TRUE(WaitFor([&] { return ReceivedEvents().size() == 2; }));
    const auto taps = ReceivedEvents();
    EXPECT_EQ(taps[0]["#event"], "#page_btn_clicks");
    // The position 100.7 is cut off, not rounded, which would give 101.
    EXPECT_EQ(taps[0]["properties"]["#location_x"], 100);
    EXPECT_EQ(taps[0]["properties"]["#click_path"], "Canvas->Title");
    EXPECT_EQ(taps[0]["properties"]["#click_text"], "Go");
}

// A phone may end the game while it is in the background, so the waiting events are sent before
// that.
TEST_F(AnalyticsTest, EventsAreSentWhenTheGameLosesTheFocus) {
    StartServer();
    Open();
    TDBEvent::ReportEvent("first");
    // A second passes without any event being sent, so the event that arrives below was sent
    // because of the lost focus and not by a timer.
    Run(1);
    EXPECT_THAT(ReceivedEvents(), IsEmpty());
    engine::WindowEvents().Call({.kind = engine::WindowEvent::Kind::FocusLost});
    EXPECT_TRUE(WaitFor([&] { return ReceivedEvents().size() == 1; }));
}

TEST(PresetPropertyTest, HasTheNamesThatTheServiceExpects) {
    const engine::Engine engine;
    PresetProperty& preset = PresetProperty::Current();
    // Sizes are rounded up: 1079.2 becomes 1080, where rounding to the nearest number would give
    // 1079.
    preset.SetScreen(1079.2, 1920);
    EXPECT_EQ(preset.Screen.ScreenWidth, 1080);
    preset.Base.UserID = "7";
    const engine::Json all = preset.SysProperty();
    EXPECT_EQ(all["#user_id"], "7");
    EXPECT_EQ(all["#sdk_version"], "0.9.28");
    // The language depends on the device, so only its type is checked.
    EXPECT_TRUE(all["#system_language"].is_string());
    EXPECT_TRUE(all.contains("#device_model"));
    EXPECT_FALSE(all.contains("#account_id"));  // no player has logged in
}

TEST_F(AnalyticsTest, LogsTheNamesOfPropertiesWithoutAValue) {
    const auto good = engine::ParseJson(R"({"a":1,"b":[{"c":"d"}]})", "");
    EXPECT_TRUE(TovikReportVerifyUtils::VerifyDictionaryValue(*good));
    // The null is inside a list, so the check has to look into lists too. The message names both
    // the key and the index: "a" and 1.
    const auto bad = engine::ParseJson(R"({"a":[1,null],"":2,"c":3})", "");
    EXPECT_FALSE(TovikReportVerifyUtils::VerifyDictionaryValue(*bad));
    EXPECT_THAT(loggedProblems, testing::Contains(HasSubstr("key a list index 1 is null")));
}

}  // namespace
