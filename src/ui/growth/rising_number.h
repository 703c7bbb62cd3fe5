// A number on the screen that counts up to its new value when it grows.
//
//   power_.Show(*Nodes().PowerText, sum);
//   gain_.Show(*Nodes().GainText, bonus, "+", "%");
#pragma once

#include "engine/anim/tween_values.h"
#include "engine/ui/text.h"

class RisingNumber {
  public:
    void Show(engine::Text& text, int value, const std::string& before = "",
              const std::string& after = "") {
        if (value_ == value && run_.IsActive()) return;  // already counting to it
        run_.Kill();
        const auto show = [&text, before, after](int now) {
            text.text = before + std::to_string(now) + after;
        };
        constexpr float Seconds = 0.5f;
        if (value_ && value > *value_)
            run_ = TweenNumber(&text, *value_, value, Seconds, show).Eased(engine::Ease::InOutQuad);
        else
            show(value);
        value_ = value;
    }
    // The next value is shown without counting.
    void Forget() { value_.reset(); }

  private:
    std::optional<int> value_;
    engine::Tween run_;
};
