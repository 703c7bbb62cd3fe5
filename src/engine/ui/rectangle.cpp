/*
 * Turns anchors, offsets and the parent's rectangle into a size and a pivot position, writes the
 * position to the Transform, and converts points between the screen and the node. Setting a public
 * field recalculates nothing by itself: the size and coordinate getters call Refresh(), which
 * updates the ancestors from the top down and then calls Place(). Place() remembers its inputs and
 * the position it wrote, so it can skip unchanged nodes and notice when other code has moved the
 * Transform. Enabling, disabling, destroying and reparenting a node report a changed tree to the
 * CanvasManager.
 */
#include "engine/ui/rectangle.h"

#include "engine/scene/component_type.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_manager.h"

namespace engine {
namespace {

// Returns where the pivot is, in the parent's coordinates, if anchoredPosition is zero.
Vector2 Anchor(const Rect& parent, Vector2 min, Vector2 max, Vector2 pivot) {
    return Vector2{parent.x, parent.y} +
           Vector2{parent.width, parent.height} * (min + (max - min) * pivot);
}

}  // namespace

void NodesChanged() {
    CanvasManager::Get().StructureChanged();
}

Rectangle* Rectangle::Of(const SceneObject& object) {
    // Types are compared by address. Rectangle is final, so no derived type can be missed.
    static const ComponentType& type = TypeOf<Rectangle>();
    for (auto& component : object.Components())
        if (&component->Type() == &type) return static_cast<Rectangle*>(component.get());
    return nullptr;
}

Rectangle* Rectangle::ParentRectangle() const {
    for (SceneObject* above = Object().Parent(); above; above = above->Parent())
        if (Rectangle* rectangle = Of(*above)) return rectangle;
    return nullptr;
}

bool Rectangle::Place(const engine::Rect& parent) {
    const Vector3 was = Transform().position_;
    Fields now{anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta};
    // The parent's rectangle is relative to its own pivot, so a parent that merely moves causes no
    // work here, but one with a new size or pivot does.
    if (wasPlaced_ && parent == parent_ && now == placed_ && was.XY() == position_) return false;

    // Other code has moved the Transform since the last call. Adds the distance to
    // anchoredPosition.
    if (wasPlaced_ && was.XY() != position_)
        anchoredPosition = now.anchoredPosition = anchoredPosition + was.XY() - position_;

    // For example, a parent 200 wide with anchors 0 and 1 and a sizeDelta of -20 gives a width of
    // 180.
    const Vector2 size = sizeDelta + Vector2{parent.width, parent.height} * (anchorMax - anchorMin);
    // A mere move leaves both flags alone.
    if (size != Vector2{rect_.width, rect_.height}) wasResized_ = isLayoutDue_ = true;
    rect_ = {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
    position_ = Anchor(parent, anchorMin, anchorMax, pivot) + anchoredPosition;
    Transform().Place({position_.x, position_.y, was.z});
    parent_ = parent;
    placed_ = now;
    wasPlaced_ = true;
    return true;
}

void Rectangle::Refresh() {
    Rectangle* above = ParentRectangle();
    if (above) above->Refresh();
    // The ancestors are up to date by now, so rect_ can be read directly.
    Place(above ? above->rect_ : engine::Rect());
}

const Rect& Rectangle::Rect() const {
    // Refresh() is not const, but for the caller it only brings the result up to date.
    const_cast<Rectangle*>(this)->Refresh();
    return rect_;
}

void Rectangle::SetSize(Vector2 size) {
    // Brings parent_ up to date, as the next line derives the size from it.
    Refresh();
    // Solves the size formula of Place() for sizeDelta: a width of 150 in a parent 200 wide with
    // anchors 0 and 1 gives -50.
    sizeDelta = size - Vector2{parent_.width, parent_.height} * (anchorMax - anchorMin);
    Place(parent_);
}

void Rectangle::SetOffsets(Vector2 min, Vector2 max) {
    sizeDelta = max - min;
    anchoredPosition = min + sizeDelta * pivot;
}

float Rectangle::PixelsPerUnit() const {
    if (parts_.pixelsPerUnit > 0) return parts_.pixelsPerUnit;
    const Canvas* canvas = Object().GetInParents<Canvas>();
    return canvas ? canvas->ScaleFactor() : 1;
}

std::array<Vector3, 4> Rectangle::WorldCorners() const {
    // This has to come first, because it refreshes the Transform whose matrix is read next.
    const engine::Rect rect = Rect();
    const Affine& toWorld = Transform().PlacedToWorld();
    return {toWorld * Vector3(rect.x, rect.y), toWorld * Vector3(rect.x, rect.Top()),
            toWorld * Vector3(rect.Right(), rect.Top()), toWorld * Vector3(rect.Right(), rect.y)};
}

Rect Rectangle::ScreenRect() const {
    const auto corners = WorldCorners();
    const auto [left, right] =
        std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [low, high] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    return {left, low, right - left, high - low};
}

Vector2 Rectangle::ScreenToLocal(Vector2 screen) const {
    // Called only to refresh the Transform before its matrix is used.
    Rect();
    return (Transform().PlacedToWorld().Inverse() * Vector3(screen)).XY();
}

Vector2 Rectangle::LocalToScreen(Vector2 local) const {
    Rect();
    return (Transform().PlacedToWorld() * Vector3(local)).XY();
}

bool Rectangle::Contains(Vector2 screen) const {
    const Vector2 local = ScreenToLocal(screen);
    // ScreenToLocal() has just refreshed rect_.
    return rect_.Contains(local);
}

void Rectangle::OnCreated() {
    const Rectangle* above = ParentRectangle();
    Place(above ? above->rect_ : engine::Rect());
}

void Rectangle::OnEnabled() {
    NodesChanged();
}
void Rectangle::OnDisabled() {
    NodesChanged();
}
void Rectangle::OnDestroyed() {
    NodesChanged();
}

void Rectangle::OnParentChanged() {
    // The fields stay the same in the new parent. To keep the world position, SetParent() moves the
    // Transform after this.
    Refresh();
    NodesChanged();
}

COMPONENT(Rectangle);

}  // namespace engine
