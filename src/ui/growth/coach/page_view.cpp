// Shows one of several pages, which are placed side by side. The player drags them sideways. After
// the drag, the nearest page moves into view. After a fast swipe, it is the next page. Dots show
// which page is visible.
#include <cmath>

#include "engine/anim/tween_values.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"

class PageView : public engine::Component {
  public:
    engine::Ref<engine::ScrollView> activeScroll;
    std::vector<engine::Ref<engine::Image>> dotImgs;  // one for each page
    engine::Color dotEnabledColor, dotDisabledColor;

    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(PageView, (engine::Component),
                         (activeScroll, dotImgs, dotEnabledColor, dotDisabledColor), (), ())

  private:
    void OnRelease();

    int page_ = 0;
    bool wasDragged_ = false;
};
COMPONENT(PageView);

void PageView::OnFrame() {
    const bool isDragged = activeScroll->IsDragged();
    if (std::exchange(wasDragged_, isDragged) && !isDragged) OnRelease();
}

void PageView::OnRelease() {
    constexpr float Swipe = 300;  // minimum speed of a swipe, in canvas units per second
    const int last = static_cast<int>(dotImgs.size()) - 1;
    const float speed = activeScroll->Velocity().x;
    if (speed < -Swipe)
        ++page_;
    else if (speed > Swipe && page_ < last)
        --page_;
    else
        page_ = static_cast<int>(std::nearbyint(activeScroll->HorizontalPosition() * last));
    page_ = std::clamp(page_, 0, last);

    constexpr float Seconds = 0.2f;
    engine::CompleteTweens(activeScroll);
    activeScroll->StopMovement();
    TweenProperty(activeScroll, &engine::ScrollView::HorizontalPosition,
                  &engine::ScrollView::SetHorizontalPosition,
                  static_cast<float>(page_) / static_cast<float>(last), Seconds);
    for (int i = 0; i <= last; ++i)
        dotImgs[static_cast<std::size_t>(i)]->color =
            i == page_ ? dotEnabledColor : dotDisabledColor;
}
