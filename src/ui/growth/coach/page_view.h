// Pages side by side, one of which is visible. When the player releases the pages, the nearest one
// moves into view, or after a fast swipe the next one. Dots show which page is visible.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"

class PageView : public engine::Component {
  public:
    engine::Ref<engine::ScrollView> activeScroll;
    std::vector<engine::Ref<engine::Image>> dotImgs;  // one per page
    engine::Color dotEnabledColor, dotDisabledColor;

    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(PageView, (engine::Component),
                         (activeScroll, dotImgs, dotEnabledColor, dotDisabledColor), (), ())

  private:
    void OnRelease();

    int page_ = 0;
    bool wasDragged_ = false;
};
