// A thing and how many of it, in a frame that says its quality: the cell of rewards, shops and
// bags. The piece Cell draws it.
#pragma once

#include <functional>

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/controls/ui_control.h"

class UICommonAwardItem : public engine::BoundComponent, public IWidget {
  public:
    using ClickCallback = std::function<void(UICommonAwardItem& cell)>;

    int Id() const { return id_; }
    // Masked: it cannot be had any more. Without a number only the thing is seen.
    void Show(int itemId, std::int64_t itemNum, bool isMasked = false);
    void SetCompleteState(bool completed);
    void SetClickCallback(int id, ClickCallback onClick);

  private:
    NODES(engine::Image, rareBg, icon, completeImg);
    NODES(engine::Text, itemCount);
    NODES(engine::SceneObject, countPlate, maskGO);
    int id_ = 0;
};
