/*
 * Moves a content node behind a viewport by changing its anchoredPosition, from drags, the wheel,
 * inertia and code. Overstretch() is the shared measure: it gives the shift that would bring the
 * content back over the viewport, and each kind of movement decides how much of it to apply.
 * During a drag, OnDrag() places the content while OnLateFrame() measures its speed; after the
 * release, OnLateFrame() lets it glide or spring back. OnLateFrame() also calls the listeners, at
 * most once per frame, whatever caused the change.
 */
#include "engine/ui/scroll_view.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"

namespace engine {
namespace {

// Returns how far the content goes beyond its end when it is pulled this far. The farther it is
// pulled, the more it resists.
float ElasticOffset(float beyond, float viewSize) {
    // Avoids a division by zero below.
    if (viewSize <= 0) return 0;
    const float distance = std::abs(beyond);
    // The result approaches viewSize but doesn't reach it: in a view of 100, a pull of 100 shows
    // as about 35.
    return std::copysign((1 - 1 / (distance * 0.55f / viewSize + 1)) * viewSize, beyond);
}

// Returns the signed shift along one axis. With a view from 0 to 100, content from 20 to 220 gives
// -20, content from -150 to 50 gives 50, and content from -50 to 150 gives 0.
float ToCover(float contentLow, float contentSize, float viewLow, float viewSize, bool fromTop) {
    // Content that is smaller than the viewport stays at its left or top edge.
    if (contentSize <= viewSize)
        return fromTop ? viewLow + viewSize - contentLow - contentSize : viewLow - contentLow;
    if (contentLow > viewLow) return viewLow - contentLow;
    return std::max(0.0f, viewLow + viewSize - contentLow - contentSize);
}

}  // namespace

Rectangle& ScrollView::View() const {
    return viewport ? *viewport : Object().GetOrAdd<Rectangle>();
}

// The content's rectangle is relative to its pivot. Adding the local position gives viewport
// coordinates, provided that the content is a direct child of the viewport.
Rect ScrollView::ContentRect() const {
    const Rect rect = content->Rect();
    const Vector2 place = content->Transform().LocalPosition().XY();
    return {place.x + rect.x, place.y + rect.y, rect.width, rect.height};
}

// Needs a content: the callers check for null first.
Vector2 ScrollView::Overstretch(Vector2 moved) const {
    if (movement == ScrollMovement::Unrestricted) return {};
    const Rect inside = ContentRect(), view = View().Rect();
    return {horizontal ? ToCover(inside.x + moved.x, inside.width, view.x, view.width, false) : 0,
            vertical ? ToCover(inside.y + moved.y, inside.height, view.y, view.height, true) : 0};
}

void ScrollView::MoveContent(Vector2 by) {
    if (!horizontal) by.x = 0;
    if (!vertical) by.y = 0;
    content->anchoredPosition = content->anchoredPosition + by;
}

Vector2 ScrollView::NormalizedPosition() const {
    if (!content) return {};
    const Rect inside = ContentRect(), view = View().Rect();
    const auto part = [](float hiddenBefore, float hidden, float whenAllIsSeen) {
        // With nothing to scroll, the result is the edge where ToCover() keeps small content: left
        // is 0 and top is 1. Otherwise it isn't clamped, so it leaves the range from 0 to 1 while
        // the content is beyond an end.
        return hidden > 0.01f ? hiddenBefore / hidden : whenAllIsSeen;
    };
    return {part(view.x - inside.x, inside.width - view.width, 0),
            part(view.y - inside.y, inside.height - view.height, 1)};
}

void ScrollView::SetNormalizedPosition(Vector2 position) {
    if (!content) return;
    const Rect inside = ContentRect(), view = View().Rect();
    const Vector2 hidden{std::max(0.0f, inside.width - view.width),
                         std::max(0.0f, inside.height - view.height)};
    // Aligns the bottom left corners first, then moves the content back by the hidden part. With
    // 200 units hidden, position 1 moves it by -200, which shows the right or top end.
    content->anchoredPosition = content->anchoredPosition + Vector2{view.x, view.y} -
                                Vector2{inside.x, inside.y} - hidden * position;
    StopMovement();
}

void ScrollView::SetHorizontalPosition(float position) {
    if (!content) return;
    // SetNormalizedPosition() changes both axes, so the other one is saved and put back.
    const float y = content->anchoredPosition.y;
    SetNormalizedPosition({position, 0});
    content->anchoredPosition.y = y;
}

void ScrollView::SetVerticalPosition(float position) {
    if (!content) return;
    const float x = content->anchoredPosition.x;
    SetNormalizedPosition({0, position});
    content->anchoredPosition.x = x;
}

// A press on a moving list stops it. It was not meant for the button that happens to be there.
bool ScrollView::OnMayDrag(const PointerEvent&) {
    constexpr float SlowSpeed = 100;  // players can aim at a button that moves more slowly
    constexpr float NearlyBack = 10;  // farther beyond its end, the content is still springing back
    // The speed has to be read before StopMovement() clears it.
    const bool isMoving =
        content && (Length(velocity_) > SlowSpeed || Length(Overstretch()) > NearlyBack);
    StopMovement();
    return isMoving;
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    if (!content) return;
    isDragged_ = true;
    // Measured in the viewport, because the content's own coordinates move along with the drag.
    dragStart_ = View().ScreenToLocal(event.position);
    contentStart_ = content->anchoredPosition;
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!content || !isDragged_) return;
    // Starts from the beginning of the drag each time, so that rounding and resistance don't add
    // up over the events.
    const Vector2 target = contentStart_ + View().ScreenToLocal(event.position) - dragStart_;
    Vector2 by = target - content->anchoredPosition;
    // Adding this stops the content exactly at its end. An elastic view then lets it go beyond by
    // the reduced distance, whose sign is opposite to that of `back`.
    const Vector2 back = Overstretch(by);
    by = by + back;
    if (movement == ScrollMovement::Elastic) {
        const Vector2 size = View().Size();
        by = by - Vector2{ElasticOffset(back.x, size.x), ElasticOffset(back.y, size.y)};
    }
    MoveContent(by);
}

void ScrollView::OnScroll(const PointerEvent& event) {
    if (!content) return;
    // Turning the wheel towards the player scrolls down, or right in a horizontal view.
    Vector2 by = event.delta * Vector2{wheelStep, -wheelStep};
    if (!vertical) by.x = event.delta.y * wheelStep;
    StopMovement();
    // The wheel stops at the ends even in an elastic view.
    MoveContent(by + Overstretch(by));
}

void ScrollView::OnLateFrame() {
    const float seconds = Clock::UnscaledDeltaTime();
    if (!content || seconds <= 0) return;
    if (isDragged_) {
        const Vector2 speed = (content->anchoredPosition - lastPosition_) * (1 / seconds);
        // Smooths the speed over several frames: a frame of 0.02 seconds contributes a fifth, and
        // one of 0.1 seconds or more replaces the old value.
        velocity_ = Lerp(velocity_, speed, Clamp01(seconds * 10));
        if (!inertia) velocity_ = {};
    } else {
        const Vector2 back = Overstretch();
        // The power makes the slowdown independent of the frame rate.
        const float remaining = std::pow(decelerationRate, seconds);
        const auto move = [&](float& speed, float overstretch) {
            if (std::abs(overstretch) > 0.1f) {
                speed = 0;
                // Covers a share of the way that depends on the time: about 63% after `elasticity`
                // seconds. The lower limit prevents a division by zero.
                return overstretch * (1 - std::exp(-seconds / std::max(elasticity, 0.001f)));
            }
            speed = std::abs(speed) < 1 ? 0 : speed * remaining;
            // An overstretch of 0.1 or less is removed at once, which ends the springing.
            return speed * seconds + overstretch;
        };
        Vector2 by{move(velocity_.x, back.x), move(velocity_.y, back.y)};
        // Cuts a glide off at the end. In an elastic view it may go beyond, and the next frame
        // springs it back.
        if (movement == ScrollMovement::Clamped) by = by + Overstretch(by);
        if (by != Vector2()) MoveContent(by);
    }
    lastPosition_ = content->anchoredPosition;
    const Vector2 now = NormalizedPosition();
    // The new value is stored before the listeners run.
    if (std::exchange(lastNormalized_, now) != now) onChanged.Call(now);
}

void ScrollView::OnDisabled() {
    isDragged_ = false;
    StopMovement();
}

COMPONENT(ScrollView);

}  // namespace engine
