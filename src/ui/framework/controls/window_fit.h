// On the content of a scrolling window: makes the window as high as the content needs, up to the
// height of the screen.
#pragma once

#include "engine/ui/rectangle.h"

class WindowFit : public engine::Component {
  public:
    engine::Ref<engine::Rectangle> window;
    float minHeight = 300;  // minimum height
    float margin = 110;     // above and below the window

    void OnRectangleResized() override;
    BOOST_DESCRIBE_CLASS(WindowFit, (engine::Component), (window, minHeight, margin), (), ())
};
