// Shows the explanation of an item when the player clicks a button.
#pragma once

#include "engine/scene/component.h"
#include "engine/ui/button.h"

class UIItemPopupTool : public engine::Component {
  public:
    engine::Ref<engine::Button> ClickBtn;
    int ItemId = 0;

    // Sets the button that opens the explanation. Null: no button opens it.
    void SetItemPopupToolBtn(engine::Button* button);

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(UIItemPopupTool, (engine::Component), (ClickBtn, ItemId), (), ())

  private:
    void ListenForClicks();

    engine::Subscription clickListener_;
};
