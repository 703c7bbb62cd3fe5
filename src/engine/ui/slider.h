// A slider or a progress bar: shows a number within a range, which the player can drag.
#pragma once

#include <boost/describe/enum.hpp>

#include "engine/ui/bound_call.h"
#include "engine/ui/widget.h"

namespace engine {

enum class SliderDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

class Slider : public Widget, public DragHandler {
  public:
    float value = 0;
    float minValue = 0, maxValue = 1;  // if both are equal, the slider is shown empty
    bool wholeNumbers = false;
    SliderDirection direction = SliderDirection::LeftToRight;
    // Optional children that show the value. The fill ends at the value, and the handle is placed
    // there.
    Ref<Rectangle> fill, handle;
    Listeners<float> onChanged{*this};
    std::vector<BoundCall> calls;

    // Returns the value, clamped to the range and rounded if wholeNumbers is set.
    float Value() const;
    // Sets the value and calls the listeners if it has changed.
    void SetValue(float newValue);
    float NormalizedValue() const;  // 0 to 1

    void Show() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    BOOST_DESCRIBE_CLASS(Slider, (Widget),
                         (value, minValue, maxValue, wholeNumbers, direction, fill, handle, calls,
                          SetValue),
                         (), ())

  private:
    void Follow(const PointerEvent& event);
    bool IsVertical() const { return direction >= SliderDirection::BottomToTop; }
    bool IsReversed() const {
        return direction == SliderDirection::RightToLeft ||
               direction == SliderDirection::TopToBottom;
    }
};
BOOST_DESCRIBE_ENUM(SliderDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

}  // namespace engine
