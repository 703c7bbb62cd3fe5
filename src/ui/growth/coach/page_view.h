// Pages side by side, of which one is seen. When the finger lets go the nearest comes to rest, or
// after a swipe the next one. Dots say which it is.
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
