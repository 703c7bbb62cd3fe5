// Where a coach's stars can take him: his quality, the next one, and the keepsake that he leaves
// near the end. The piece CoachStars draws it.
#pragma once

#include "config/tables/coach_advance.h"
#include "data/growth/coachs_data.h"
#include "ui/growth/coach/coach_card.h"
#include "ui/growth/next_step.h"

NextStep<Configs::CoachAdvance> NextStar(const Share::CoachData& coach);

class CoachStars : public engine::BoundComponent {
  public:
    void Show(const Share::CoachData& coach);

  private:
    NODES(engine::SceneObject, AvalibleObj, ReceivedObj);
    NODES(CoachQualityBadge, PrevStar, NextStar, MaxStar);
    NODES(engine::Image, RewardRareBg, RewardIconImg);
    NODES(engine::Text, RewardText);
};
