#include "ui/framework/controls/tall_only.h"

#include "engine/scene/component_type.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rectangle.h"

COMPONENT(TallOnly);

void TallOnly::OnRectangleResized() {
    const bool isTall = engine::Rectangle::Of(Object())->Height() >= minHeight;
    Object().GetOrAdd<engine::CanvasGroup>().alpha = isTall ? 1 : 0;
}
