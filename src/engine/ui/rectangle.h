// The position and size of a UI node. The two anchors select an area of the parent's rectangle, in
// fractions from 0 to 1. The node is larger than this area by sizeDelta, and its pivot is moved by
// anchoredPosition. The object's Transform is at the pivot: moving the Transform also changes
// anchoredPosition, and vice versa.
#pragma once

#include <array>

#include "engine/scene/scene_object.h"
#include "engine/ui/node_parts.h"

namespace engine {

class Rectangle final : public Component {
  public:
    Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vector2 anchoredPosition;
    Vector2 sizeDelta{100, 100};  // the size itself if both anchors are equal

    // Returns null if the object has no rectangle.
    static Rectangle* Of(const SceneObject& object);

    // Returns the rectangle in the node's own coordinates, whose origin is the pivot.
    const engine::Rect& Rect() const;
    float Width() const { return Rect().width; }
    float Height() const { return Rect().height; }
    Vector2 Size() const { return {Rect().width, Rect().height}; }
    void SetSize(Vector2 size);
    void SetWidth(float width) { SetSize({width, Height()}); }
    void SetHeight(float height) { SetSize({Width(), height}); }

    // Return the offsets of the bottom left and top right corners from their anchors.
    Vector2 OffsetMin() const { return anchoredPosition - sizeDelta * pivot; }
    Vector2 OffsetMax() const { return anchoredPosition + sizeDelta * (Vector2{1, 1} - pivot); }
    void SetOffsets(Vector2 min, Vector2 max);

    // In screen pixels, which are the world coordinates of the UI.
    std::array<Vector3, 4> WorldCorners() const;  // bottom left, top left, top right, bottom right
    engine::Rect ScreenRect() const;              // the bounding box of the corners
    Vector2 ScreenToLocal(Vector2 screen) const;
    Vector2 LocalToScreen(Vector2 local) const;
    bool Contains(Vector2 screen) const;

    // Applies changed fields now. This is rarely needed: the getters above, the object's Transform
    // and each frame do the same.
    void Refresh();
    // Returns the rectangle as last calculated, without checking the fields for changes.
    const engine::Rect& PlacedRect() const { return rect_; }
    // Returns the screen pixels per unit of the node's canvas, or 1 without a canvas.
    float PixelsPerUnit() const;
    NodeParts& Parts() { return parts_; }
    const NodeParts& Parts() const { return parts_; }

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void OnParentChanged() override;
    void OnPositionUsed() override { Refresh(); }
    BOOST_DESCRIBE_CLASS(Rectangle, (Component),
                         (anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta), (), ())

  private:
    friend class CanvasManager;
    friend class LayoutPass;

    struct Fields {
        Vector2 anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta;
        friend bool operator==(const Fields&, const Fields&) = default;
    };
    // Returns the nearest rectangle among the object's ancestors, or null.
    Rectangle* ParentRectangle() const;
    // Calculates the position and size from the parent's rectangle. Returns whether they changed.
    bool Place(const engine::Rect& parent);

    Fields placed_;
    engine::Rect parent_, rect_;
    // The position that was last written to the Transform. If the Transform has another one, other
    // code has moved the object.
    Vector2 position_;
    bool wasPlaced_ = false;
    bool wasResized_ = false;   // true: OnRectangleResized() has to be called
    bool isLayoutDue_ = false;  // true: the layouts have to be updated
    bool isLayoutQueued_ = false;
    std::uint64_t layoutLook_ = 0;
    NodeParts parts_;
};

// Makes the canvases rebuild their list of nodes. Call it after a node or one of its parts was
// added, removed or moved in the tree.
void NodesChanged();

// Add a component to the NodeParts of its node and remove it again. Call them from OnEnabled() and
// OnDisabled(). JoinNode() also adds a Rectangle if the object has none.
template <class T, class Part>
void JoinNode(T& component, Part* NodeParts::*slot) {
    component.Object().template GetOrAdd<Rectangle>().Parts().*slot = &component;
    NodesChanged();
}
template <class T, class Part>
void LeaveNode(T& component, Part* NodeParts::*slot) {
    Rectangle* rectangle = Rectangle::Of(component.Object());
    if (rectangle && rectangle->Parts().*slot == &component) rectangle->Parts().*slot = nullptr;
    NodesChanged();
}

}  // namespace engine
