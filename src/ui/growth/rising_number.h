// A number that runs to its new value when it grows before the player's eyes.
//
//   power_.Show(*Nodes().PowerText, sum);
#pragma once

#include "engine/anim/tween_values.h"
#include "engine/ui/text.h"

class RisingNumber {
  public:
    void Show(engine::Text& text, int value) {
        if (value_ == value) return;
        run_.Kill();
        const auto show = [&text](int now) { text.text = std::to_string(now); };
        constexpr float Seconds = 0.5f;
        if (value_ && value > *value_)
            run_ = TweenNumber(&text, *value_, value, Seconds, show).Eased(engine::Ease::InOutQuad);
        else
            show(value);
        value_ = value;
    }
    // The next value is there at once.
    void Forget() { value_.reset(); }

  private:
    std::optional<int> value_;
    engine::Tween run_;
};
