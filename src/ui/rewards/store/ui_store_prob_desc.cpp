// The prizes of the random outfits, grouped by pool, with their drop rates.
#include "config/tables/prize_pool_conf.h"
#include "data/player_datas.h"
#include "data/rewards/shop_datas.h"
#include "ui/framework/lobby_page.h"
#include "ui/panels/rewards.h"
#include "ui/widgets/award_cells.h"

namespace {

class UIStoreProbPool : public engine::BoundComponent, public IWidget {
  public:
    // Lists the prizes in the order of the rows. The rows of a pool share one text, so if several
    // have a notice, the last one that isn't empty wins: "A", "" and "B" show "B".
    void RefreshShow(const std::vector<const Configs::PrizePoolConf*>& rows) {
        std::vector<CommonAwardItem> prizes;
        // Without this, a pool with no notice would keep the text that was there before.
        desc->text = "";
        for (const Configs::PrizePoolConf* row : rows) {
            prizes.push_back({row->RewardPropsId, row->RewardPropsQuantity});
            if (!row->PublicNotice.empty()) desc->text = row->PublicNotice;
        }
        cells_.Show(*awardItem, *awardParent, prizes);
    }

  private:
    NODES(engine::Text, desc);
    NODES(engine::SceneObject, awardParent, awardItem);

    AwardCells cells_;
};
COMPONENT(UIStoreProbPool);

struct UIStoreProbDescProperties : UIViewProperties {
    NODES(engine::Button, closeBtn, maskCloseBtn);
    NODES(engine::SceneObject, probPoolParent, probPoolPrefab);
};

class UIStoreProbDescPanel : public LobbyWindow<UIStoreProbDesc, UIStoreProbDescProperties> {
    void Bind() override { CloseOnClick(Nodes().closeBtn, Nodes().maskCloseBtn); }
    void Internal_Initialize() override {
        // A reference, not a copy: the blocks read the rows straight from the shop data while
        // Show() runs.
        const auto& pools = Datas().shopDatas->prizePoolDict;
        // Moves along with the blocks, as the callback ignores its index. This needs one call per
        // pool: a further call would read past the end.
        auto pool = pools.begin();
        pools_.Show(*Nodes().probPoolPrefab, *Nodes().probPoolParent, pools.size(),
                    [&](UIStoreProbPool& block, int) { block.RefreshShow((pool++)->second); });
    }

    Copies<UIStoreProbPool> pools_;
};
PANEL(UIStoreProbDescPanel);

}  // namespace
