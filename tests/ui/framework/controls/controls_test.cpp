/*
 * Builds small node trees under a canvas, drives them with frames, taps or direct calls, and
 * checks the resulting geometry, text or state. Layout and timed behaviours need a frame to pass
 * before their results are read, while setters are checked at once. Two small subclasses stand in
 * for a panel and a character stage, so that the tests can count calls and read the actor's angle.
 */
#include "core/app.h"
#include "core/timers/time_mgr.h"
#include "engine/anim/animator.h"
#include "engine/ui/particle_image.h"
#include "engine/ui/ui_fixture.h"
#include "ui/framework/behaviours/constant_rotator.h"
#include "ui/framework/behaviours/scale_in.h"
#include "ui/framework/behaviours/ui_drag_rotate.h"
#include "ui/framework/behaviours/ui_locked_anim.h"
#include "ui/framework/behaviours/ui_particle_image_parent.h"
#include "ui/framework/controls/node_helpers.h"
#include "ui/framework/controls/tall_only.h"
#include "ui/framework/controls/ui_content_fit.h"
#include "ui/framework/controls/ui_progressbar.h"
#include "ui/framework/controls/ui_select_btn.h"
#include "ui/framework/controls/window_fit.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/guide.h"

using namespace engine;

namespace {

class ControlTest : public UiTest {};

TEST_F(ControlTest, AProgressImageKeepsTheShapeOfItsEnds) {
    auto& bar = Add<UIProgressImage>(canvas, {0, 0, 100, 10});
    bar.sprite = Sprite::Of(std::make_shared<Texture>(100, 10));
    // The borders of 20 pixels in a texture 100 wide put the cuts at 0.2 and 0.8 in the texture.
    bar.sprite->border = {20, 0, 20, 0};
    bar.type = ImageType::Sliced;
    // The ends keep their size as long as there is room. At fill 0.3 the bar is 30 wide: the left
    // end takes 20, and the right end shows only its first 10 pixels, 0.8 to 0.9. At 0.5 both ends
    // fit, and the whole middle is squeezed into the remaining 10.
    const struct {
        float fill;
        // The drawn parts of the image. Each has its start and end on the screen, then in the
        // texture: "0-20 0-0.2 ".
        std::string_view columns;
    } cases[] = {
        {0, ""},
        {0.1f, "0-10 0-0.1 "},
        {0.3f, "0-20 0-0.2 20-30 0.8-0.9 "},
        {0.5f, "0-20 0-0.2 20-30 0.2-0.8 30-50 0.8-1 "},
        {1, "0-20 0-0.2 20-80 0.2-0.8 80-100 0.8-1 "},
    };
    for (const auto& [fill, columns] : cases) {
        bar.fillAmount = fill;
        Batch mesh;
        bar.Draw(mesh);
        std::string found;
        // Each part is a quad of four vertices, of which the first and the third are opposite
        // corners. Adding 3 to the index, rather than subtracting it from the size, keeps the
        // unsigned comparison right for an empty mesh.
        for (std::size_t i = 0; i + 3 < mesh.Vertices().size(); i += 4) {
            const Vertex &low = mesh.Vertices()[i], &high = mesh.Vertices()[i + 2];
            found += fmt::format("{:.3g}-{:.3g} {:.2g}-{:.2g} ", low.position.x, high.position.x,
                                 low.uv.x, high.uv.x);
        }
        EXPECT_EQ(found, columns) << fill;
    }
}

TEST_F(ControlTest, AProgressBarRoundsThePercentageUp) {
    auto& bar = Add<UIProgressbar>(canvas, {});
    bar.m_progress = &Add<Text>(canvas, {});
    bar.m_Fill = &Add<Image>(canvas, {});
    bar.m_Fill->type = ImageType::Filled;
    // Whole percentages need checking one by one, because a float such as 0.07f is slightly above
    // 0.07, and rounding up must still give 7 and not 8.
    for (int percent = 0; percent <= 100; ++percent) {
        bar.SetValue(static_cast<float>(percent) / 100);
        EXPECT_EQ(bar.m_progress->text, fmt::format("加载进度 ({} %)", percent));
    }
    // The text rounds 50.1 up to 51, but the fill keeps the exact value.
    bar.SetValue(0.501f);
    EXPECT_EQ(bar.m_progress->text, "加载进度 (51 %)");
    EXPECT_EQ(bar.m_Fill->fillAmount, 0.501f);
}

TEST_F(ControlTest, AWindowIsAsHighAsItsContentUpToTheScreenHeight) {
    Rectangle& window = Add<Image>(canvas, {0, 0, 600, 500}).Rectangle();
    Rectangle& viewport = Add<Image>(window.Object(), {}).Rectangle();
    viewport.anchorMax = {1, 1};
    // The viewport is 100 lower than the window, so that much is added to the height of the
    // content.
    viewport.sizeDelta = {0, -100};
    auto& rows = Add<WindowFit>(viewport.Object(), {});
    rows.window = &window;
    // 420 + 100 gives 520. 50 + 100 would be 150, so the minimum of 300 applies, and 5000 is
    // capped at 1334 - 220 = 1114.
    for (const auto& [needed, height] : {std::pair(420, 520), {50, 300}, {5000, 1334 - 220}}) {
        Rectangle::Of(rows.Object())->SetHeight(static_cast<float>(needed));
        Frame();
        EXPECT_FLOAT_EQ(window.Height(), static_cast<float>(height)) << needed;
    }
}

TEST_F(ControlTest, DecorationForTallPagesIsHiddenOnLowerOnes) {
    auto& behind = Add<TallOnly>(canvas, {0, 0, 750, 1334});
    // The last height follows a visible one, so the decoration must also disappear again when the
    // page shrinks.
    for (const auto& [height, alpha] : {std::pair(1334, 0), {1667, 1}, {1400, 0}}) {
        Rectangle::Of(behind.Object())->SetHeight(static_cast<float>(height));
        Frame();
        EXPECT_EQ(behind.Object().Get<CanvasGroup>()->alpha, static_cast<float>(alpha)) << height;
    }
}

TEST_F(ControlTest, UIControlReportsClicksAndHoversAndUnbindsWidgets) {
    struct Bound : UIRect {
        void UnBind() override { ++unbound; }
        int unbound = 0;
    };
    UIControl& control = UIControl::Instance();
    SceneObject& close = SceneObject::Create("Close", &SceneObject::Create("Main", &canvas));
    auto& widget = close.AddComponent<Bound>();

    // Without a handler the click is let through.
    EXPECT_TRUE(control.Verify(1, close, true));
    std::string callLog;
    // The handlers capture local variables by reference, while the UIControl instance is shared,
    // so they must not be called after this test has ended.
    control.onVerify = [&](int type, const std::string& path, bool press) {
        callLog = fmt::format("{} {} {}", type, path, press);
        control.Executing = true;
    };
    EXPECT_FALSE(control.Verify(2, close, true));
    EXPECT_EQ(callLog, "2 Canvas/Main/Close true");

    control.onHover = [&](std::int64_t uid, const SceneObject* target) {
        callLog = fmt::format("{} {}", uid, target ? target->Name() : "-");
    };
    control.PushHover(7, &close);
    control.PushHover(7, &canvas);
    control.PopHover(7);  // ends the hover over the first node, `close`
    // The end of a hover is reported with a null target, logged as "-", although the canvas is
    // still hovered.
    EXPECT_EQ(callLog, "7 -");
    EXPECT_EQ(control.LastHover(), &canvas);

    // After Quit the same click that was refused above is accepted again.
    control.Quit();
    EXPECT_EQ(widget.unbound, 1);
    EXPECT_TRUE(control.Verify(2, close, true));
}

TEST_F(ControlTest, FitsANodeToTheSafeArea) {
    Screen::SetSize(1080, 2400);
    Screen::SetSafeArea({0, 0, 1080, 2250});  // the upper 150 pixels are covered by a notch
    SceneObject& object = SceneObject::Create("Panel", &canvas);
    object.AddComponent<SafeAreaAdapter>();
    const Rectangle& panel = *Rectangle::Of(object);
    EXPECT_EQ(panel.anchorMin, Vector2(0, 0));
    // 2250 / 2400 = 0.9375, as the anchors are fractions of the screen.
    EXPECT_EQ(panel.anchorMax, Vector2(1, 0.9375f));
}

TEST_F(ControlTest, ASelectButtonIgnoresIndicesOutOfRange) {
    auto& image = Add<Image>(canvas, {});
    auto& button = image.Object().AddComponent<UISelectBtn>();
    button.imgs = {std::make_shared<Sprite>(), std::make_shared<Sprite>()};
    // The valid index comes first, so that the ignored ones have a chosen image to leave in place.
    for (int index : {1, 2, -1}) {  // 2 and -1 are ignored, because there are only two images
        button.SetIndex(index);
        EXPECT_EQ(image.sprite, button.imgs[1]);
    }
}

// Counts the calls of Close, so that the test can tell one closing from two.
struct GuidePanel : UIViewBehaviour<UISystemGuide> {
    void Close() override { ++closed; }
    int closed = 0;
};
PANEL(GuidePanel);

TEST_F(ControlTest, AClickOnTheTargetClosesTheGuideOnce) {
    const auto& guide = static_cast<GuidePanel&>(Panels::Find(UISystemGuide::Info()));
    auto& target = Add<HitTarget>(canvas, {0, 0, 100, 100}).Object();
    target.AddComponent<UIExtraData>();
    Frame();
    // The target has no guide id of its own yet, so this tap must not close the guide.
    Tap({50, 50});
    EXPECT_EQ(guide.closed, 0);
    target.Get<UIExtraData>()->guideId = 4;
    Tap({50, 50});
    // The first tap with an id has removed the UIExtraData, so this second one must not close the
    // guide again.
    Tap({50, 50});
    EXPECT_EQ(guide.closed, 1);
    EXPECT_EQ(target.Get<UIExtraData>(), nullptr);
}

TEST_F(ControlTest, AFrameGrowsWithItsText) {
    auto& frame = Add<UITextContentFit>(canvas, {50, 60, 10, 10});
    frame.m_TextCmpt = &Add<Text>(frame.Object(), {});
    frame.m_Padding = {10, 20, 5, 15};
    frame.isChild = true;
    const Rectangle& outside = *Rectangle::Of(frame.Object());
    const Rectangle& inside = frame.m_TextCmpt->Rectangle();
    frame.SetText("短");
    // The frame adds the horizontal padding 10 + 20 to the text, which counts as at least 28 wide,
    // and the vertical padding 5 + 15 to its height.
    EXPECT_EQ(outside.Width(), std::max(28.0f, inside.Width()) + 30);
    EXPECT_EQ(outside.Height(), inside.Height() + 20);
    EXPECT_EQ(inside.ScreenRect().x - outside.ScreenRect().x, 10);
    // The offset is the lower padding of 15, not the upper 5, because y grows upwards.
    EXPECT_EQ(inside.ScreenRect().y - outside.ScreenRect().y, 15);
    const float line = inside.Height();
    frame.SetText("一段很长的文字，它需要好几行才能显示出来。");
    // The width stops at 300, so the long text has to wrap, and the frame grows in height instead.
    EXPECT_EQ(outside.Width(), 300);
    EXPECT_GE(inside.Height(), 2 * line);
}

// Registers itself as the stage for its lifetime and unregisters in the destructor, so that no
// pointer to it remains after the test. The actor is created before the constructor body runs.
class Stage : public CharacterStage {
  public:
    Stage() { Use(this); }
    ~Stage() override { Use(nullptr); }
    SceneObject* RotationActor() override { return actor; }
    void ResetRotation() override { actor->Transform().SetLocalEuler({0, 10, 0}); }
    SceneObject* actor = &SceneObject::Create("Actor");
};

TEST_F(ControlTest, DraggingTurnsTheCharacterInTheShorterDirection) {
    Stage stage;
    Transform& actor = stage.actor->Transform();
    // Maps the angle to the range from -180 to 180, so that 340 reads as -20, and rounds away
    // small float errors.
    const auto yaw = [&] { return std::round(std::remainder(actor.LocalEuler().y, 360.0f)); };
    actor.SetLocalEuler({0, 10, 0});
    auto& area = Add<HitTarget>(canvas, {0, 0, 700, 700}).Object().AddComponent<UIDragRotate>();
    Frame();
    Input::Down({300, 300});
    for (float x : {320, 350}) {
        Input::Move({x, 300});
        Frame();
    }
    Input::Up({350, 300});
    Frame();
    EXPECT_EQ(yaw(), -20);
    // Half of the way is covered in one frame: from -20 to 10 is 30 degrees, so the actor gets to
    // -5. Taking the plain average of 340 and 10 would turn it the long way, to 175.
    area.smoothFactor = 0.5f;
    area.ResetRotation();
    Frame();
    EXPECT_EQ(yaw(), -5);

    // The character has been turned to -5 degrees. A page that opens later must turn it back to the
    // initial 10 degrees.
    area.Object().SetActive(false);
    Add<HitTarget>(canvas, {}).Object().AddComponent<UIDragRotate>().ResetRotation();
    Frame();
    EXPECT_EQ(yaw(), 10);
}

TEST_F(ControlTest, AShakingLockHidesAfterOneSecond) {
    App& app = SceneObject::Create("App").AddComponent<App>();
    app.timeMgr = std::make_shared<TimeMgr>();
    auto& lock = Add<UILockedAnim>(canvas, {});
    lock.lockedAnimator = &lock.Object().AddComponent<Animator>();
    lock.Hide();
    EXPECT_FALSE(lock.Object().ActiveSelf());
    lock.Play();
    // The timers are advanced by hand after each frame, through the manager created above.
    const auto wait = [&](int frames) {
        for (; frames > 0; --frames) {
            Frame();
            app.timeMgr->OnUpdate();
        }
    };
    // At 60 frames a second, 55 frames are just under one second and 63 just over it, which leaves
    // a margin on both sides.
    wait(55);
    EXPECT_TRUE(lock.IsPlaying() && lock.Object().ActiveSelf());
    wait(8);
    EXPECT_FALSE(lock.IsPlaying() || lock.Object().ActiveSelf());
    // Show makes the lock visible without shaking it, so the animator stays disabled.
    lock.Show();
    EXPECT_TRUE(lock.Object().ActiveSelf());
    EXPECT_FALSE(lock.lockedAnimator->Enabled());
}

TEST_F(ControlTest, NodeGrowsRotatesAndPlaysItsParticles) {
    SceneObject& node = SceneObject::Create("Node", &canvas);
    node.AddComponent<Rectangle>();
    auto& group = node.AddComponent<CanvasGroup>();
    node.AddComponent<ScaleIn>();
    node.AddComponent<ConstantRotator>().rotateSpeed = 90;
    // The starting values must apply as soon as the component is added, before a frame is drawn.
    EXPECT_EQ(group.alpha, 0);
    EXPECT_FLOAT_EQ(node.Transform().LocalScale().x, 0.3f);
    Run(0.5);
    EXPECT_EQ(group.alpha, 1);
    EXPECT_EQ(node.Transform().LocalScale().x, 1);
    // 90 degrees a second for half a second gives 45, with a tolerance for the length of the
    // frames.
    EXPECT_NEAR(node.Transform().LocalEuler().z, 45, 0.1);

    auto& sparks = Add<ParticleImage>(node, {});
    sparks.Object().SetActive(false);
    sparks.Object().SetActive(true);
    // The particles are stopped first, so that only Play on the parent can explain that they are
    // playing.
    sparks.Stop();
    node.AddComponent<UIParticleImageParent>().Play();
    EXPECT_TRUE(sparks.IsPlaying());
}

}  // namespace
