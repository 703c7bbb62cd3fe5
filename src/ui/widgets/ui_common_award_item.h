// An item with its count, in a frame that shows its quality, for rewards, shops and bags. Add it to
// a panel's template with `use Cell`.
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
    void Show(int itemId, int itemNum);  // does nothing if the item is unknown
    void SetCompleteState(bool completed);
    // Sets the function to call when the player taps this item. `cellId` is stored in `id`, so that
    // the function can find out which cell was tapped.
    void SetClickCallback(int cellId, ClickCallback onClick);

  private:
    NODES(engine::Image, rareBg, icon, completeImg);
    NODES(engine::Text, itemCount);
    NODES(engine::SceneObject, maskGO);
};
