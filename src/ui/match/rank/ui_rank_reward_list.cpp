// The rewards for the ranks on each leaderboard at the end of a season.
#include "config/tables/item_conf.h"
#include "config/tables/pvp_rank_reward.h"
#include "config/tables/title.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/scene/component_type.h"
#include "gameserver/share.pb.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"
#include "ui/widgets/award_cells.h"
#include "ui/widgets/tabs.h"
#include "ui/widgets/ui_rank_title_item.h"

namespace {

using Configs::PvpRankReward;

// One row of a leaderboard's rewards: the places, a medal, the items and, if there is one, the
// title.
class UIRankPvPItem : public engine::BoundComponent {
  public:
    // If `region` is empty, the text says "the whole province" or "the whole city".
    void ShowData(const PvpRankReward& row, const std::string& region) {
        // Places 5 to 5 are shown as "5", places 4 to 10 as "4-10".
        const bool isOnePlace = row.MinRank == row.MaxRank;
        rankName->text = isOnePlace ? std::to_string(row.MinRank)
                                    : fmt::format("{}-{}", row.MinRank, row.MaxRank);
        // Only MinRank decides, so a row for places 2 to 3 would show the icon of place 2, and a
        // row for 4 to 10 shows none.
        const bool hasMedal = row.MinRank < 4;
        rankImg->Object().SetActive(hasMedal);
        if (hasMedal) UIMgr::SetSprite(*rankImg, RankData::GetRankRewardIcon(row.MinRank));
        ShowItems(row);

        // Null if the row earns no title. The title is then hidden, and its text isn't built.
        const Configs::Title* const title = RankData::GetRankTitleByPvPRewardTitle(row.GloryTitle);
        titleItem->Object().SetActive(title != nullptr);
        if (title)
            titleItem->ShowRewardData(*title, TextOf(row, region), static_cast<int>(row.RankType));
    }

  private:
    // Returns the text on a title: the places that earn it. Titles for a single place in the nation
    // have none.
    static std::string TextOf(const PvpRankReward& row, const std::string& region) {
        const bool isOfNation = row.RankType == Configs::RankType::RankTypeCountry;
        const bool isOnePlace = row.MinRank == row.MaxRank;
        if (isOfNation && isOnePlace) return "";
        // A single place is passed as itself, a range as 0 with its bounds in the last two
        // arguments. Place 5 gives 5, 5, 5 and places 4 to 10 give 0, 4, 10.
        const std::string place = RankData::GetPvPRewardTitleText(static_cast<int>(row.RankType),
                                                                  isOnePlace ? row.MinRank : 0,
                                                                  region, row.MinRank, row.MaxRank);
        // Only rows of the nation get this prefix. The other rows receive their region through the
        // argument above.
        return isOfNation ? "全国第" + place : place;
    }
    void ShowItems(const PvpRankReward& row) {
        std::vector<CommonAwardItem> items;
        // The table has a fixed set of columns for items. Columns without an id are left out, so
        // an unused one between two others leaves no empty cell. The first pair gives the list its
        // type, which lets the others be written as plain braces.
        for (const auto& [id, count] : {std::pair(row.Item1Id, row.Item1Num),
                                        {row.Item2Id, row.Item2Num},
                                        {row.Item3Id, row.Item3Num},
                                        {row.Item4Id, row.Item4Num},
                                        {row.Item5Id, row.Item5Num}})
            if (id > 0) items.push_back({id, count});
        items_.Show(*reward, *rewards, items);
    }

    NODES(engine::Text, rankName);
    NODES(engine::Image, rankImg);
    NODES(engine::SceneObject, rewards, reward);
    NODES(UIRankTitleItem, titleItem);
    AwardCells items_;
};
COMPONENT(UIRankPvPItem);

// The rewards of one leaderboard. The nation, the province and the city each have one, and they
// differ only in the rows and the name that they are given.
class RankRewards : public engine::BoundComponent {
  public:
    void Show(const std::vector<const PvpRankReward*>& rows, const std::string& name) {
        // An empty name keeps the text that is already there. The nation relies on this, and so
        // does a city that isn't known.
        if (!name.empty()) region->text = name;
        // The copies of `place` go below this component's own object. Each one also gets the name,
        // for the text on its title.
        rows_.Show(place->Object(), Object(), rows.size(),
                   [&](UIRankPvPItem& row, int i) { row.ShowData(*rows[i], name); });
    }

  private:
    NODES(engine::Text, region);
    NODES(UIRankPvPItem, place);
    Copies<UIRankPvPItem> rows_;
};
COMPONENT(RankRewards);

struct UIRankRewardListProperties : UIViewProperties {
    NODES(engine::Button, btnMask, closeBtn, BtnDesc, btnDescMask);
    NODES(Tabs, pages);
    NODES(RankRewards, SVCountry, SVProvince, SVCity);
    NODES(engine::SceneObject, DescPanel);
};

// Shows lists that rankData already holds, so it sends no requests and needs no events.
class UIRankRewardListPanel : public LobbyWindow<UIRankRewardList, UIRankRewardListProperties> {
    void Bind() override {
        UIRankRewardListProperties& nodes = Nodes();
        // The close button and the mask behind the window do the same. The loop takes pointers so
        // that the nodes aren't copied.
        for (const auto* button : {&nodes.closeBtn, &nodes.btnMask})
            BindingClick(*button, Sfx::Back, [this] { Destroy(); });
        BindingClick(nodes.BtnDesc, Sfx::General, [this] { Nodes().DescPanel->SetActive(true); });
        BindingClick(nodes.btnDescMask, Sfx::Back, [this] { Nodes().DescPanel->SetActive(false); });
        // Only page 0 can be shown. Any choice moves the selection back to it and tells the player
        // that the rest is still being made.
        nodes.pages->onChosen.Add(GetLife(), [this](int) {
            Nodes().pages->Choose(0);
            UITips::Show("功能制作中，敬请期待");
        });
    }
    void Internal_Initialize() override {
        UIRankRewardListProperties& nodes = Nodes();
        const PlayerDatas& datas = Datas();
        const RankData& ranks = *datas.rankData;
        const auto& known = datas.userData->regionData;
        // The region may be unknown. The empty one used instead has equal names for province and
        // city, both "", so the province is hidden below and the city keeps its general text.
        const Share::RegionData region = known ? *known : Share::RegionData();
        // The description starts hidden, and BtnDesc opens it.
        nodes.DescPanel->SetActive(false);
        nodes.SVCountry->Show(ranks.listRankRewardCountry, "");
        nodes.SVCity->Show(ranks.listRankRewardCity, region.city());
        // Some cities are provinces too. They have only one leaderboard for both.
        const bool hasProvince = region.province() != region.city();
        nodes.SVProvince->Object().SetActive(hasProvince);
        if (hasProvince) nodes.SVProvince->Show(ranks.listRankRewardProvince, region.province());
    }
};
PANEL(UIRankRewardListPanel);

}  // namespace
