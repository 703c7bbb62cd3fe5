// A button with several faces, of which it shows one.
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "ui/framework/controls/ui_control.h"

class UISelectBtn : public engine::Component, public IWidget {
  public:
    std::vector<engine::AssetRef<engine::Sprite>> imgs;
    engine::Ref<engine::Button> button;  // none: that of the same object
    engine::Ref<engine::Image> curImg;   // the same

    int Index() const { return index_; }
    void SetIndex(int index);

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(UISelectBtn, (engine::Component, IWidget),
                         (imgs, button, curImg, SetIndex), (), ())

  private:
    void Show();

    int index_ = 0;
};
