// A number on the screen that counts up to its new value when it grows.
//
//   power_.Show(*Nodes().PowerText, sum);
//   gain_.Show(*Nodes().GainText, bonus, "+", "%");
#pragma once

#include "engine/anim/tween_values.h"
#include "engine/ui/text.h"

class RisingNumber {
  public:
    void Show(engine::Text& text, int value, const std::string& prefix = "",
              const std::string& suffix = "") {
        // The text is already counting to this value.
        if (value_ == value && tween_.IsActive()) return;
        tween_.Kill();
        const auto show = [&text, prefix, suffix](int now) {
            text.text = prefix + std::to_string(now) + suffix;
        };
        constexpr float Seconds = 0.5f;
        if (value_ && value > *value_)
            tween_ =
                TweenNumber(&text, *value_, value, Seconds, show).Eased(engine::Ease::InOutQuad);
        else
            show(value);
        value_ = value;
    }
    // Call this before Show() to show the next value at once, without counting.
    void Reset() { value_.reset(); }

  private:
    std::optional<int> value_;
    engine::Tween tween_;
};
