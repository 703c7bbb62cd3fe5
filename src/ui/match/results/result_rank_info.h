// What a duel did to one player's rank: the score counts up or down, and a new tier takes the place
// of the old one. The piece RankChange.
#pragma once

#include "engine/anim/animator.h"
#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class UIResultRankInfo : public engine::BoundComponent {
  public:
    static constexpr float Counting = 1.5f;  // seconds

    // The score after the duel, and by how much it changed.
    void SetItemInfo(int score, int sourceChange);

  private:
    void ShowAni(bool isRise);

    NODES(engine::Image, rankImageBefore, rankImageAfter, addResourceImage, reduceResourceImage);
    NODES(engine::Text, rankText, resourceText, addResourceText);
    NODES(engine::Animator, animator);
};
