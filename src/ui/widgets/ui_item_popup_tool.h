// Explains a thing when its picture is tapped: beside any button, with the thing's id.
#pragma once

#include "engine/scene/component.h"
#include "engine/ui/button.h"

class UIItemPopupTool : public engine::Component {
  public:
    engine::Ref<engine::Button> ClickBtn;
    int ItemId = 0;

    // Null: taps are no longer heard.
    void SetItemPopupToolBtn(engine::Button* button);

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(UIItemPopupTool, (engine::Component), (ClickBtn, ItemId), (), ())

  private:
    void Hear();

    engine::Subscription taps_;
};
