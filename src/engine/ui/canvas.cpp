/*
 * Fits root canvases to the screen and registers canvases, groups and masks with their nodes. An
 * enabled canvas is fitted first, then joins its node's parts and the CanvasManager, and disabling
 * it undoes both joins. Groups and masks join only the parts, where the CanvasManager reads them.
 */
#include "engine/ui/canvas.h"

#include "engine/draw/screen.h"
#include "engine/scene/component_type.h"
#include "engine/ui/canvas_manager.h"
#include "engine/ui/mask.h"

namespace engine {

float Canvas::ScaleFactor() const {
    const Vector2 reference = Root().referenceResolution, screen = Screen::Size();
    // The smaller ratio lets the whole reference size fit. With 750 x 1334 on a screen of 1500 x
    // 2001, the ratios are 2 and 1.5, so the scale is 1.5 and the canvas is 1000 x 1334 units.
    return std::min(screen.x / std::max(reference.x, 1.0f), screen.y / std::max(reference.y, 1.0f));
}

Canvas& Canvas::Root() const {
    const Canvas* root = this;
    // Goes on to the top of the tree, as the nearest canvas may itself be inside another.
    for (SceneObject* above = Object().Parent(); above; above = above->Parent())
        if (const Canvas* canvas = above->Get<Canvas>()) root = canvas;
    return const_cast<Canvas&>(*root);
}

void Canvas::FitScreen() {
    if (&Root() != this) return;
    Rectangle& rectangle = Object().GetOrAdd<Rectangle>();
    const Vector2 screen = Screen::Size();
    const float scale = ScaleFactor();
    rectangle.anchorMin = rectangle.anchorMax = {};
    rectangle.pivot = {0.5f, 0.5f};
    rectangle.anchoredPosition = screen * 0.5f;
    rectangle.sizeDelta = screen * (1 / scale);
    Transform().SetLocalScale({scale, scale, scale});
}

void Canvas::OnCreated() {
    FitScreen();
    Object().GetOrAdd<Rectangle>().Refresh();
}
void Canvas::OnEnabled() {
    FitScreen();  // the screen's size may have changed while the canvas was hidden
    JoinNode(*this, &NodeParts::canvas);
    CanvasManager::Get().Join(*this);
}
void Canvas::OnDisabled() {
    LeaveNode(*this, &NodeParts::canvas);
    CanvasManager::Get().Leave(*this);
}

void CanvasGroup::OnEnabled() {
    JoinNode(*this, &NodeParts::group);
}
void CanvasGroup::OnDisabled() {
    LeaveNode(*this, &NodeParts::group);
}

void Mask::OnEnabled() {
    JoinNode(*this, &NodeParts::mask);
}
void Mask::OnDisabled() {
    LeaveNode(*this, &NodeParts::mask);
}

COMPONENT(Canvas);
COMPONENT(CanvasGroup);
COMPONENT(Mask);

}  // namespace engine
