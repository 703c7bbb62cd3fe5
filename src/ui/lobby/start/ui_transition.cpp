// A curtain that comes down over the screen while something is prepared behind it. It goes up after
// FinishAnim(), but stays down for at least minShowTime.
#include "engine/anim/tween_values.h"
#include "engine/draw/screen.h"
#include "engine/scene/template.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/random.h"
#include "engine/tasks/wait.h"
#include "engine/ui/image.h"
#include "ui/framework/behaviours/constant_rotator.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/lobby.h"

using engine::Vector2;

namespace {

// Runs one passage of the curtain as a single coroutine. StartAnim() stores the callback and opens
// the panel, Internal_Initialize() scatters the images and starts Run(), and Run() slides the
// curtain down, calls back, waits and slides it up again. FinishAnim() only sets isAutoClose_,
// which Run() polls, so it may also be called while the curtain is still coming down. With the
// default times a passage takes at least 0.85 + 0.5 + 0.85 = 2.2 seconds.
struct UITransitionProperties : UIViewProperties {
    NODES(engine::Image, mask, item);
    NODES(engine::Rectangle, content, itemRoot);
    // Limits of the random size that each image gets whenever the panel is initialized; 1 is the
    // original size.
    float maxScale = 1.5f, minScale = 0.7f;
    float rotateSpeed = 30;  // degrees per second
    float slideTime = 0.85f, minShowTime = 0.5f;
    // Small images on the curtain, which are copies of the node `item`. The positions are in canvas
    // units, from the lower left corner of a screen of 750 x 1334.
    std::vector<Vector2> positions{
        {157.5f, 466.9f},  {525, 480.24f},     {292.5f, 40.02f},  {615, 1107.22f},
        {697.5f, 733.7f},  {127.5f, 440.22f},  {405, 760.38f},    {52.5f, 907.12f},
        {97.5f, 1067.2f},  {247.5f, 1027.18f}, {382.5f, 133.4f},  {645, 520.26f},
        {270, 253.46f},    {210, 1213.94f},    {577.5f, 1067.2f}, {592.5f, 400.2f},
        {637.5f, 546.94f}, {60, 26.68f},       {82.5f, 293.48f},  {0, 1133.9f},
        {570, 800.4f},     {300, 613.64f},     {337.5f, 987.16f}, {195, 827.08f},
        {330, 947.14f}};
    // Lists the fields that Boost.Describe can find by name. A new field stays invisible to it
    // until it is added here.
    BOOST_DESCRIBE_CLASS(UITransitionProperties, (engine::Component),
                         (maxScale, minScale, rotateSpeed, slideTime, minShowTime, positions), (),
                         ())
};

class UITransitionPanel : public UIViewBehaviour<UITransition, UITransitionProperties> {
  public:
    void StartAnim(Callback startFinishCallback) {
        // The flag and the callback are set before Open(), because Run() uses both. A flag left
        // from the previous passage would let the curtain go up too early.
        isAutoClose_ = false;
        startFinishCallback_ = std::move(startFinishCallback);
        Open();
    }
    // Lets the curtain go up, but not before it has been down for minShowTime.
    void FinishAnim() { isAutoClose_ = true; }

  private:
    void Bind() override;
    void Internal_Initialize() override;
    engine::Task<> Run();
    engine::Task<> Slide(Vector2 to) const;
    void Spin(float speed) const;

    Vector2 originalAnchoredPos_;  // the position of the closed curtain
    std::vector<engine::Ref<engine::SceneObject>> items_;
    bool isAutoClose_ = false;
    Callback startFinishCallback_;
};
PANEL(UITransitionPanel, StartAnim, FinishAnim);

void UITransitionPanel::Bind() {
    // Must be read before Run() first moves the content, since it is the place to which the
    // curtain comes down.
    originalAnchoredPos_ = Nodes().content->anchoredPosition;
    items_.clear();
    for (const Vector2 position : Nodes().positions) {
        engine::SceneObject& copy =
            engine::Instantiate(Nodes().item->Object(), &Nodes().itemRoot->Object());
        // The size before the push is the index of the copy, so the names run from item_0 to
        // item_24 with the default positions.
        copy.SetName(fmt::format("item_{}", items_.size()));
        // Spin() uses this component on each item without a check, so each copy must have one.
        copy.GetOrAdd<ConstantRotator>();
        engine::Rectangle::Of(copy)->anchoredPosition = position;
        items_.push_back(&copy);
    }
    Nodes().item->Object().SetActive(false);
}

void UITransitionPanel::Internal_Initialize() {
    // Stops a rotation that is left if an earlier passage ended before Run() reached its own
    // Spin(0).
    Spin(0);
    for (const auto& item : items_) {
        item->Transform().SetLocalEuler({0, 0, engine::Random::Range(0.0f, 360.0f)});
        const float scale = engine::Random::Range(Nodes().minScale, Nodes().maxScale);
        item->Transform().SetLocalScale({scale, scale, scale});
    }
    engine::Detach(Run(), "UITransition", WhileOpen());
}

engine::Task<> UITransitionPanel::Run() {
    const float height = engine::Screen::Size().y / Nodes().content->PixelsPerUnit();
    // The height is converted from pixels to canvas units and 200 units are added. For a screen of
    // 2668 pixels with 2 pixels per unit, the curtain starts 1334 + 200 = 1534 units above its
    // closed position.
    const Vector2 above = originalAnchoredPos_ + Vector2{0, height + 200};
    Nodes().content->anchoredPosition = above;
    const engine::Task<> down = Slide(originalAnchoredPos_);
    co_await down;
    // The minimum time counts from the moment when the curtain is down. If FinishAnim() comes 0.2
    // seconds later, the curtain waits until 0.5; if it comes after 3 seconds, it goes up at the
    // next check.
    const double begin = engine::Clock::Time();
    // Calls a copy, so that the function stays alive even if it leads to another StartAnim(),
    // which replaces the member. An empty callback is skipped.
    if (const Callback finished = startFinishCallback_) finished();
    Spin(Nodes().rotateSpeed);
    const auto isOver = [this, begin] {
        return isAutoClose_ && engine::Clock::Time() - begin >= Nodes().minShowTime;
    };
    co_await engine::WaitUntil(isOver);
    Spin(0);
    const engine::Task<> up = Slide(above);
    co_await up;
    Close();
}

engine::Task<> UITransitionPanel::Slide(Vector2 to) const {
    // Takes slideTime whatever the distance is. The easing starts and ends slowly.
    const engine::Tween sliding =
        engine::TweenAnchoredPosition(Nodes().content, to, Nodes().slideTime)
            .Eased(engine::Ease::InOutQuint);
    return sliding.Finished();
}

void UITransitionPanel::Spin(float speed) const {
    for (const auto& item : items_) item->Get<ConstantRotator>()->rotateSpeed = speed;
}

}  // namespace
