// Shows a coach's current and next quality, and the keepsake that the coach gives at a high
// quality. Its template is pieces/CoachStars.prefab.
#pragma once

#include "config/tables/coach_advance.h"
#include "data/growth/coachs_data.h"
#include "ui/growth/coach/coach_card.h"
#include "ui/growth/next_upgrade.h"

NextUpgrade<Configs::CoachAdvance> NextStar(const CoachData& coach);

class CoachStars : public engine::BoundComponent {
  public:
    void Show(const CoachData& coach);

  private:
    NODES(engine::SceneObject, AvalibleObj, ReceivedObj);
    NODES(CoachQualityBadge, PrevStar, NextStar, MaxStar);
    NODES(engine::Image, RewardRareBg, RewardIconImg);
    NODES(engine::Text, RewardText);
};
