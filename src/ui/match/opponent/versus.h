// The page before a match. Shows both players and compares their attributes. Its template is
// pieces/VersusPage.prefab.
#pragma once

#include "config/tables/enums.h"
#include "engine/scene/bound_nodes.h"
#include "engine/tasks/task.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/copies.h"
#include "ui/match/opponent/ui_match_vs_tip_item.h"
#include "ui/widgets/player_head_item.h"
#include "ui/widgets/player_title_item.h"

struct ActorInfo;

// A player's name, avatar and rank.
class UIPlayerMatchItem : public engine::BoundComponent {
  public:
    void ShowSelf();
    void ShowRobotData(const std::string& name, const std::string& avatarUrl, int score);

  private:
    void ShowRank(const std::string& name, int score);

    NODES(engine::Text, nameText, rankName);
    NODES(PlayerHeadItem, headItem);
    NODES(engine::SceneObject, rankPlate);
    NODES(engine::Image, rankIcon);
};

// Calls `show` with 0, then with 1, 2 and so on up to `count`, at short intervals. Stops when
// `life` ends.
engine::Task<> RevealOneByOne(std::size_t count, std::function<void(std::size_t shown)> show,
                              engine::Life life);

class Versus : public engine::BoundComponent {
  public:
    static constexpr float Seconds = 3.5f;  // how long the page is shown
    static constexpr Configs::Attribute Attributes[] = {
        Configs::Attribute::AttributeStamina, Configs::Attribute::AttributePower,
        Configs::Attribute::AttributeEndurance, Configs::Attribute::AttributeMove,
        Configs::Attribute::AttributeReaction};

    // Shows the attributes one after another. Stops when `life` ends.
    void Show(const ActorInfo& rival, const engine::Life& life);

  private:
    NODES(UIPlayerMatchItem, MyMatchInfo, OtherMatchInfo);
    NODES(PlayerTitleItem, myTitleItem, otherTitleItem);
    NODES(engine::SceneObject, MatchGroupParent, matchvstip);

    Copies<UIMatchVSTipItem> rows_;
};
