// A button with several images, of which it shows one.
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "ui/framework/controls/ui_control.h"

class UISelectBtn : public engine::Component, public IWidget {
  public:
    std::vector<engine::AssetRef<engine::Sprite>> imgs;
    engine::Ref<engine::Button> button;  // null: the button of this node
    engine::Ref<engine::Image> curImg;   // null: the image of this node

    int Index() const { return index_; }
    void SetIndex(int index);

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(UISelectBtn, (engine::Component, IWidget),
                         (imgs, button, curImg, SetIndex), (), ())

  private:
    void Show();

    int index_ = 0;
};
