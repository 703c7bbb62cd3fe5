// Shows one of several pages, which are placed side by side. The player drags them sideways. After
// the drag, the nearest page moves into view. After a fast swipe, it is the next page. Dots show
// which page is visible.
#pragma once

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
