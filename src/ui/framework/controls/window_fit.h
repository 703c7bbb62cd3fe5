// On what a window scrolls: makes the window as high as that needs, as far as the screen allows.
#pragma once

#include "engine/ui/rectangle.h"

class WindowFit : public engine::Component {
  public:
    engine::Ref<engine::Rectangle> window;
    float least = 300;   // height
    float margin = 110;  // above and below it

    void OnRectangleResized() override;
    BOOST_DESCRIBE_CLASS(WindowFit, (engine::Component), (window, least, margin), (), ())
};
