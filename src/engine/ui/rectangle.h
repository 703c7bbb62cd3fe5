// Where a node of the UI is, and how large. Its parent's rectangle and the two anchors (0 to 1 of
// it) give a frame; the node is that frame made larger by sizeDelta, with its pivot moved by
// anchoredPosition. The pivot is where the object's Transform is, and both always agree: whoever
// sets one of them finds it in the other.
#pragma once

#include <array>

#include "engine/scene/scene_object.h"
#include "engine/ui/node_parts.h"

namespace engine {

class Rectangle final : public Component {
  public:
    Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vector2 anchoredPosition;
    Vector2 sizeDelta{100, 100};  // the size itself where both anchors are the same

    // Null when the object has none.
    static Rectangle* Of(const SceneObject& object);

    // In the node's own space, whose origin is the pivot.
    const engine::Rect& Rect() const;
    float Width() const { return Rect().width; }
    float Height() const { return Rect().height; }
    Vector2 Size() const { return {Rect().width, Rect().height}; }
    void SetSize(Vector2 size);
    void SetWidth(float width) { SetSize({width, Height()}); }
    void SetHeight(float height) { SetSize({Width(), height}); }

    // From the anchors to the corners: bottom left and top right.
    Vector2 OffsetMin() const { return anchoredPosition - sizeDelta * pivot; }
    Vector2 OffsetMax() const { return anchoredPosition + sizeDelta * (Vector2{1, 1} - pivot); }
    void SetOffsets(Vector2 min, Vector2 max);

    // The world of the UI is the screen, in pixels.
    std::array<Vector3, 4> WorldCorners() const;  // bottom left, top left, top right, bottom right
    engine::Rect ScreenRect() const;              // the smallest around them
    Vector2 ScreenToLocal(Vector2 screen) const;
    Vector2 LocalToScreen(Vector2 local) const;
    bool Contains(Vector2 screen) const;

    // Works out now what the fields say. Every question above does it by itself, and so do the
    // object's Transform and each frame.
    void Refresh();
    // As it was last placed, without looking for changes.
    const engine::Rect& PlacedRect() const { return rect_; }
    // Of its canvas on this screen.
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
    friend class CanvasWork;
    friend class LayoutPass;

    struct Fields {
        Vector2 anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta;
        friend bool operator==(const Fields&, const Fields&) = default;
    };
    Rectangle* Above() const;
    // Within that rectangle of its parent. Whether anything changed.
    bool Place(const engine::Rect& parent);

    Fields placed_;
    engine::Rect parent_, rect_;
    Vector2 position_;  // what the Transform was given
    bool wasPlaced_ = false;
    bool wasResized_ = false;  // and nobody was told
    bool sizeIsNews_ = false;  // to the layouts
    bool awaitsLayout_ = false;
    std::uint64_t layoutLook_ = 0;
    NodeParts parts_;
};

// A node, or one of its parts, came, went or has another place in the tree.
void NodesChanged();

// For OnEnabled and OnDisabled of those who have a slot in NodeParts. A node that has no rectangle
// yet gets one.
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
