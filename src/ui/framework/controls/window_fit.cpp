/*
 * Sets the window's height whenever the content's rectangle is resized.
 */
#include "ui/framework/controls/window_fit.h"

#include "engine/scene/component_type.h"

using engine::Rectangle;

COMPONENT(WindowFit);

void WindowFit::OnRectangleResized() {
    const Rectangle* const viewport = Rectangle::Of(*Object().Parent());
    const Rectangle* const screen = window ? Rectangle::Of(*window->Object().Parent()) : nullptr;
    if (!viewport || !screen) return;
    // The part of the window around the viewport, such as a title, is added to the content: 500 +
    // 100 gives 600.
    const float frame = window->Height() - viewport->Height();
    // Never below minHeight, because std::clamp() needs ordered bounds.
    const float maxHeight = std::max(screen->Height() - 2 * margin, minHeight);
    window->SetHeight(std::clamp(Rectangle::Of(Object())->Height() + frame, minHeight, maxHeight));
}
