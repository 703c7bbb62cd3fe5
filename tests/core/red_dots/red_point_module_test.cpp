/*
 * Checks how the states of leaf paths reach the dots that are shown for them and for the nodes
 * above them. The fixture connects the module to the app's global dispatcher. Attach() registers a
 * dot with one event and asks for its state with another, redPointSetInvoke() changes a leaf, and
 * the active flag of the dot's object shows the result. Refused calls are recognized by the
 * problems they log.
 */
#include "core/red_dots/red_point_module.h"

#include "core/app.h"
#include "core/events/event_dispatcher.h"
#include "core/events/red_dot_events.h"
#include "support/engine_test.h"

using engine::SceneObject;

namespace {

class RedPointTest : public EngineTest {
  protected:
    RedPointTest() { module.OnInit(*app.globalDispatcher); }

    RedPointShowItem* MakeDot(const char* name) {
        SceneObject& object = SceneObject::Create(name);
        auto& dot = object.AddComponent<RedPointShowItem>();
        // The dot's own object doubles as its image, so ActiveSelf() of that object tells whether
        // the dot is shown.
        dot.imageAssetDB = &object;
        return &dot;
    }
    // The second event names only the path, so the dot must be registered under it by then.
    void Attach(const std::string& path, RedPointShowItem* dot) {
        app.globalDispatcher->Dispatch(EventsDef::ON_REDPOINT_REG, path, dot,
                                       RedPointModule::OnPointNumChange());
        app.globalDispatcher->Dispatch(EventsDef::ON_REDPOINT_GET, path);
    }

    App& app = SceneObject::Create("App").AddComponent<App>();
    RedPointModule module;
};

TEST_F(RedPointTest, ANodeIsOnWhileAnyNodeBelowItIsOn) {
    RedPointShowItem* dot = MakeDot("dot");
    Attach(RedPointConst::task, dot);
    std::string shown = dot->Object().ActiveSelf() ? "1" : "0";
    // The first digit is the state before any change. Setting the day to 0 leaves the dot on
    // because the week is still 1. At the end the day is 0 and the week is 2, and the dot is off,
    // so 2 doesn't switch a node on.
    for (auto [path, redType] : {std::pair{RedPointConst::taskDay, 1},
                                 {RedPointConst::taskWeek, 1},
                                 {RedPointConst::taskDay, 2},
                                 {RedPointConst::taskDay, 0},
                                 {RedPointConst::taskWeek, 2}}) {
        RedPointModule::redPointSetInvoke(path, redType);
        shown += dot->Object().ActiveSelf() ? "1" : "0";
    }
    EXPECT_EQ(shown, "011110");
}

TEST_F(RedPointTest, APathAcceptsAnotherDotOnlyAfterTheFirstIsDestroyed) {
    RedPointShowItem* first = MakeDot("first");
    Attach(RedPointConst::mail, first);
    Attach(RedPointConst::mail, MakeDot("second"));
    // The message says that registering several times is not allowed. The first dot keeps the
    // path.
    EXPECT_EQ(loggedProblems, std::vector<std::string>{"RedPointModule: 不允许多次注册 Main|Mail"});
    first->Object().Destroy();
    // A frame without elapsed time lets the destruction take effect before the path is used again.
    engine::Step(0);
    RedPointShowItem* third = MakeDot("third");
    Attach(RedPointConst::mail, third);
    EXPECT_EQ(loggedProblems.size(), 1u);
    EXPECT_FALSE(third->Object().ActiveSelf());
}

TEST_F(RedPointTest, LogsPathsThatCannotBeSet) {
    RedPointModule::redPointSetInvoke(RedPointConst::presidentChallenge, 1);
    RedPointModule::redPointSetInvoke("Other", 1);
    RedPointModule::redPointSetInvoke(RedPointConst::task, 1);
    // The messages differ by cause: a missing child node, a name outside the tree, and a node that
    // is no leaf. The task node has the day and week nodes below it, so it can't be set itself.
    EXPECT_EQ(loggedProblems, (std::vector<std::string>{"RedPointModule: Error: 不包含子节点 Main",
                                                        "RedPointModule: Error: Other",
                                                        "RedPointModule: 只能设置叶子节点 Task"}));
}

}  // namespace
