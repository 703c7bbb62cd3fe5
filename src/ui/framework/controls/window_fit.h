// Adapts the height of a scrolling window to its content, up to the height of the screen. Belongs
// on the content node of the window.
#pragma once

#include "engine/ui/rectangle.h"

class WindowFit : public engine::Component {
  public:
    engine::Ref<engine::Rectangle> window;
    float minHeight = 300;
    float margin = 110;  // minimum distance to the upper and lower edge of the screen

    void OnRectangleResized() override;
    BOOST_DESCRIBE_CLASS(WindowFit, (engine::Component), (window, minHeight, margin), (), ())
};
