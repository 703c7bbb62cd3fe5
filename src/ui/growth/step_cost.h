// Shows the coins and the material that an improvement costs, and how many the player has. Its
// template is pieces/StepCost.prefab.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/growth/next_step.h"

class StepCost : public engine::BoundComponent {
  public:
    // `step.IsLast()` must be false.
    template <class Row>
    void Show(const NextStep<Row>& step) {
        Show(step.now->CoinNum, step.now->MaterialId, step.now->MaterialNum);
    }
    void Show(std::int64_t coins, int material, std::int64_t materials);

  private:
    NODES(engine::Text, coinText, materialText);
    NODES(engine::Image, materialIcon);
};
