// A number between two others, to look at or to drag.
#pragma once

#include <boost/describe/enum.hpp>

#include "engine/ui/bound_call.h"
#include "engine/ui/widget.h"

namespace engine {

enum class SliderDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

class Slider : public Widget, public DragHandler {
  public:
    float value = 0;
    float minValue = 0, maxValue = 1;  // a bar without a range is empty
    bool wholeNumbers = false;
    SliderDirection direction = SliderDirection::LeftToRight;
    // Within their parents, from whose one end to the other they go.
    Ref<Rectangle> fill, handle;
    Listeners<float> onChanged{*this};
    std::vector<BoundCall> calls;

    // The value as it counts: within the range, whole if it has to be.
    float Value() const;
    // As a finger does it: tells the listeners if that changes it.
    void SetValue(float wish);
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
