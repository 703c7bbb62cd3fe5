// A thing and how many of it, in a frame that says its quality: the cell of rewards, shops and
// bags. The piece Cell draws it.
#pragma once

#include <functional>

#include "data/rewards/reward_item.h"
#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/controls/ui_control.h"

class UICommonAwardItem : public engine::BoundComponent, public IWidget {
  public:
    using ClickCallback = std::function<void(UICommonAwardItem& cell)>;

    int id = 0;

    void Show(const CommonAwardItem& item, bool maskFlag);
    void Show(int itemId, int itemNum);  // nothing changes for what no table knows
    void SetCompleteState(bool completed);
    // In place of the one before; it gets this cell.
    void SetClickCallback(int cellId, ClickCallback onClick);

  private:
    NODES(engine::Image, rareBg, icon, completeImg);
    NODES(engine::Text, itemCount);
    NODES(engine::SceneObject, maskGO);
};
