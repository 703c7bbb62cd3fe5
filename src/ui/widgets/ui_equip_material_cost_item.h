// What something costs, and whether the player has it. The piece PriceButton draws it.
//
//   canBuy = cost->ShowCostData(price.id(), price.num(), "x");
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/controls/ui_control.h"

class UIEquipMaterialCostItem : public engine::BoundComponent, public IWidget {
  public:
    // Of how much the player has: they are read on night.
    std::string notEnoughColor = "#ff2a14", enoughColor = "#55c900";

    // Each says whether the player has enough. "3/10"
    bool ShowCostAndHaveData(int costID, std::int64_t costCount);
    // "x10"; without a thing or a number nothing changes, and it is free.
    bool ShowCostData(int costID, std::int64_t costCount, const std::string& commonSymbol);
    // The same, coloured when it is not enough.
    bool ShowCostDataCol(int costID, std::int64_t costCount, const std::string& commonSymbol);

    BOOST_DESCRIBE_CLASS(UIEquipMaterialCostItem, (engine::Component, IWidget),
                         (notEnoughColor, enoughColor), (), ())

  private:
    bool Show(int costID, std::int64_t costCount, const std::string& commonSymbol, bool isColored);

    NODES(engine::Image, itemIcon);
    NODES(engine::Text, costText);
};
