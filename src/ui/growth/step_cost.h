// The coins and the material that a step takes, beside what the player has of them. The piece
// StepCost draws it.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/growth/next_step.h"

class StepCost : public engine::BoundComponent {
  public:
    // Not of the last row: nothing follows it.
    template <class Row>
    void Show(const NextStep<Row>& step) {
        Show(step.now->CoinNum, step.now->MaterialId, step.now->MaterialNum);
    }
    void Show(std::int64_t coins, int material, std::int64_t materials);

  private:
    NODES(engine::Text, coinText, materialText);
    NODES(engine::Image, materialIcon);
};
