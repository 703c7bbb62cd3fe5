// The players on a leaderboard: the first three on their steps, all others in the rows of a list,
// which arrive page by page while somebody looks at them.
#pragma once

#include "data/match/rank_data.h"
#include "engine/scene/bound_nodes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/grid_collection.h"
#include "ui/widgets/player_head_item.h"
#include "ui/widgets/player_title_item.h"

// A place on a leaderboard. Indices begin at 0.
struct RankUIItemData {
    int index = 0;
    RankData::RankType rankType{};
};

// Who it is, and how much he has won.
class RankPlayer : public engine::BoundComponent {
  protected:
    static bool IsSelf(const RankData::RankItem& player);
    void ShowPlayer(const RankData::RankItem& player);

  private:
    NODES(PlayerHeadItem, head);
    NODES(engine::Text, playerName, scoreText);
    NODES(PlayerTitleItem, titleItem);
};

class UIRankTopItem : public RankPlayer {
  public:
    void ShowData(const RankData::RankItem& player) { ShowPlayer(player); }
};

class UIRankListItem : public RankPlayer {
  public:
    engine::Color BGColor, BGSelfColor, HeadColor, HeadSelfColor;
    engine::Color UpColor, DownColor;  // of what changed since yesterday

    // Unseen until the server has said who stands there.
    void ShowData(const RankUIItemData& place);
    void ShowData(const RankData::RankItem& player, RankData::RankType rankType);

    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(UIRankListItem, (engine::Component),
                         (BGColor, BGSelfColor, HeadColor, HeadSelfColor, UpColor, DownColor), (),
                         ())

  private:
    void ShowKind(RankData::RankType rankType);
    void ShowAwaited();
    void ShowChange(const RankData::RankItem& player);

    NODES(engine::Text, rankIndexText, compareText);
    NODES(engine::SceneObject, scoreGO, winGO);
    NODES(engine::Image, BGImg, HeadImg);
    NODES(engine::CanvasGroup, canvasGroup);

    RankUIItemData data_;
    bool isAwaited_ = false;
    float retryIn_ = 0;
};

// A short row in the colours of its place.
class UIPlayerRankItem : public RankPlayer {
  public:
    engine::Color color_self, color_common;
    std::vector<engine::Color> color_ranks;  // of the first places

    void ShowData(const RankData::RankItem& player);
    BOOST_DESCRIBE_CLASS(UIPlayerRankItem, (engine::Component),
                         (color_self, color_common, color_ranks), (), ())

  private:
    NODES(engine::Image, rankBg);
    NODES(engine::Text, rankIndex);
};

// The places from the fourth on, in a grid.
class RankPlaces {
  public:
    void Bind(UIGridLayout& list, UIRankListItem& row);
    // That many places there are. Whoever reads stays where he is.
    void Show(RankData::RankType rankType, int total);
    void Restart() { list_->Restart(); }

  private:
    engine::Ref<UIGridLayout> list_;
    GridCollection<UIRankListItem, RankUIItemData> rows_;
};
