/*
 * Tests calling methods and finding fields of components by their names. Door writes its calls
 * into a string, so a test can compare which methods ran and with which values. The tests mostly
 * use FrontDoor, which has no members of its own, to show that the search includes the base class.
 */
#include "engine/scene/component_call.h"

#include "engine/scene/component_type.h"
#include "engine/scene/scene_object.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

enum class Side { Left, Right };

class Door : public Component {
  public:
    float width = 1;
    std::string calls;

    void Open() { calls += "open "; }
    void SetSpeed(float speed) { calls += fmt::format("speed={} ", speed); }
    void SetSide(Side side) { calls += side == Side::Right ? "right " : "left "; }
    void Say(const std::string& text) { calls += text + " "; }
    void Break() { throw std::runtime_error("broken"); }
    int Count() const { return 1; }

    // Names are looked up in this list, so a new method or field has to be added here before a
    // test can use it.
    BOOST_DESCRIBE_CLASS(Door, (Component),
                         (width, calls, Open, SetSpeed, SetSide, Say, Break, Count), (), ())
};
COMPONENT(Door);

class FrontDoor : public Door {
    BOOST_DESCRIBE_CLASS(FrontDoor, (Door), (), (), ())
};
COMPONENT(FrontDoor);

using ComponentCallTest = EngineTest;

TEST_F(ComponentCallTest, CallsMethodsWithSimpleArguments) {
    SceneObject& object = SceneObject::Create("house");
    Door& door = object.AddComponent<FrontDoor>();
    // The argument adapts to the method: Open ignores the 3.0, SetSpeed without an argument gets
    // 0, and 1.0 selects the enumerator with the value 1, Right. Count succeeds too, though its
    // result is dropped and it leaves no trace in the string.
    const std::pair<const char*, CallArgument> calls[] = {
        {"Open", {}},     {"Open", 3.0},    {"SetSpeed", 1.5}, {"SetSpeed", {}},
        {"SetSide", 1.0}, {"Say", "hello"}, {"Count", {}},
    };
    for (const auto& [method, argument] : calls)
        EXPECT_TRUE(CallMethod(door, method, argument)) << method;
    EXPECT_EQ(door.calls, "open open speed=1.5 speed=0 right hello ");
}

TEST_F(ComponentCallTest, FailedCallsAreLoggedAndDoNotAffectOthers) {
    SceneObject& object = SceneObject::Create("house");
    Door& first = object.AddComponent<Door>();
    SceneObject& room = SceneObject::Create("room", &object);
    Door& second = room.AddComponent<Door>();
    // An exception, an unknown name and an unsuitable argument each return false and log one
    // problem. None of them reaches the caller as an exception.
    EXPECT_FALSE(CallMethod(first, "Break"));
    EXPECT_FALSE(CallMethod(first, "Fly"));
    EXPECT_FALSE(CallMethod(first, "SetSpeed", "fast"));
    EXPECT_EQ(loggedProblems,
              (std::vector<std::string>{
                  "Scene: Door.Break: broken", "Scene: Door on house has no method Fly to call",
                  "Scene: Door.SetSpeed: expected a number, found the string fast"}));
    EXPECT_FALSE(CallMethod(object, "Fly"));
    // Calls the method on the object itself and on its child, so both doors open once.
    EXPECT_TRUE(CallMethodBelow(object, "Open"));
    EXPECT_EQ(first.calls + second.calls, "open open ");
}

TEST_F(ComponentCallTest, FindsFieldsByName) {
    Door& door = SceneObject::Create("house").AddComponent<FrontDoor>();
    ASSERT_TRUE(std::holds_alternative<float*>(FindField(door, "width")));
    *std::get<float*>(FindField(door, "width")) = 3;
    EXPECT_EQ(door.width, 3);
    // Index 0 means that no usable field was found. This covers a name that doesn't exist as well
    // as a string, although that one is described.
    EXPECT_EQ(FindField(door, "calls").index(), 0u);
    EXPECT_EQ(FindField(door, "height").index(), 0u);
}

}  // namespace
