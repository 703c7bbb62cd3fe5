// What something costs, and whether the player has it. The piece PriceButton draws it.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/controls/ui_control.h"

class UIEquipMaterialCostItem : public engine::BoundComponent, public IWidget {
  public:
    // Of texts on night.
    std::string notEnoughColor = "#ff2a14", enoughColor = "#55c900";

    BOOST_DESCRIBE_CLASS(UIEquipMaterialCostItem, (engine::Component, IWidget),
                         (notEnoughColor, enoughColor), (), ())

  private:
    NODES(engine::Image, itemIcon);
    NODES(engine::Text, costText);
};
