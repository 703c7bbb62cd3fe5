// Shows the coins and the material that an improvement costs, and how many the player has. Its
// template is pieces/UpgradeCost.prefab.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/growth/next_upgrade.h"

class UpgradeCost : public engine::BoundComponent {
  public:
    // `upgrade.IsLast()` must be false.
    template <class Row>
    void Show(const NextUpgrade<Row>& upgrade) {
        Show(upgrade.now->CoinNum, upgrade.now->MaterialId, upgrade.now->MaterialNum);
    }
    void Show(std::int64_t coins, int material, std::int64_t materials);

  private:
    NODES(engine::Text, coinText, materialText);
    NODES(engine::Image, materialIcon);
};
