/*
 * Checks which nodes lie under a point and how touches turn into clicks, drags and other pointer
 * events. The hit tests query the event system directly and compare the names of the nodes from
 * front to back. The other tests feed input through taps or single touch steps, run frames, and
 * compare click counters or strings that listeners and a recording component append to. Several
 * tests also throw, destroy nodes or start another search inside a callback, which must leave the
 * rest of the UI working.
 */
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/mask.h"
#include "engine/ui/ui_fixture.h"

namespace engine {
namespace {

class HitTest : public UiTest {
  protected:
    // Joins the names in the order of the hits, so "cba" means that c is in front.
    std::string Names(Vector2 position) {
        std::string names;
        for (const Hit& hit : EventSystem::HitsAt(position)) names += hit.object->Name();
        return names;
    }

    // The order of these fields matters, because b is created as a child of a. It also sets the
    // drawing order a, b, c. b is wider than its parent, so at x = 150 a point hits b alone.
    Image& a = Add<Image>(canvas, {0, 0, 100, 100}, "a");
    Image& b = Add<Image>(a.Object(), {0, 0, 200, 50}, "b");
    Image& c = Add<Image>(canvas, {0, 0, 100, 100}, "c");
};

TEST_F(HitTest, FindsAllNodesFrontToBack) {
    EXPECT_EQ(Names({10, 10}), "cba");
    EXPECT_EQ(Names({150, 10}), "b");
    EXPECT_EQ(Names({300, 10}), "");
    c.Object().SetAsFirstSibling();
    // c is now drawn first and therefore lies behind a and its child b.
    EXPECT_EQ(Names({10, 10}), "bac");
    a.Object().SetActive(false);
    // b disappears together with its inactive parent.
    EXPECT_EQ(Names({10, 10}), "c");
}

TEST_F(HitTest, SkipsNodesThatBlockNoInput) {
    c.raycastTarget = false;
    EXPECT_EQ(Names({10, 10}), "ba");
    a.Object().AddComponent<CanvasGroup>().blocksInput = false;
    Frame();
    // The group on a also covers its child b, and c is already excluded.
    EXPECT_EQ(Names({10, 10}), "");
}

TEST_F(HitTest, SkipsPartsOutsideMasks) {
    a.Object().AddComponent<Mask>();
    // The mask on a cuts off its child b at x = 100, so the part of b at 150 takes no hits.
    EXPECT_EQ(Names({150, 10}), "");
    EXPECT_EQ(Names({50, 10}), "cba");
}

TEST_F(HitTest, SortsHitsByCanvas) {
    SceneObject& other = SceneObject::Create("Other");
    Canvas& above = other.AddComponent<Canvas>();
    Add<Image>(other, {0, 0, 100, 100}, "d");
    // The new canvas was created later and lies in front until its sorting order changes.
    EXPECT_EQ(Names({10, 10}), "dcba");
    above.sortingOrder = -1;
    Frame();
    EXPECT_EQ(Names({10, 10}), "cbad");
    above.sortingOrder = 0;
    above.renderMode = RenderMode::Camera;
    Frame();
    // Although the order is 0 again, the canvas that is rendered by a camera stays behind the
    // other one.
    EXPECT_EQ(Names({10, 10}), "cbad");

    // A node with its own canvas can be in front of nodes that are drawn after it.
    Canvas& lifted = b.Object().AddComponent<Canvas>();
    lifted.overrideSorting = true;
    lifted.sortingOrder = 5;
    Frame();
    // b leaves the order of its parent's canvas and comes first, while c and a keep their order.
    EXPECT_EQ(Names({10, 10}), "bcad");
}

// Lets points through in its left part: at x = 50 or less, the hit goes to the nodes behind it.
class Hole : public Component, public HitFilter {
  public:
    bool TakesHit(Vector2 screen) override {
        // Searches inside a search, after a new canvas has appeared.
        SceneObject::Create("New").AddComponent<Canvas>();
        // This point lies outside the node with the filter, so the inner search does not call the
        // filter again without end. The outer search must still return its own hits afterwards.
        EventSystem::HitsAt({700, 700});
        return screen.x > 50;
    }
};

TEST_F(HitTest, AppliesHitFilters) {
    c.Object().AddComponent<Hole>();
    EXPECT_EQ(Names({10, 10}), "ba");
    EXPECT_EQ(Names({60, 10}), "cba");
}

// A component that throws an exception in one of its methods.
class Broken : public Graphic, public HitFilter {
  public:
    // The number of the method that throws, from 1 to 4. With 0, none of them does.
    int fails = 0;

    // This is const because Hash(), which is const, calls it too.
    void Try(int method) const {
        if (method == fails) throw std::runtime_error("broken");
    }
    float PreferredWidth() override {
        Try(1);
        return 5.0f;
    }
    std::uint64_t Hash() const override {
        Try(2);
        return 1;
    }
    void Draw(Batch&) override { Try(3); }
    bool TakesHit(Vector2) override {
        Try(4);
        return true;
    }
};

// Lets one method after another fail while a layout, a tap and a drawing pass use the component.
// The button next to it must still receive its click in each round.
TEST_F(UiTest, ThrowingGraphicDoesNotAffectOthers) {
    Log::SetTerminalLevel(LogLevel::Error);
    for (int method = 1; method <= 4; ++method) {
        HorizontalLayout& row = Add<HorizontalLayout>(canvas, {0, 0, 100, 100});
        // The row has to ask for the preferred width of its child to control it, which reaches the
        // first failing method.
        row.controlWidth = true;
        Broken& broken = SceneObject::Create("Broken", &row.Object()).AddComponent<Broken>();
        broken.fails = method;
        Button& button = Add<Button>(canvas, {200, 0, 100, 100});
        button.Object().AddComponent<Image>();
        int clicks = 0;
        button.onClick.Add(button.GetLife(), [&] { ++clicks; });
        // The tap on the broken node leads to its hit filter, and drawing the screen leads to its
        // drawing methods.
        Tap(broken.Rectangle().ScreenRect().Center());
        Screen::Draw();
        Tap({250, 50});
        EXPECT_EQ(clicks, 1) << method;
        // The listener refers to a counter that lives for one round, so the button has to be
        // destroyed before the round ends.
        row.Object().Destroy();
        button.Object().Destroy();
        Frame();
    }
}

TEST_F(UiTest, ButtonIsClickedOnlyIfReleasedOnItWhileInteractable) {
    Button& button = Add<Button>(canvas, {0, 0, 100, 100});
    button.Object().AddComponent<Image>();
    int clicks = 0;
    button.onClick.Add(button.GetLife(), [&] { ++clicks; });
    Tap({50, 50});
    EXPECT_EQ(clicks, 1);
    Tap({150, 50});
    EXPECT_EQ(clicks, 1);

    // The press starts on the button, but the release at x = 150 is outside it, so this is no
    // click.
    Input::Down({50, 50});
    Frame();
    Input::Up({150, 50});
    Frame();
    EXPECT_EQ(clicks, 1);

    button.interactable = false;
    Tap({50, 50});
    EXPECT_EQ(clicks, 1);
    button.interactable = true;
    // A group on the canvas also disables the buttons below it, although the button's own flag is
    // true.
    canvas.AddComponent<CanvasGroup>().interactable = false;
    Tap({50, 50});
    EXPECT_EQ(clicks, 1);
    canvas.Get<CanvasGroup>()->interactable = true;

    events.Get<EventSystem>()->SetEnabled(false);
    Tap({50, 50});
    EXPECT_EQ(clicks, 1);
    events.Get<EventSystem>()->SetEnabled(true);
    Tap({50, 50});
    // The count rises by one only, so the tap made while the event system was disabled is not
    // delivered later.
    EXPECT_EQ(clicks, 2);
}

// A button opens a page in front of itself. If the player taps the button several times, the later
// taps must not press the page's button, which closes the page.
TEST_F(UiTest, IgnoresATapOnAPageThatHasJustAppeared) {
    Button& opens = Add<Button>(canvas, {0, 0, 300, 300});
    opens.Object().AddComponent<HitTarget>();
    SceneObject& window = SceneObject::Create("Window");
    // The page has a higher order, so its button covers the first one completely while the page is
    // active.
    window.AddComponent<Canvas>().sortingOrder = 1;
    Button& closes = Add<Button>(window, {0, 0, 750, 300});
    closes.Object().AddComponent<HitTarget>();
    window.SetActive(false);
    std::string calls;
    opens.onClick.Add(opens.GetLife(), [&] {
        calls += "open ";
        window.SetActive(true);
    });
    closes.onClick.Add(closes.GetLife(), [&] {
        calls += "close ";
        window.SetActive(false);
    });

    // The taps move by one pixel each, so they do not hit exactly the same point but still count
    // as repeated taps.
    for (int i = 0; i < 5; ++i) Tap({50.0f + i, 50});
    EXPECT_EQ(calls, "open ");
    Tap({600, 50});  // far from the previous taps, so the page's button reacts
    EXPECT_EQ(calls, "open close ");
    Tap({50, 50});
    Step(0.5);
    Tap({50, 50});
    // The tap before this one has closed the page and uncovered the first button. This tap follows
    // at once at the same place, so it does not open the page again.
    Tap({50, 50});
    EXPECT_EQ(calls, "open close open close ");

    // A tap right after the page has appeared is also ignored if the previous tap was long ago.
    Step(0.5);
    // Without listeners, the next tap leaves no trace in the string. It only serves as the
    // previous tap, one second before the page appears.
    opens.onClick.RemoveAll();
    Tap({50, 50});
    Step(1);
    window.SetActive(true);
    Tap({50, 50});
    EXPECT_EQ(calls, "open close open close ");
    // After the page has closed, the button behind it reacts at once.
    window.SetActive(false);
    opens.onClick.Add(opens.GetLife(), [&] { calls += "again "; });
    Tap({50, 50});
    Tap({50, 50});
    EXPECT_EQ(calls, "open close open close again again ");

    // The page opens while input is disabled. When input is enabled again, the player has seen the
    // page for half a second, so the next tap is not ignored.
    events.Get<EventSystem>()->SetEnabled(false);
    window.SetActive(true);
    Frame();
    Frame();
    Step(0.5);
    events.Get<EventSystem>()->SetEnabled(true);
    Tap({50, 50});
    EXPECT_EQ(calls, "open close open close again again close ");
}

// Otherwise, a double tap on a button that adds something would also press the button that removes
// it again.
TEST_F(UiTest, IgnoresATapOnAButtonThatHasJustReplacedThePressedOne) {
    Button& adds = Add<Button>(canvas, {0, 0, 300, 300});
    Button& clears = Add<Button>(canvas, {0, 0, 300, 300});
    std::string calls;
    // Connects two buttons that take each other's place: a click hides the pressed one and shows
    // the next.
    const auto bind = [&](Button& button, Button& next, const char* call) {
        button.Object().AddComponent<HitTarget>();
        // The text pointer is a parameter of the outer lambda and is gone when the click happens,
        // so it is copied. The buttons outlive the call and can be captured by reference.
        button.onClick.Add(button.GetLife(), [&, call] {
            calls += call;
            button.Object().SetActive(false);
            next.Object().SetActive(true);
        });
    };
    bind(adds, clears, "add ");
    bind(clears, adds, "clear ");
    // Both buttons cover the same area and this one is in front, so it has to be hidden before the
    // first tap.
    clears.Object().SetActive(false);
    for (int i = 0; i < 3; ++i) Tap({50, 50});
    // The second and third tap fall on the button that has just appeared, and are ignored.
    EXPECT_EQ(calls, "add ");
    Step(0.5);
    Tap({50, 50});
    EXPECT_EQ(calls, "add clear ");
}

TEST_F(UiTest, ClickListenersCanThrowAndDestroyTheButton) {
    Button& button = Add<Button>(canvas, {0, 0, 100, 100});
    button.Object().AddComponent<HitTarget>();
    std::string calls;
    button.onClick.Add(button.GetLife(), [&] { calls += "a"; });
    // Adds a listener during the call and then fails. The new listener must not run in the same
    // click, and the failure must not stop the next listener.
    button.onClick.Add(button.GetLife(), [&] {
        button.onClick.Add(button.GetLife(), [&] { calls += "new"; });
        throw std::runtime_error("a listener that fails");
    });
    button.onClick.Add(button.GetLife(), [&] {
        calls += "b";
        button.Object().Destroy();
    });
    Tap({50, 50});
    // The first and the third listener ran, the added one did not.
    EXPECT_EQ(calls, "ab");
    EXPECT_EQ(loggedProblems, std::vector<std::string>{"UI: Node: a listener that fails"});
    Tap({50, 50});
    // The button is destroyed, so the second tap reaches none of its listeners.
    EXPECT_EQ(calls, "ab");
}

// Records the events that it receives.
class Recorder : public Component,
                 public PointerDownHandler,
                 public PointerUpHandler,
                 public PointerEnterHandler,
                 public PointerExitHandler,
                 public DragHandler {
  public:
    std::string calls;

    // Appends the event and the touch it belongs to, for example "down0 ", so that one string
    // shows the order of the calls.
    void Note(std::string_view what, const PointerEvent& event) {
        calls += fmt::format("{}{} ", what, event.pointerId);
    }
    void OnPointerDown(const PointerEvent& event) override { Note("down", event); }
    void OnPointerUp(const PointerEvent& event) override { Note("up", event); }
    void OnPointerEnter(const PointerEvent& event) override { Note("enter", event); }
    void OnPointerExit(const PointerEvent& event) override { Note("exit", event); }
    void OnBeginDrag(const PointerEvent& event) override { Note("begin", event); }
    void OnDrag(const PointerEvent& event) override { Note("drag", event); }
    void OnEndDrag(const PointerEvent& event) override { Note("end", event); }
};

TEST_F(UiTest, EachTouchHasItsOwnEvents) {
    Recorder& left = Add<Image>(canvas, {0, 0, 100, 100}).Object().AddComponent<Recorder>();
    Recorder& right = Add<Image>(canvas, {200, 0, 100, 100}).Object().AddComponent<Recorder>();
    Input::Down({50, 50}, 0);
    Input::Down({250, 50}, 1);
    Frame();
    Input::Move({55, 50}, 0);  // this movement is too short to start a drag
    // A movement of 40 starts a drag and also reports its first step in the same frame.
    Input::Move({290, 50}, 1);
    Frame();
    Input::Up({55, 50}, 0);
    Input::Up({350, 50}, 1);
    Frame();
    EXPECT_EQ(left.calls, "enter0 down0 up0 exit0 ");
    // The touch ends at x = 350, outside the image, so the exit comes before the release. The drag
    // ends last. On the left, the touch is lifted inside, and the exit follows the release.
    EXPECT_EQ(right.calls, "enter1 down1 begin1 drag1 exit1 up1 end1 ");
}

TEST_F(UiTest, ClicksOnlyOneOfTwoButtonsPressedAtOnce) {
    std::string clicks;
    for (const float left : {0.0f, 200.0f}) {
        Button& button = Add<Button>(canvas, {left, 0, 100, 100});
        button.Object().AddComponent<HitTarget>();
        // The loop variable is copied, because it no longer exists when the button is clicked.
        button.onClick.Add(button.GetLife(),
                           [&, left] { clicks += left > 0 ? "right " : "left "; });
    }
    Input::Down({50, 50}, 0);
    Input::Down({250, 50}, 1);
    Frame();
    Input::Up({250, 50}, 1);
    Input::Up({50, 50}, 0);
    Frame();
    // Both touches end in the same frame. The one lifted first gets the click, although the other
    // was pressed first.
    EXPECT_EQ(clicks, "right ");
    Tap({50, 50});
    // The button that lost its click works normally on the next tap.
    EXPECT_EQ(clicks, "right left ");
}

TEST_F(UiTest, DragFromAButtonIsNoClick) {
    // The button is a child of the list and handles the press itself, but it handles no drags, so
    // those go to the list.
    Recorder& list = Add<Image>(canvas, {0, 0, 300, 300}).Object().AddComponent<Recorder>();
    Button& button = Add<Button>(list.Object(), {0, 0, 100, 100});
    button.Object().AddComponent<Image>();
    int clicks = 0;
    button.onClick.Add(button.GetLife(), [&] { ++clicks; });
    Input::Down({50, 50});
    Input::Move({50, 80});
    // Returning to the start does not undo the drag: the release on the button is still no click.
    Input::Move({50, 50});
    Input::Up({50, 50});
    Frame();
    EXPECT_EQ(clicks, 0);
    // Both movements are reported separately although they happen in one frame. The press and
    // release are missing because the button took them.
    EXPECT_EQ(list.calls, "enter0 begin0 drag0 drag0 end0 exit0 ");
    const Texture& frame = Screen::Draw();
    // The index is the first pixel of the last row, which lies on the button at the lower left.
    // For 750 x 1334 it is 1333 * 750 = 999750.
    EXPECT_EQ(frame.pixels[frame.pixels.size() - frame.width], 0xFFFFFFFF) << "still looks pressed";
    Tap({50, 50});
    EXPECT_EQ(clicks, 1);

    Screen::SetSize(1500, 2668);
    Frame();
    Input::Down({50, 50});
    Input::Move({50, 75});
    Input::Up({50, 75});
    Frame();
    EXPECT_EQ(clicks, 2) << "a click may drift farther on a larger screen";
}

TEST_F(UiTest, InputReportsTheStateOfTheFrame) {
    Input::Down({10, 20}, 0);
    Input::Down({30, 40}, 1);
    Input::Press("1");
    Frame();
    EXPECT_TRUE(Input::MouseWentDown());
    // The mouse follows the first touch, not the second one.
    EXPECT_EQ(Input::MousePosition(), Vector2(10, 20));
    ASSERT_EQ(Input::Touches().size(), 2u);
    EXPECT_EQ(Input::Touches()[1].phase, TouchPhase::Began);
    EXPECT_TRUE(Input::KeyWentDown("1"));
    // The key was pressed and released in one step, so it went down in this frame but is not held.
    EXPECT_FALSE(Input::KeyIsDown("1"));

    Input::Move({35, 40}, 1);
    Input::Up({10, 20}, 0);
    Frame();
    EXPECT_FALSE(Input::MouseWentDown());
    EXPECT_FALSE(Input::MouseIsDown());
    // An ended touch stays in the list for one frame, so that its end can be seen. In the frame
    // after that it is gone, and the other touch moves to index 0.
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Ended);
    EXPECT_EQ(Input::Touches()[1].phase, TouchPhase::Moved);
    Frame();
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].pointerId, 1);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Stationary);

    Input::Down({10, 20}, 0);
    Frame();
    EXPECT_TRUE(Input::MouseIsDown());
    // Losing the focus ends the touches without a release from the player. They are reported as
    // ended for one frame and then removed.
    WindowEvents().Call({.kind = WindowEvent::Kind::FocusLost});
    Frame();
    EXPECT_FALSE(Input::MouseIsDown());
    for (const Touch& touch : Input::Touches()) EXPECT_EQ(touch.phase, TouchPhase::Ended);
    Frame();
    EXPECT_TRUE(Input::Touches().empty());
}

}  // namespace
}  // namespace engine
