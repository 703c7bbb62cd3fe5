// The title that a player earns on a leaderboard. Shown above the character in the lobby, and among
// the rewards of the leaderboards.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace Configs {
struct Title;
}

class UIRankTitleItem : public engine::BoundComponent {
  public:
    void ShowRewardData(const Configs::Title& title, const std::string& text, int rankType);
    void ShowSelfData();  // shows the player's own title, or hides the node if there is none
    void SetTextSize(int rankType, bool isRewardShow);

  private:
    void ShowIcon(int titleId);

    NODES(engine::Text, titleText);
    NODES(engine::Image, titleIcon);
};
