/*
 * Tests the life of scene objects and their components: when hooks run, what happens on
 * destruction, how objects are found and how transforms behave under a new parent. Small
 * components write entries such as "a.enabled " into one global string, and some of them change
 * the scene from inside a hook. A test acts, calls Step to run a frame and compares the string
 * that TakeCalls returns. Destruction happens at the end of a frame, so its hooks appear only
 * after a Step.
 */
#include "engine/scene/scene.h"

#include "support/engine_test.h"

using namespace engine;

namespace {

std::string calls;

void Record(const Component& component, const char* hook) {
    calls += component.Object().Name() + "." + hook + " ";
}
// Returns the entries and empties the string, so the next check sees only newer ones. Tests also
// call it without using the result, to drop the entries of their setup.
std::string TakeCalls() {
    return std::exchange(calls, {});
}

class HookRecorder : public Component {
  public:
    void OnCreated() override { Record(*this, "created"); }
    void OnEnabled() override { Record(*this, "enabled"); }
    void OnFirstFrame() override { Record(*this, "first"); }
    void OnFrame() override { Record(*this, "frame"); }
    void OnDisabled() override { Record(*this, "disabled"); }
    void OnDestroyed() override { Record(*this, "destroyed"); }
};

// The negative order puts this hook before the OnFrame of components with the default order, even
// those on other objects.
class EarlyFrame : public Component {
  public:
    static constexpr int FrameOrder = -1;
    void OnFrame() override { Record(*this, "early"); }
};

class ParentRecorder : public Component {
  public:
    void OnParentChanged() override { Record(*this, "moved"); }
};

class Thrower : public Component {
  public:
    void OnFrame() override { throw std::runtime_error("broken"); }
};

// Resists its end: it enables itself and its object again when disabled, and adds new components
// and a child while it is being destroyed.
class SelfReactivating : public Component {
  public:
    void OnFrame() override {}
    void OnDisabled() override {
        SetEnabled(true);
        Object().SetActive(true);
    }
    void OnDestroyed() override {
        Object().AddComponent<HookRecorder>();
        SceneObject::Create("late", &Object()).AddComponent<HookRecorder>();
    }
};

// Moves a node to another parent when this component is disabled.
class Rescuer : public Component {
  public:
    void OnDisabled() override { saved->SetParent(shelter.Get()); }
    Ref<SceneObject> saved, shelter;
};

// Moves its own object to another parent when it is disabled.
class Escaper : public HookRecorder {
  public:
    // Writes "disabled" before the move, so that entries caused by the move come after it.
    void OnDisabled() override {
        HookRecorder::OnDisabled();
        Object().SetParent(shelter.Get());
    }
    Ref<SceneObject> shelter;
};

struct SceneTest : EngineTest {
    SceneTest() { calls.clear(); }  // the end of the previous test has called hooks, too
};

TEST_F(SceneTest, CallsHooksInOrderAndOnlyOnActiveObjects) {
    Building building("a");
    building.Root().AddComponent<HookRecorder>();
    SceneObject& b = SceneObject::Create("b", &building.Root());
    b.AddComponent<HookRecorder>();
    SceneObject& hidden = SceneObject::Create("c", &building.Root());
    hidden.AddComponent<HookRecorder>();
    hidden.SetActive(false);
    // No hook runs before Finish, so a half-built tree is never visible to its components.
    EXPECT_EQ(TakeCalls(), "");
    SceneObject& a = building.Finish(nullptr);
    // Both components are created before the first one is enabled. The inactive object c gets
    // neither call.
    EXPECT_EQ(TakeCalls(), "a.created b.created a.enabled b.enabled ");
    b.AddComponent<EarlyFrame>();
    Step(0);
    // OnFirstFrame runs for both objects before the first OnFrame. Then the order of -1 puts
    // b.early before a.frame.
    EXPECT_EQ(TakeCalls(), "a.first b.first b.early a.frame b.frame ");
    hidden.SetActive(true);
    a.Get<HookRecorder>()->SetEnabled(false);
    // c gets its delayed OnCreated at its first activation. Disabling the component on a leaves
    // the object and its children active.
    EXPECT_EQ(TakeCalls(), "c.created c.enabled a.disabled ");
    a.SetActive(false);
    // a is missing because its component was disabled already. On the way back it stays disabled,
    // and b and c are not created a second time.
    EXPECT_EQ(TakeCalls(), "b.disabled c.disabled ");
    a.SetActive(true);
    EXPECT_EQ(TakeCalls(), "b.enabled c.enabled ");
    Step(0);
    EXPECT_EQ(TakeCalls(), "c.first b.early b.frame c.frame ");
}

TEST_F(SceneTest, CallsOnParentChangedOnlyAfterOnCreated) {
    SceneObject& object = SceneObject::Create("object");
    // Must come before AddComponent. On an active object OnCreated would run at once, and the
    // first move would be reported.
    object.SetActive(false);
    object.AddComponent<ParentRecorder>();
    TakeCalls();
    object.SetAsLastSibling();
    EXPECT_EQ(TakeCalls(), "");
    object.SetActive(true);
    object.SetAsLastSibling();
    EXPECT_EQ(TakeCalls(), "object.moved ");
}

TEST_F(SceneTest, DestroyedObjectsExistUntilTheEndOfTheFrame) {
    SceneObject& parent = SceneObject::Create("parent");
    SceneObject& child = SceneObject::Create("child", &parent);
    child.AddComponent<HookRecorder>();
    const Ref<SceneObject> ref = &child;
    const Ref<HookRecorder> talker = child.Get<HookRecorder>();
    parent.Destroy();
    // The second call must have no effect: the hooks below appear only once.
    parent.Destroy();
    EXPECT_TRUE(ref && talker && child.IsDestroyed());
    TakeCalls();
    Step(0);
    // A destroyed object still takes part in the current frame. Its component even gets
    // OnFirstFrame before it ends.
    EXPECT_EQ(TakeCalls(), "child.first child.frame child.disabled child.destroyed ");
    EXPECT_FALSE(ref || talker);
}

TEST_F(SceneTest, DestroyedObjectsCannotBeReactivated) {
    SceneObject& object = SceneObject::Create("object");
    object.AddComponent<SelfReactivating>();
    object.Destroy();
    Step(0);
    Step(0);
    // The whole object is ending here, so the recorders added in OnDestroyed get no hooks. The
    // second Step shows that nothing was left behind.
    EXPECT_EQ(TakeCalls(), "");
    // Destroys only the component. Its object stays.
    SceneObject::Create("other").AddComponent<SelfReactivating>().Destroy();
    Step(0);
    // Here the object survives its component, so the new recorder and the new child are ordinary
    // parts of the scene.
    EXPECT_EQ(TakeCalls(), "other.created other.enabled late.created late.enabled ");
    Step(0);
    EXPECT_EQ(TakeCalls(), "other.first late.first other.frame late.frame ");
}

TEST_F(SceneTest, HooksCanMoveObjectsOutOfADestroyedOne) {
    SceneObject& shelter = SceneObject::Create("shelter");
    struct {
        bool isShelterActive, movesItself;
        std::string calls;
    } cases[] = {
        {true, false, "icon.frame "},
        {false, false, "icon.frame icon.disabled "},
        // The first component was already destroyed when the second one moves the icon.
        {true, true, "icon.frame icon.disabled icon.destroyed icon.created icon.enabled "},
    };
    // The icon sits below the page that is destroyed. A Rescuer on the page moves the icon before
    // its turn comes, so its recorder is at most disabled by an inactive shelter. In the last case
    // the Rescuer is on the icon itself, behind the recorder, which has already ended and has to
    // be created again.
    for (const auto& [isShelterActive, movesItself, expected] : cases) {
        shelter.SetActive(isShelterActive);
        SceneObject& page = SceneObject::Create("page");
        SceneObject& icon = SceneObject::Create("icon", &page);
        icon.AddComponent<HookRecorder>();
        Rescuer& rescuer = (movesItself ? icon : page).AddComponent<Rescuer>();
        rescuer.saved = &icon;
        rescuer.shelter = &shelter;
        // Takes "icon.first" out of the way, so that the expected texts start with the frame in
        // which the page ends.
        Step(0);
        TakeCalls();
        page.Destroy();
        Step(0);
        EXPECT_EQ(TakeCalls(), expected);
        // Stops the test if the icon was not saved, because the lines below use it. The count is 1
        // in each round since the icon is destroyed at the end.
        ASSERT_EQ(shelter.ChildCount(), 1);
        EXPECT_EQ(icon.Get<HookRecorder>()->IsLive(), isShelterActive);
        icon.Destroy();
        Step(0);
        // Only the end is compared, because the entries before it depend on whether the shelter is
        // active.
        EXPECT_TRUE(TakeCalls().ends_with("icon.destroyed "));
    }
}

TEST_F(SceneTest, ComponentThatLeavesADestroyedObjectIsNotCreatedAgain) {
    for (const bool isShelterActive : {true, false}) {
        SceneObject& shelter = SceneObject::Create("shelter");
        shelter.SetActive(isShelterActive);
        SceneObject& page = SceneObject::Create("page");
        SceneObject& icon = SceneObject::Create("icon", &page);
        icon.AddComponent<Escaper>().shelter = &shelter;
        Step(0);
        TakeCalls();
        page.Destroy();
        Step(0);
        // The component leaves during its own OnDisabled, before OnDestroyed. It therefore lives
        // on as the same component, and an active shelter only enables it again.
        EXPECT_EQ(TakeCalls(), isShelterActive ? "icon.frame icon.disabled icon.enabled "
                                               : "icon.frame icon.disabled ");
        ASSERT_EQ(icon.Parent(), &shelter);
        shelter.Destroy();
        Step(0);
        EXPECT_TRUE(TakeCalls().ends_with("icon.destroyed "));
    }
}

TEST(EngineEndTest, DestroysObjectsThatAHookMovesOutOfADestroyedOne) {
    {
        const Engine engine;
        SceneObject& page = SceneObject::Create("page");
        // The shelter stays unset, so the icon moves out of the page without getting a new parent.
        // The engine still has to find and end it.
        Rescuer& rescuer = page.AddComponent<Rescuer>();
        rescuer.saved = &SceneObject::Create("icon", &page);
        rescuer.saved->AddComponent<HookRecorder>();
        // Also drops what earlier tests have left, as this test doesn't use the fixture that
        // clears the string.
        TakeCalls();
    }
    EXPECT_EQ(TakeCalls(), "icon.disabled icon.destroyed ");
}

// Uses other objects in its destructor, as a member does that sends an event when it is destroyed.
struct LastWords : Component {
    ~LastWords() override {
        // The reference is empty once its object has ended. In that case nothing is written.
        if (!listener) return;
        std::string types;
        for (auto& component : listener->Components()) types += component->Type().name;
        calls += types;
    }
    Ref<SceneObject> listener;
};

TEST_F(SceneTest, DestructorsOfComponentsCanUseOnlyWholeObjects) {
    SceneObject& parent = SceneObject::Create("parent");
    SceneObject& child = SceneObject::Create("child", &parent);
    child.AddComponent<ParentRecorder>();
    LastWords& onParent = parent.AddComponent<LastWords>();
    parent.AddComponent<HookRecorder>();
    onParent.listener = &parent;
    TakeCalls();
    onParent.Destroy();
    Step(0);
    // The destructor lists the components of its former object and finds only HookRecorder. The
    // component must have left the list before its destructor runs.
    EXPECT_EQ(TakeCalls(), "parent.first parent.frame HookRecorder");
    parent.AddComponent<LastWords>().listener = &child;
    parent.Destroy();
    Step(0);
    // The child ends before the parent's components are destroyed, so the reference is empty and
    // "ParentRecorder" doesn't appear.
    EXPECT_EQ(TakeCalls(), "parent.frame parent.disabled parent.destroyed ")
        << "the child has ended";
}

TEST_F(SceneTest, ThrowingHookDoesNotAffectOthers) {
    SceneObject& object = SceneObject::Create("object");
    object.AddComponent<Thrower>();
    // Added after Thrower, so its OnFrame has to run although the hook before it has thrown.
    object.AddComponent<HookRecorder>();
    Step(0);
    EXPECT_EQ(loggedProblems, std::vector<std::string>{"Scene: Thrower: broken"});
    EXPECT_NE(TakeCalls().find("object.frame"), std::string::npos);
}

TEST_F(SceneTest, FindsActiveObjectsAndKeepsMarkedOnesAcrossScenes) {
    Scene& first = Scene::Create("first");
    SceneObject& canvas = SceneObject::Create("Canvas");
    SceneObject& panel = SceneObject::Create("Panel", &canvas);
    SceneObject& title = SceneObject::Create("Title", &panel);
    SceneObject& button = SceneObject::Create("Button", &panel);
    EXPECT_EQ(canvas.Find("Panel/Title"), &title);
    EXPECT_EQ(SceneObject::FindActive("Canvas/Panel"), &panel);
    // The name of a nested object is enough here. It doesn't need the path from the root.
    EXPECT_EQ(SceneObject::FindActive("Title"), &title);
    button.SetAsFirstSibling();
    EXPECT_EQ(title.SiblingIndex(), 1);
    panel.SetActive(false);
    EXPECT_EQ(SceneObject::FindActive("Title"), nullptr);
    // Unlike FindActive, a search from an object also finds inactive ones.
    EXPECT_EQ(canvas.Find("Panel/Title"), &title);

    // An object can't become the child of its own descendant.
    canvas.SetParent(&title);
    EXPECT_EQ(canvas.Parent(), nullptr);
    EXPECT_EQ(loggedProblems.size(), 1u);

    // The title is below an inactive panel of the first scene. It has to leave this parent, or it
    // would be neither active nor alive after the unload.
    title.KeepAcrossScenes();
    Scene& second = Scene::Create("second");
    first.Unload();
    // The unload is complete only after a frame.
    Step(0);
    EXPECT_EQ(&Scene::Active(), &second);
    EXPECT_EQ(Scene::Find("first"), nullptr);
    EXPECT_EQ(SceneObject::FindActive("Title"), &title);
    EXPECT_EQ(SceneObject::FindActive("Canvas"), nullptr);
}

TEST_F(SceneTest, KeepsTheWorldPositionUnderANewParent) {
    const auto near = [](Vector3 a, Vector3 b) { return Length(a - b) < 1e-3f; };
    SceneObject& parent = SceneObject::Create("parent");
    parent.Transform().SetLocalPosition({1, 2, 3});
    parent.Transform().SetLocalEuler({0, 90, 0});
    parent.Transform().SetLocalScale({2, 2, 2});
    SceneObject& child = SceneObject::Create("child", &parent);
    child.Transform().SetLocalPosition({0, 0, 1});
    // The scale turns (0, 0, 1) into (0, 0, 2), the turn by 90 degrees around y makes it (2, 0,
    // 0), and the parent's position adds up to (3, 2, 3).
    EXPECT_TRUE(near(child.Transform().Position(), {3, 2, 3}));
    // Without a parent, local and world values are the same, so the position and the parent's
    // scale of 2 now show up as local values.
    child.SetParent(nullptr);
    EXPECT_TRUE(near(child.Transform().LocalPosition(), {3, 2, 3}));
    EXPECT_TRUE(near(child.Transform().LocalScale(), {2, 2, 2}));
    child.SetParent(&parent);
    EXPECT_TRUE(near(child.Transform().LocalPosition(), {0, 0, 1}));
    EXPECT_TRUE(near(child.Transform().Euler(), {0, 90, 0}));
    parent.Transform().SetLocalPosition({});
    // The local position stays (0, 0, 1), so the child follows its parent: (3, 2, 3) minus (1, 2,
    // 3).
    EXPECT_TRUE(near(child.Transform().Position(), {2, 0, 0}));
}

TEST(MathTest, QuaternionConvertsToEulerAnglesAndBack) {
    // The angles must come back unchanged, so Euler() has to return 300 and not -60.
    for (Vector3 angles : {Vector3(10, 20, 30), Vector3(300, 100, 350), Vector3(0, 180, 0)}) {
        const Quaternion turn = Quaternion::FromEuler(angles);
        EXPECT_LT(Length(turn.Euler() - angles), 0.01f);
        const Quaternion look = Quaternion::Look(turn * Vector3(0, 0, 1), turn * Vector3(0, 1, 0));
        // Compares turned vectors instead of the quaternions, because q and -q describe the same
        // turn. Three different coordinates also reveal swapped axes.
        EXPECT_LT(Length(look * Vector3(1, 2, 3) - turn * Vector3(1, 2, 3)), 1e-3f);
    }
}

}  // namespace
