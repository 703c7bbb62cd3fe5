// A viewport with larger content, which the player scrolls by dragging or with the wheel.
#pragma once

#include <boost/describe/enum.hpp>

#include "engine/ui/listeners.h"
#include "engine/ui/pointer_event.h"
#include "engine/ui/rectangle.h"

namespace engine {

// What happens when the content is dragged beyond its end: it springs back, stops or goes on.
enum class ScrollMovement { Elastic, Clamped, Unrestricted };

class ScrollView : public Component, public DragHandler, public ScrollHandler {
  public:
    Ref<Rectangle> content;   // the node that moves, a child of the viewport
    Ref<Rectangle> viewport;  // null: this node
    bool horizontal = false, vertical = true;
    ScrollMovement movement = ScrollMovement::Elastic;
    float elasticity = 0.1f;  // seconds; with a larger value, the content springs back more slowly
    bool inertia = true;
    float decelerationRate = 0.135f;      // the part of the speed that is left after a second
    float wheelStep = 60;                 // units per notch
    Listeners<Vector2> onChanged{*this};  // listeners get NormalizedPosition()

    // The position is 0 at the left and bottom ends, and 1 at the right and top ends.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);
    float HorizontalPosition() const { return NormalizedPosition().x; }
    float VerticalPosition() const { return NormalizedPosition().y; }
    void SetHorizontalPosition(float position);
    void SetVerticalPosition(float position);

    Vector2 Velocity() const { return velocity_; }  // units per second
    void StopMovement() { velocity_ = {}; }
    bool IsDragged() const { return isDragged_; }

    void OnLateFrame() override;
    void OnDisabled() override;
    bool OnMayDrag(const PointerEvent&) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent&) override { isDragged_ = false; }
    void OnScroll(const PointerEvent& event) override;
    BOOST_DESCRIBE_CLASS(ScrollView, (Component),
                         (content, viewport, horizontal, vertical, movement, elasticity, inertia,
                          decelerationRate, wheelStep),
                         (), ())

  private:
    Rectangle& View() const;
    // Returns the content's rectangle in the viewport's coordinates.
    Rect ContentRect() const;
    // Returns how far the content would have to move back to cover the viewport again, if `moved`
    // were added to its position.
    Vector2 Overstretch(Vector2 moved = {}) const;
    void MoveContent(Vector2 by);

    bool isDragged_ = false;
    Vector2 dragStart_, contentStart_;  // at the start of the drag, in the viewport's coordinates
    Vector2 velocity_, lastPosition_, lastNormalized_{-1, -1};
};
BOOST_DESCRIBE_ENUM(ScrollMovement, Elastic, Clamped, Unrestricted)

}  // namespace engine
