/*
 * Drives panels through a real UIMgr and compares a text log with the expected order of events.
 * The test panels append a word for each step of their life to one global string, and the fixture
 * adds the change and close events that it receives from the app's dispatcher. A test opens or
 * closes panels, runs some frames so that views can load, and then takes the log, which also
 * empties it. Two small bundles supply the views, so a panel's template name decides whether its
 * view can load. The last two tests need no panels: one sorts bare views, the other fills a
 * bounded stack.
 */
#include "ui/framework/ui_mgr.h"

#include "assets/package_test.h"
#include "core/app.h"
#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "core/events/guide_events.h"
#include "core/events/lobby_events.h"
#include "engine/draw/picture.h"
#include "engine/draw/screen.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "ui/framework/turns.h"
#include "ui/framework/ui_feature_registry.h"

using engine::Canvas;
using engine::SceneObject;

namespace {

// Panels, event handlers and test callbacks all write here, so the string shows their order
// relative to one another. It outlives a single test, which is why the fixture's constructor ends
// by emptying it.
std::string callLog;
std::string TakeCallLog() {
    // The exchange leaves an empty string behind, so an expectation covers just what happened
    // since the previous call.
    return std::exchange(callLog, {});
}

struct LoggingPanelProperties : UIViewProperties {
    NODES(engine::Button, btnClose);
};

// The panel declaration is a parameter, so that several uids can share this behaviour. The name
// from Info() in front of every word tells them apart in the log.
template <class Panel>
class LoggingPanel : public UIViewBehaviour<Panel, LoggingPanelProperties> {
  public:
    int Add(int a, int b) {
        Log("add");
        return a + b;
    }
    std::string Button() { return this->Nodes().btnClose->Object().Name(); }

  protected:
    void Bind() override {
        this->BindingClick(this->Nodes().btnClose, [this] { this->Close(); });
    }
    void Internal_Initialize() override {
        Log("init");
        // This runs again whenever an open panel is opened again. The story event must still
        // arrive once, which ReceivesEventsOnlyWhileOpenAndBindsTheButtonsOfANewView checks.
        this->Listen(EventsDef::ON_STORY_UI_OPEN, &LoggingPanel::OnStory);
    }
    void OnStory() { Log("story"); }
    void Internal_InitializeFailed() override { Log("failed"); }
    void OnFocus() override { Log("focus"); }
    void OnDeFocus() override { Log("defocus"); }
    void Log(const char* word) { callLog += this->Info().name + "." + word + " "; }
};

struct PanelA : Panel<PanelA, 1, "a"> {
    PANEL_CALL(Add, int(int a, int b));
    PANEL_CALL(Button, std::string());
};
// Has the uid and the template of PanelA, so both panels use one view. Sharing a uid is allowed as
// long as the template is the same.
struct AlsoA : Panel<AlsoA, 1, "a"> {};
struct PanelB : Panel<PanelB, 2, "b"> {};
// No bundle of the fixture contains a prefab for this template, so loading its view fails.
struct Missing : Panel<Missing, 3, "missing"> {};
// Declared without a PANEL line below, so it has no behaviour. Its calls return a default value
// until a test supplies a function with Use.
struct Planned : Panel<Planned, 4, "planned"> {
    PANEL_CALL(Add, int(int a, int b));
};

class LoggingPanelA : public LoggingPanel<PanelA> {};
class LoggingPanelAlsoA : public LoggingPanel<AlsoA> {};
class LoggingPanelB : public LoggingPanel<PanelB> {};
class LoggingPanelMissing : public LoggingPanel<Missing> {};
PANEL(LoggingPanelA, Add, Button);
PANEL(LoggingPanelAlsoA);
PANEL(LoggingPanelB);
PANEL(LoggingPanelMissing);

// Builds the text of a prefab with one button. The child has the same name as the field btnClose
// of LoggingPanelProperties, and the tests look it up under that name.
std::string View(const char* name, int group, int order) {
    return fmt::format(R"(/{}
  UIView m_Group={} m_Order={} m_Canvas=[@]
  Canvas
  LoggingPanelProperties
  /btnClose
    Button
)",
                       name, group, order);
}

class UIMgrTest : public PackageTest, public engine::Owner {
  protected:
    UIMgrTest() {
        auto& app = SceneObject::Create("App").AddComponent<App>();
        auto& manager = SceneObject::Create("UI").AddComponent<UIMgr>();
        manager.m_Root = &manager.Object();
        manager.m_imgBg = &SceneObject::Create("Background");
        app.globalDispatcher->Register(EventsDef::ON_VIEW_CHANGE, this, &UIMgrTest::OnChange);
        app.globalDispatcher->Register(EventsDef::MESSAGE_VIEW_CLOSE, this, &UIMgrTest::OnClose);
        std::filesystem::create_directories(folder);
        // The picture goes through a file just to obtain its PNG bytes, which are read back for
        // the icons bundle below.
        engine::SavePicture(engine::Texture(4, 2), folder + "/picture.png");
        // The two views are in different groups, so neither hides the other. Panel a has the
        // higher order and is drawn in front, whichever panel opened last.
        AddBundle("assetraw", {{"a.prefab", View("a", 0, 16)}, {"b.prefab", View("b", 7, 10)}});
        AddBundle("icons", {{"coin.png", *engine::ReadFile(folder + "/picture.png")}});
        Start();
        TakeCallLog();
    }
    void OnChange(std::string name) { callLog += "change:" + name + " "; }
    void OnClose(int uid, std::string) { callLog += fmt::format("close:{} ", uid); }

    // Member initialisers run before the body of the constructor, so Find has to work while
    // neither the App nor the UIMgr exists.
    IUIViewBehaviour& a = Panels::Find(PanelA::Info());
    IUIViewBehaviour& b = Panels::Find(PanelB::Info());
};

TEST_F(UIMgrTest, RefusesTheUidOfAPanelWithAnotherTemplate) {
    // PANEL(LoggingPanelA) has already tied this uid to template a. The registration is expected
    // to throw, so the missing factory does not matter.
    struct Copied : Panel<Copied, PanelA::Uid, "copied"> {};
    EXPECT_THROW(RegisterPanel({&Copied::Info(), nullptr}), std::logic_error);
}

TEST_F(UIMgrTest, GivesTheFocusToThePanelThatOpenedLast) {
    a.Open([] { callLog += "callback1 "; });
    // The second call happens while the view is loading, so the panel is initialised twice.
    a.Open([] { callLog += "callback2 "; });
    EXPECT_EQ(a.State(), UIState::Loading);
    // Six frames are enough to load a view from the test bundle. The other tests wait for the same
    // number after opening a panel.
    Frames(6);
    // Both callbacks are already waiting when the view arrives, so the first initialisation runs
    // them before the focus and the second one has none left to run.
    EXPECT_EQ(TakeCallLog(),
              "PanelA.init callback1 callback2 PanelA.focus change:a(Clone) "
              "PanelA.init PanelA.focus change:a(Clone) ");
    b.Open();
    Frames(6);
    EXPECT_EQ(TakeCallLog(), "PanelA.defocus PanelB.init PanelB.focus change:b(Clone) ");
    // Panel b has the focus, although panel a is drawn in front of it.
    EXPECT_TRUE(UIMgr::IsTopView(2));
    // Views are sorted by m_Order, 10 for b and 16 for a. Sorting orders start at 1 and rise by 3,
    // and plane distances start at 44.95 and fall by 0.1, so the second view gets 4 and 44.85.
    EXPECT_EQ(a.View()->m_Canvas[0]->sortingOrder, 4);
    EXPECT_EQ(b.View()->m_Canvas[0]->sortingOrder, 1);
    EXPECT_FLOAT_EQ(a.View()->m_Canvas[0]->planeDistance, 44.85f);

    b.View()->Object().Find("btnClose")->Get<engine::Button>()->Click();
    // On closing, panel a receives the focus before b loses it, and the close event comes last. On
    // opening it is the other way round: the old panel loses the focus first.
    EXPECT_EQ(TakeCallLog(), "change:b(Clone) PanelA.focus PanelB.defocus close:2 ");
    EXPECT_FALSE(b.View()->Object().ActiveSelf());

    b.Open();  // the view of panel b is still loaded, so the panel opens at once
    EXPECT_EQ(TakeCallLog(), "PanelA.defocus PanelB.init PanelB.focus change:b(Clone) ");
    b.Open();
    // The panel already has the focus, so opening it again repeats the initialisation without a
    // focus or change event.
    EXPECT_EQ(TakeCallLog(), "PanelB.init ");
    EXPECT_EQ(UIMgr::History().Length(), 4);
}

TEST_F(UIMgrTest, GivesTheFocusOfASharedViewToThePanelThatOpenedItLast) {
    PanelA::Open();
    Frames(6);
    // No frames are needed here, because PanelA has already loaded the view that both panels
    // share.
    AlsoA::Open();
    TakeCallLog();
    b.Open();
    Frames(6);
    EXPECT_EQ(TakeCallLog(), "AlsoA.defocus PanelB.init PanelB.focus change:b(Clone) ");
    b.Close();
    EXPECT_EQ(TakeCallLog(), "change:b(Clone) AlsoA.focus PanelB.defocus close:2 ");
}

TEST_F(UIMgrTest, CallsThatNeedAMissingViewReturnAnEmptyResult) {
    EXPECT_EQ(PanelA::Button(), "");
    PanelA::Open();
    EXPECT_EQ(PanelA::Button(), "");  // empty, because the view is still loading
    Frames(6);
    EXPECT_EQ(PanelA::Button(), "btnClose");
    // Destroy unloads the view, whereas Close would keep it for the next opening. The call below
    // therefore finds no nodes again.
    a.Destroy();
    Frames(1);
    EXPECT_EQ(PanelA::Button(), "");
}

// Otherwise the player would see for some frames what is behind both panels.
TEST_F(UIMgrTest, AClosedPanelStaysOnTheScreenUntilTheNextOneHasLoaded) {
    bool isDrawn = false;
    // The overlay is called when Draw produces a new picture. While the screen keeps the old one,
    // isDrawn stays false.
    const engine::Subscription drawing =
        engine::Screen::Overlay().Add([&](engine::Batch&) { isDrawn = true; });
    // Counts the frames in which the old picture stays on the screen, so 0 means that the very
    // next frame was drawn. It gives up with 61 if nothing is drawn, so that a frozen screen fails
    // a test instead of hanging it.
    const auto framesKept = [&] {
        for (int frames = 0;; ++frames) {
            Frames(1);
            isDrawn = false;
            engine::Screen::Draw();
            if (isDrawn || frames > 60) return frames;
        }
    };
    a.Open();
    Frames(6);
    EXPECT_EQ(framesKept(), 0);
    a.Close();
    b.Open();
    EXPECT_GT(framesKept(), 0);
    EXPECT_EQ(b.State(), UIState::Open);

    // The next panel appears with its images.
    a.Open();
    auto& image = SceneObject::Create("Icon").AddComponent<engine::Image>();
    // The sprite loads in the background and is still empty right after this call. Drawing has to
    // wait for it, so it must be there once framesKept returns.
    UIMgr::SetSprite(image, "icons/coin.png");
    EXPECT_FALSE(image.sprite);
    framesKept();
    EXPECT_TRUE(image.sprite);

    // If the next panel takes longer, the screen must not freeze.
    const Turns::Turn response = Turns::ExpectPanel();
    b.Close();
    EXPECT_NEAR(framesKept(), 9, 1);
    EXPECT_EQ(framesKept(), 0);

    // The server sends a reward some frames after its response.
    Turns::Turn purchase = Turns::ExpectPanel();
    a.Close();
    Frames(1);
    engine::Screen::Draw();
    // Ending the turn must not release the screen at once, or the player would see a gap before
    // the reward opens. At least two more frames are kept.
    purchase.End();
    EXPECT_GE(framesKept(), 2);

    // After a change of its size, the screen is black until the next frame is drawn.
    Frames(1);
    engine::Screen::SetSize(300, 600);
    b.Open();
    isDrawn = false;
    engine::Screen::Draw();
    EXPECT_TRUE(isDrawn);
}

TEST_F(UIMgrTest, CancelsOnlyPanelsThatAreLoading) {
    // The panel is closed, so there is nothing to cancel and its state must not change.
    a.SetState(UIState::Cancel);
    EXPECT_EQ(a.State(), UIState::Close);
    a.Open();
    a.SetState(UIState::Cancel);
    // The view had time to arrive, but a cancelled panel is neither initialised nor focused.
    // Opening it again below shows that the cancellation does not stick.
    Frames(6);
    EXPECT_EQ(TakeCallLog(), "");
    a.Open();
    Frames(6);
    EXPECT_EQ(TakeCallLog(), "PanelA.init PanelA.focus change:a(Clone) ");
}

TEST_F(UIMgrTest, DoesNotOpenAPanelThatWasClosedWhileLoading) {
    int failed = 0;
    // The second argument is called on failure. Closing a panel while it loads counts as a
    // failure, and the callback must run exactly once.
    a.Open(nullptr, [&] { ++failed; });
    a.Close();
    Frames(6);
    EXPECT_EQ(a.State(), UIState::Close);
    EXPECT_EQ(failed, 1);
}

TEST_F(UIMgrTest, OpeningFailsEachTimeIfTheTemplateIsMissing) {
    IUIViewBehaviour& missing = Panels::Find(Missing::Info());
    const auto fail = [] { callLog += "no "; };
    missing.Open([] { callLog += "opened "; }, fail);
    Frames(6);
    EXPECT_EQ(TakeCallLog(), "Missing.failed no ");
    missing.Close();
    TakeCallLog();
    missing.Open([] { callLog += "opened "; }, fail);
    // This time the call fails at once, without any frames, and Internal_InitializeFailed does not
    // run again. The caller's own callback still does.
    EXPECT_EQ(TakeCallLog(), "no ");
    EXPECT_EQ(missing.State(), UIState::Failed);
    EXPECT_EQ(loggedProblems.back(), "UI: Error: 界面加载异常!!");
}

TEST_F(UIMgrTest, CloseAllDestroysAllViewsAndShowsTheBackground) {
    // Hidden first, so that the check below proves that CloseAll shows it.
    UIMgr::SetBackground(false);
    a.Open();
    b.Open();
    Frames(6);
    UIMgr::CloseAll();
    Frames(1);
    EXPECT_TRUE(UIMgr::Opens().empty());
    EXPECT_FALSE(UIMgr::IsLoaded(1));
    EXPECT_TRUE(UIMgr::Instance()->m_imgBg->ActiveSelf());
    TakeCallLog();
    PanelA::Open();  // has to load its view again
    Frames(6);
    EXPECT_EQ(TakeCallLog(), "PanelA.init PanelA.focus change:a(Clone) ");
}

// Uses the template of PanelA under a uid of its own. The constructor of its behaviour counts the
// instances, which reveals whether a call creates the panel again.
struct Counted : Panel<Counted, 6, "a"> {};
struct CountedPanel : UIViewBehaviour<Counted> {
    CountedPanel() { ++made; }
    static inline int made = 0;
};
PANEL(CountedPanel);

struct Fragile : Panel<Fragile, 5, "b"> {};
// Throws when it is initialised and when it loses the focus. Its Dispose closes another panel, so
// one panel is closed in the middle of removing another.
class FragilePanel : public UIViewBehaviour<Fragile> {
    void Internal_Initialize() override { throw std::runtime_error("no data"); }
    void OnDeFocus() override { throw std::runtime_error("no server"); }
    void Dispose() override {
        Counted::Close();
        UIViewBehaviour::Dispose();
    }
};
PANEL(FragilePanel);

TEST_F(UIMgrTest, AnExceptionInOnePanelDoesNotAffectOthers) {
    Counted::Open();
    Fragile::Open([] { callLog += "callback "; });
    Frames(6);
    // The initialisation of Fragile throws, yet its callback and its change event still follow.
    // The exception appears as one logged problem.
    EXPECT_EQ(TakeCallLog(), "change:a(Clone) callback change:b(Clone) ");
    EXPECT_EQ(loggedProblems.size(), 1u);
    UIMgr::CloseAll();
    EXPECT_TRUE(UIMgr::Opens().empty());
    // FragilePanel closes this panel a second time. That must not create it again.
    EXPECT_EQ(CountedPanel::made, 1);
}

TEST_F(UIMgrTest, ReportsTheDependenciesOfAPanelOnce) {
    UIFeatureRegistry::Regist(nullptr, nullptr, [](const std::string& deps) { callLog += deps; });
    // Find runs twice with a Dispose in between, and the hook still receives the name just once.
    // The name ends with the panel's template, b.
    Panels::Find(Fragile::Info()).Dispose();
    Panels::Find(Fragile::Info());
    EXPECT_EQ(TakeCallLog(), "deps/deps_b");
}

TEST_F(UIMgrTest, PreloadCallsBackEvenIfThePanelIsMissing) {
    // The three panels stand for a view that loads, a template that is missing and a panel without
    // a behaviour. A caller that waits for the callback must not be left waiting in any of these
    // cases.
    for (const auto preload : {PanelA::Preload, Missing::Preload, Planned::Preload})
        preload([] { callLog += "go "; });
    Frames(6);
    EXPECT_EQ(TakeCallLog(), "go go go ");
}

TEST_F(UIMgrTest, APanelCanDisposeOfItselfInAClickHandler) {
    a.Open();
    Frames(6);
    auto& close = *a.View()->Object().Find("btnClose")->Get<engine::Button>();
    // The button already has the handler from Bind, which closes the panel. This one destroys the
    // view to which the button belongs while the click is still being handled.
    close.onClick.Add({}, [this] { a.Dispose(); });
    close.Click();
    Frames(1);
    EXPECT_FALSE(UIMgr::IsLoaded(1));
}

TEST_F(UIMgrTest, FindsNodesByTheirFieldNames) {
    a.Open();
    Frames(6);
    // Asks for the base type, so the lookup by name has to work without knowing
    // LoggingPanelProperties. An unknown name gives a null pointer.
    auto& properties = *a.View()->Object().Get<UIViewProperties>();
    EXPECT_EQ(properties.GetExportGameObject("btnClose"), a.View()->Object().Find("btnClose"));
    EXPECT_EQ(properties.GetExportGameObject("btnOpen"), nullptr);
}

TEST_F(UIMgrTest, CallsPanelsThroughTheirDeclaration) {
    // The panel is not open. Add uses no nodes, so unlike Button it works without a view.
    EXPECT_EQ(PanelA::Add(2, 3), 5);
    EXPECT_EQ(PanelA::Add(2), 2);  // the missing second argument is 0
    EXPECT_EQ(TakeCallLog(), "PanelA.add PanelA.add ");

    engine::Subscription calls;
    calls = Panels::Called().Add([](const std::string& call) { callLog += call + " "; });
    EXPECT_EQ(Planned::Add(2, 3), 0);
    Planned::Open({}, [] { callLog += "no "; });
    EXPECT_EQ(TakeCallLog(), "Planned::Add no ");
    // One problem comes from the call of Add and one from Open, since neither finds a behaviour.
    EXPECT_EQ(loggedProblems.size(), 2u);
    // The product 6 cannot be confused with the sum 5 that LoggingPanel would return.
    Planned::Add.Use([](int a, int b) { return a * b; });
    EXPECT_EQ(Planned::Add(2, 3), 6);
}

TEST_F(UIMgrTest, ReceivesEventsOnlyWhileOpenAndBindsTheButtonsOfANewView) {
    EventDispatcher& events = Events();
    a.Open();
    Frames(6);
    // The second opening initialises the panel again, so it listens a second time. The event below
    // must still be logged once.
    a.Open();
    TakeCallLog();
    events.Dispatch(EventsDef::ON_STORY_UI_OPEN);
    EXPECT_EQ(TakeCallLog(), "PanelA.story ");
    a.Destroy();
    Frames(1);
    TakeCallLog();
    events.Dispatch(EventsDef::ON_STORY_UI_OPEN);
    EXPECT_EQ(TakeCallLog(), "");
    a.Open();
    Frames(6);
    // This is the button of a newly loaded view. Without a new binding the click would do nothing
    // and the panel would stay open.
    a.View()->Object().Find("btnClose")->Get<engine::Button>()->Click();
    EXPECT_EQ(a.State(), UIState::Close);
}

TEST(UIViewSorter, ShowsOnlyTheFrontViewOfAGroup) {
    engine::Engine engine;
    std::vector<UIView*> views;
    for (auto [order, group] : {std::pair{10, 0}, {16, 2}, {20, 2}, {30, 0}}) {
        SceneObject& object = SceneObject::Create("view");
        auto& view = object.AddComponent<UIView>();
        view.m_Order = order;
        view.m_Group = group;
        view.m_Canvas = {&object.AddComponent<Canvas>()};
        views.push_back(&view);
    }
    // The second view shares group 2 with the third, which has the higher order, so the second is
    // hidden. It uses up no step: the visible views get 44.95, 44.85 and 44.75. Views of group 0
    // do not hide one another.
    UIViewSorterDefault().Sort(views);
    // The 0 belongs to the hidden view and is not compared.
    const float distances[] = {44.95f, 0, 44.85f, 44.75f};
    for (int i : {0, 2, 3}) EXPECT_FLOAT_EQ(views[i]->m_Canvas[0]->planeDistance, distances[i]);
    EXPECT_FALSE(views[1]->Object().ActiveSelf());
    EXPECT_EQ(views[3]->m_Canvas[0]->sortingOrder, 7);
}

TEST(FixStackTest, DropsTheOldestItemWhenFull) {
    FixStack<int> stack(32);
    // 40 items do not fit into 32 places, so 1 to 8 are dropped and 9 becomes the oldest.
    for (int i = 1; i <= 40; ++i) stack.Push(i);
    EXPECT_EQ(stack.Length(), 32);
    EXPECT_EQ(stack.Peek(0), 40);
    EXPECT_EQ(stack.Peek(31), 9);
    // An index past the end gives the oldest item instead of failing.
    EXPECT_EQ(stack.Peek(32), 9);
    EXPECT_EQ(stack.Pop(), 40);
}

}  // namespace
