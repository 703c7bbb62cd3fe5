// A window on something larger, which fingers push around.
#pragma once

#include <boost/describe/enum.hpp>

#include "engine/ui/listeners.h"
#include "engine/ui/pointer_event.h"
#include "engine/ui/rectangle.h"

namespace engine {

// What happens at the ends of the content.
enum class ScrollMovement { Elastic, Clamped, Unrestricted };

class ScrollView : public Component, public DragHandler, public ScrollHandler {
  public:
    Ref<Rectangle> content;   // what moves, a child of the viewport
    Ref<Rectangle> viewport;  // none: the node itself
    bool horizontal = false, vertical = true;
    ScrollMovement movement = ScrollMovement::Elastic;
    float elasticity = 0.1f;  // seconds, roughly, to come back from beyond an end
    bool inertia = true;
    float decelerationRate = 0.135f;      // what is left of the speed after a second
    float wheelStep = 60;                 // units for each notch
    Listeners<Vector2> onChanged{*this};  // with the normalised position

    // 0 to 1: from the left end to the right, from the bottom to the top.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);
    float HorizontalPosition() const { return NormalizedPosition().x; }
    float VerticalPosition() const { return NormalizedPosition().y; }
    void SetHorizontalPosition(float position);
    void SetVerticalPosition(float position);

    Vector2 Velocity() const { return velocity_; }  // units a second
    void SetVelocity(Vector2 velocity) { velocity_ = velocity; }
    void StopMovement() { velocity_ = {}; }
    bool IsDragged() const { return isDragged_; }

    void OnLateFrame() override;
    void OnDisabled() override;
    void OnMayDrag(const PointerEvent&) override { StopMovement(); }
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
    // The content as the viewport sees it.
    Rect ContentRect() const;
    // How far the content has to move to cover the viewport again.
    Vector2 Overstretch(Vector2 moved = {}) const;
    void MoveContent(Vector2 by);

    bool isDragged_ = false;
    Vector2 dragStart_, contentStart_;  // in the viewport
    Vector2 velocity_, lastPosition_, lastNormalized_{-1, -1};
};
BOOST_DESCRIBE_ENUM(ScrollMovement, Elastic, Clamped, Unrestricted)

}  // namespace engine
