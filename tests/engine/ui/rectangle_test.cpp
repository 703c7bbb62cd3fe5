/*
 * Checks how a rectangle's place follows from its anchors, pivot, offset and size, and how it
 * stays in step with its transform. The fixture nests an inner rectangle in an outer one on the
 * canvas, whose middle is at 375, 667 on the screen. Tests change a field, the transform or the
 * parent, and then compare the results, often without running a frame in between. The last tests
 * cover notifications of a new size, nodes that leave a destroyed parent, and the scaling of the
 * canvas.
 */
#include "engine/anim/tween_values.h"
#include "engine/ui/image.h"
#include "engine/ui/ui_fixture.h"

namespace engine {
namespace {

class RectangleTest : public UiTest {
  protected:
    // The fields depend on each other in this order: the rectangles need the parent node, and the
    // inner node is its child.
    SceneObject& parent = SceneObject::Create("Parent", &canvas);
    Rectangle& outer = parent.AddComponent<Rectangle>();
    Rectangle& inner = SceneObject::Create("Child", &parent).AddComponent<Rectangle>();
};

TEST_F(RectangleTest, ComputesThePositionFromAnchorsPivotAndSize) {
    outer.sizeDelta = {200, 100};
    // The parent is 200 x 100, so its corners are at 275, 617 and 475, 717. In the second case,
    // the pivot is 10, 5 from the lower left corner: 285, 622. In the fourth, the anchors span the
    // parent and the size is relative to it: 200 - 20 = 180 and 100 - 10 = 90.
    struct {
        Vector2 min, max, pivot, position, size;
        Rect rect;       // the area of the node, relative to its pivot
        Vector2 screen;  // the pivot's position on the screen; the parent's middle is at 375, 667
    } cases[] = {
        {{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {}, {40, 20}, {-20, -10, 40, 20}, {375, 667}},
        {{0, 0}, {0, 0}, {0, 0}, {10, 5}, {40, 20}, {0, 0, 40, 20}, {285, 622}},
        {{1, 1}, {1, 1}, {1, 1}, {-10, -5}, {40, 20}, {-40, -20, 40, 20}, {465, 712}},
        {{0, 0}, {1, 1}, {0.5f, 0.5f}, {}, {-20, -10}, {-90, -45, 180, 90}, {375, 667}},
        {{0, 0}, {1, 0}, {0, 1}, {0, 30}, {0, 30}, {0, -30, 200, 30}, {275, 647}},
    };
    for (const auto& [min, max, pivot, position, size, rect, screen] : cases) {
        inner.anchorMin = min;
        inner.anchorMax = max;
        inner.pivot = pivot;
        inner.anchoredPosition = position;
        inner.sizeDelta = size;
        // Both values must be correct right after the fields change, without a frame.
        EXPECT_EQ(inner.Rect(), rect);
        EXPECT_EQ(inner.LocalToScreen({}), screen);
    }
}

TEST_F(RectangleTest, FollowsItsTransform) {
    inner.anchoredPosition = {10, 20};
    Frame();
    // The change goes the other way here: the new local position must end up in anchoredPosition,
    // and must not be overwritten by the old value.
    inner.Transform().SetLocalPosition({30, 50});
    Frame();
    EXPECT_EQ(inner.anchoredPosition, Vector2(30, 50));
    inner.anchoredPosition = {1, 2};
    Frame();
    EXPECT_EQ(inner.Transform().LocalPosition().XY(), Vector2(1, 2));

    // SetParent() keeps the node at its position on the screen, and changes anchoredPosition
    // accordingly. With `false`, it keeps anchoredPosition.
    inner.Object().SetParent(&canvas);
    // Moves the later parent away from the middle, so that keeping the position on the screen
    // requires a different anchoredPosition.
    outer.anchoredPosition = {100, 0};
    inner.Refresh();
    const Vector2 before = inner.LocalToScreen({});
    inner.Object().SetParent(&parent);
    EXPECT_EQ(inner.LocalToScreen({}), before);
    inner.anchoredPosition = {5, 5};
    inner.Object().SetParent(&canvas, false);
    EXPECT_EQ(inner.anchoredPosition, Vector2(5, 5));
    // The offset now counts from the middle of the canvas: 375 + 5 and 667 + 5.
    EXPECT_EQ(inner.LocalToScreen({}), Vector2(380, 672));
}

// Panels change fields of a node and read its position in the same frame, so the position must
// already be correct.
TEST_F(RectangleTest, MatchesItsTransformWithinAFrame) {
    outer.sizeDelta = {200, 100};
    outer.anchoredPosition = {25, 33};
    EXPECT_EQ(outer.Transform().Position(), Vector3(400, 700));
    inner.anchorMin = inner.anchorMax = inner.pivot = {0, 1};
    // The outer rectangle is centred at 400, 700, so its upper left corner is at 400 - 100 and 700
    // + 50.
    EXPECT_EQ(inner.Transform().Position(), Vector3(300, 750));

    // Moving a node to a position on the screen must work with any anchors.
    inner.anchorMin = inner.anchorMax = {1, 0};
    // This value has not been read when the position is set. It must be replaced, not added to the
    // new position.
    inner.anchoredPosition = {7, 7};
    inner.Transform().SetPosition(outer.Transform().Position());
    // The anchor is the lower right corner at 500, 650, and the target at 400, 700 is -100, 50
    // away from it.
    EXPECT_EQ(inner.anchoredPosition, Vector2(-100, 50));
    EXPECT_EQ(inner.LocalToScreen({}), Vector2(400, 700));
    Frame();
    EXPECT_EQ(inner.LocalToScreen({}), Vector2(400, 700));
}

TEST_F(RectangleTest, KeepsAPositionThatWasSetWhileInactive) {
    SceneObject& sleeper = SceneObject::Create("Sleeper", &canvas);
    sleeper.SetActive(false);
    Rectangle& rectangle = SceneObject::Create("Tip", &sleeper).AddComponent<Rectangle>();
    // The node's parent is inactive at this point. When it becomes active, the position must not
    // be computed again from the old anchoredPosition.
    rectangle.Transform().SetPosition({100, 200, 0});
    sleeper.SetActive(true);
    Frame();
    EXPECT_EQ(rectangle.LocalToScreen({}), Vector2(100, 200));
}

TEST_F(RectangleTest, SetWidthKeepsTheHeight) {
    outer.sizeDelta = {200, 100};
    inner.anchorMin = {0, 0};
    inner.anchorMax = {1, 1};
    inner.SetOffsets({10, 20}, {-30, -40});
    // 200 - 10 - 30 = 160 and 100 - 20 - 40 = 40.
    EXPECT_EQ(inner.Size(), Vector2(160, 40));
    EXPECT_EQ(inner.OffsetMin(), Vector2(10, 20));
    EXPECT_EQ(inner.OffsetMax(), Vector2(-30, -40));
    inner.SetWidth(50);
    EXPECT_EQ(inner.Size(), Vector2(50, 40));
    // With stretched anchors, sizeDelta is the difference to the parent's size: 50 - 200 = -150.
    // The height keeps its 40 - 100 = -60.
    EXPECT_EQ(inner.sizeDelta, Vector2(-150, -60));
}

TEST_F(RectangleTest, ConvertsCoordinatesOfRotatedAndScaledNodes) {
    inner.sizeDelta = {40, 20};
    inner.Transform().SetLocalEuler({0, 0, 90});
    inner.Transform().SetLocalScale({2, 2, 1});
    // The quarter turn swaps the sides and the scale doubles them, so 40 x 20 becomes a box 40
    // wide and 80 high. Its left edge is at 375 - 20 = 355.
    const Rect box = inner.ScreenRect();
    EXPECT_NEAR(box.x, 355, 1e-3);
    EXPECT_NEAR(box.width, 40, 1e-3);
    EXPECT_NEAR(box.height, 80, 1e-3);
    // The point is 20 above the middle. That is along the node's own x axis after the turn, and
    // half as far because of the scale.
    const Vector2 local = inner.ScreenToLocal({375, 687});
    EXPECT_NEAR(local.x, 10, 1e-4);
    EXPECT_NEAR(local.y, 0, 1e-4);
    EXPECT_TRUE(inner.Contains({375, 700}));
    // 25 to the right is 12.5 in the node's own units, more than half its height of 20.
    EXPECT_FALSE(inner.Contains({400, 667}));
}

TEST_F(RectangleTest, CanBeTweened) {
    TweenAnchoredPosition(&inner, {60, 0}, 0.5f);
    TweenProperty(&inner, &Rectangle::Width, &Rectangle::SetWidth, 30, 0.5f);
    // Runs a little longer than the tweens, so both have reached their end values.
    Run(0.6);
    // The middle moves to 375 + 60 = 435, and half the new width of 30 is subtracted: 420. The
    // height keeps its 100.
    EXPECT_EQ(inner.ScreenRect(), Rect(420, 617, 30, 100));
}

class ResizeCounter : public Component {
  public:
    int count = 0;
    void OnRectangleResized() override { ++count; }
};

TEST_F(RectangleTest, NotifiesComponentsOfANewSize) {
    inner.anchorMin = {0, 0};
    inner.anchorMax = {1, 1};
    auto& counter = inner.Object().AddComponent<ResizeCounter>();
    Frame();
    const int before = counter.count;
    Frame();
    // A frame without changes must not send a notification.
    EXPECT_EQ(counter.count, before);
    outer.sizeDelta = {300, 300};
    Frame();
    // The inner node spans its parent, so it gets a new size too, and is told once.
    EXPECT_EQ(counter.count, before + 1);
}

// Moves a node to another parent while its own node is being destroyed, as a page does that
// returns its parts to a pool.
struct ReturnToPool : Component {
    Ref<SceneObject> node, pool;
    void OnDestroyed() override { node->SetParent(pool.Get()); }
};

TEST_F(RectangleTest, NodeCanLeaveADestroyedPage) {
    auto& owner = parent.AddComponent<ReturnToPool>();
    owner.node = &inner.Object();
    owner.pool = &canvas;
    inner.Object().AddComponent<Image>();
    parent.Destroy();
    Frame();
    // The node has survived its old parent and is found exactly once under the canvas.
    EXPECT_EQ(EventSystem::HitsAt(inner.ScreenRect().Center()).size(), 1u);
    inner.Object().Destroy();
    Frame();
    Screen::Draw();  // must not use the destroyed node
}

TEST_F(UiTest, CanvasFitsEveryScreen) {
    auto& corner = Add<Rectangle>(canvas, {0, 0, 10, 10});
    struct {
        int width, height;
        float scale;
        Vector2 size;
    } cases[] = {
        {750, 1334, 1, {750, 1334}},
        {375, 812, 0.5f, {750, 1624}},  // narrower than 750 x 1334: the canvas grows in height
        {1500, 1334, 1, {1500, 1334}},  // wider than 750 x 1334
    };
    // The expected scale is the smaller of width / 750 and height / 1334. For 375 x 812 that is
    // 0.5, and the canvas is 812 / 0.5 = 1624 high.
    for (const auto& [width, height, scale, size] : cases) {
        Screen::SetSize(width, height);
        Frame();
        EXPECT_EQ(canvas.Get<Canvas>()->ScaleFactor(), scale);
        EXPECT_EQ(Rectangle::Of(canvas)->Size(), size);
        EXPECT_EQ(corner.ScreenRect(), Rect(0, 0, 10 * scale, 10 * scale));
    }
    canvas.SetActive(false);
    // The screen changes while the canvas is inactive. The check after activation runs without
    // another frame, so activation itself has to apply the new scale of 0.5.
    Screen::SetSize(375, 812);
    Frame();
    canvas.SetActive(true);
    EXPECT_EQ(corner.ScreenRect(), Rect(0, 0, 5, 5)) << "while the canvas appears";
}

}  // namespace
}  // namespace engine
