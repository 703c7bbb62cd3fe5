// Shows one of the player's attributes as a bar. A long press on its icon opens an explanation.
#pragma once

#include "config/tables/enums.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "ui/framework/controls/long_press_button.h"
#include "ui/framework/controls/ui_control.h"

class UIProgress : public engine::Component, public IWidget {
  public:
    void InitType(Configs::Attribute attr) { curAttr_ = attr; }
    void UpdateValue(int cur, int max);

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(UIProgress, (engine::Component, IWidget), (), (), ())

  private:
    void Explain();

    // Components of the child nodes "Slider", "data" and "icon".
    engine::Ref<engine::Slider> progress_;
    engine::Ref<engine::Text> valueText_;
    engine::Ref<LongPressButton> icon_;
    Configs::Attribute curAttr_{};
};
