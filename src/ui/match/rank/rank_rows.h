// The players on a leaderboard. The first three have a podium, the others are rows of a list, which
// are loaded when they become visible.
#pragma once

#include "data/match/rank_data.h"
#include "engine/scene/bound_nodes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/grid_collection.h"
#include "ui/widgets/player_head_item.h"
#include "ui/widgets/player_title_item.h"

// A place on a leaderboard. `index` starts at 0.
struct RankUIItemData {
    int index = 0;
    RankData::RankType rankType{};
};

// A player's name, avatar, title and score.
class RankPlayer : public engine::BoundComponent {
  protected:
    static bool IsSelf(const RankData::RankItem& player);
    void ShowPlayer(const RankData::RankItem& player);

    NODES(engine::Text, playerName, scoreText);

  private:
    NODES(PlayerHeadItem, head);
    NODES(PlayerTitleItem, titleItem);
};

class UIRankTopItem : public RankPlayer {
  public:
    void ShowData(const RankData::RankItem& player) { ShowPlayer(player); }
    // Shows no name and no score, until the server has sent the leaderboard.
    void ShowLoading();
};

class UIRankListItem : public RankPlayer {
  public:
    engine::Color BGColor, BGSelfColor, HeadColor, HeadSelfColor;
    // Colours of the text that compares the rank with yesterday's: for a better and a worse rank.
    engine::Color UpColor, DownColor;

    // The row is invisible until the server has sent the player at this place.
    void ShowData(const RankUIItemData& data);
    void ShowData(const RankData::RankItem& player, RankData::RankType rankType);

    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(UIRankListItem, (engine::Component),
                         (BGColor, BGSelfColor, HeadColor, HeadSelfColor, UpColor, DownColor), (),
                         ())

  private:
    void ShowWhenLoaded();
    void ShowChange(const RankData::RankItem& player);

    NODES(engine::Text, rankIndexText, compareText);
    NODES(engine::SceneObject, scoreGO, winGO);
    NODES(engine::Image, BGImg, HeadImg);
    NODES(engine::CanvasGroup, canvasGroup);

    RankUIItemData data_;
    bool isLoading_ = false;
    float retryIn_ = 0;
};

// A player on the leaderboard, as a short row whose colour depends on the rank.
class UIPlayerRankItem : public RankPlayer {
  public:
    engine::Color color_self, color_common;
    std::vector<engine::Color> color_ranks;  // background colours of the first ranks

    void ShowData(const RankData::RankItem& player);
    BOOST_DESCRIBE_CLASS(UIPlayerRankItem, (engine::Component),
                         (color_self, color_common, color_ranks), (), ())

  private:
    NODES(engine::Image, rankBg);
    NODES(engine::Text, rankIndex);
};

// The list of the players from the fourth place on.
class LeaderboardRows {
  public:
    void Bind(UIGridLayout& list, UIRankListItem& row);
    // `total` is the number of players, including the first three. Keeps the scroll position.
    void Show(RankData::RankType rankType, int total);
    void Restart() { list_->Restart(); }

  private:
    engine::Ref<UIGridLayout> list_;
    GridCollection<UIRankListItem, RankUIItemData> rows_;
};
