// Progress bars that fill from the left.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/controls/ui_control.h"

// An image for bars of any length: only its middle is stretched, so that its ends keep their shape.
class UIProgressImage : public engine::Image {
  public:
    float SlicedPart() const override { return engine::Clamp01(fillAmount); }
    BOOST_DESCRIBE_CLASS(UIProgressImage, (engine::Image), (), (), ())
};

// Shows a value from 0 to 1 as a bar and as a percentage.
class UIProgressbar : public UIRect {
  public:
    engine::Ref<engine::Image> m_Fill;  // an image of the type Sliced or Filled
    engine::Ref<engine::Text> m_progress;
    std::string formatter = "加载进度 ({0} %)";

    float Value() const { return value_; }
    void SetValue(float value);
    BOOST_DESCRIBE_CLASS(UIProgressbar, (UIRect), (m_Fill, m_progress, formatter, SetValue), (), ())

  private:
    float value_ = 0;
};
