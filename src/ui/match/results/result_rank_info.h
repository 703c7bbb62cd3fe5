// Shows how a duel has changed a player's rank: the score counts to its new value, and a new tier
// replaces the old one. Its template is pieces/RankChange.prefab.
#pragma once

#include "engine/anim/animator.h"
#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class UIResultRankInfo : public engine::BoundComponent {
  public:
    static constexpr float CountSeconds = 1.5f;

    // `score` is the score after the duel, `sourceChange` is the difference to the previous one.
    void SetItemInfo(int score, int sourceChange);

  private:
    void ShowAni(bool isRise);

    NODES(engine::Image, rankImageBefore, rankImageAfter, addResourceImage, reduceResourceImage);
    NODES(engine::Text, rankText, resourceText, addResourceText);
    NODES(engine::Animator, animator);
};
