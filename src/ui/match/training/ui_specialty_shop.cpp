// The shop where the player pays with exchange vouchers, which are won in drills.
#include "config/tables/item_conf.h"
#include "core/events/player_events.h"
#include "core/events/reward_events.h"
#include "core/texts/language_client_manager.h"
#include "data/items_data.h"
#include "data/match/specialty_helper.h"
#include "data/player_datas.h"
#include "data/rewards/shop_datas.h"
#include "data/unit_helper.h"
#include "gameserver/share.pb.h"
#include "gameserver/shop.pb.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/lobby_page.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/rewards.h"
#include "ui/widgets/ui_store_common_item.h"

namespace {

// Lists the goods of the drill shop, shows the voucher balance and handles purchases. The opener
// passes the server's shop data to ShowShop, which copies the goods and creates a cell for each.
// From then on an index means the same item in goods_ and cells_, and both purchases and the daily
// update go through Replace to keep the two in step. The balance is drawn again when item counts
// change and after a sale.
struct UISpecialtyShopProperties : UIViewProperties {
    NODES(engine::Button, closeBtn, descBtn);
    NODES(engine::Text, currencyNum);
    NODES(engine::SceneObject, shopList, goodItem);
};

class UISpecialtyShopPanel : public LobbyPage<UISpecialtyShop, UISpecialtyShopProperties> {
  public:
    void ShowShop(const Share::ShopData& shop) {
        // The copy must be made before the cells are created, because filling a cell reads goods_
        // at the same index.
        goods_.assign(shop.goods().begin(), shop.goods().end());
        cells_.Show(*Nodes().goodItem, *Nodes().shopList, goods_.size(),
                    [this](UIStoreCommonItem&, int i) { ShowGoods(i); });
        ShowCurrency();
    }

  private:
    void Bind() override {
        CloseOnClick(Nodes().closeBtn);
        BindingClick(Nodes().descBtn, Sfx::General, [] {
            UISomethingDesc::Open([] {
                UISomethingDesc::Show(
                    LanguageClientManager::GetInstance().GetText("functional_description"),
                    "specialized_training_shop");
            });
        });
    }
    void Internal_Initialize() override {
        Listen(EventsDef::ON_SYNC_ITEM_COUNT, &UISpecialtyShopPanel::ShowCurrency);
        Listen(EventsDef::ON_NEW_DAY, &UISpecialtyShopPanel::AskForGoods);
    }
    void AskForGoods() {
        std::vector<int> ids;
        for (const Share::GoodsGrid& goods : goods_) ids.push_back(goods.goodsid());
        Datas().shopDatas->GetGoodsData(
            ids, [this, life = WhileOpen()](const Shop::GetGoodsDataRsp& response) {
                // The panel may have closed while the request was under way, so nothing of it may
                // be touched before this check.
                if (life.Ended()) return;
                // Matches by id and not by position, so the reply may be in another order or leave
                // goods out; those keep their old data. If an id appears in several cells, each of
                // them is updated.
                for (const Share::GoodsGrid& goods : response.goods())
                    for (int i = 0; i < cells_.Count(); ++i)
                        if (goods_[i].goodsid() == goods.goodsid()) Replace(i, goods);
            });
    }
    void ShowCurrency() {
        Nodes().currencyNum->text =
            UnitHelper::ShortCount(Datas().itemDatas->GetItemCount(ItemConfManager::voucherID));
    }

    void Replace(int index, const Share::GoodsGrid& goods) {
        goods_[index] = goods;
        ShowGoods(index);
    }
    void ShowGoods(int index) {
        UIStoreCommonItem& cell = cells_[index];
        cell.Show(goods_[index]);
        cell.ShowDiscount(goods_[index]);
        // Assigned rather than added, so drawing a cell again doesn't pile up handlers. The index
        // is captured instead of the goods, so a click sells what the cell holds at that moment.
        cell.BuyBtnClick = [this, index] { Sell(index); };
    }
    void Sell(int index) {
        // Receives the goods as they are after the purchase and puts them into the same cell.
        const auto sold = [this, index, life = WhileOpen()](const Share::GoodsGrid& next) {
            if (life.Ended()) return;
            Replace(index, next);
            ShowCurrency();
        };
        // Takes a copy of the goods, so the dialog shows what was clicked even if a daily update
        // replaces the entry before it opens.
        UICommonBuy::Open([goods = goods_[index], sold] { UICommonBuy::Show(goods, sold); });
    }

    std::vector<Share::GoodsGrid> goods_;
    Copies<UIStoreCommonItem> cells_;
};
PANEL(UISpecialtyShopPanel, ShowShop);

}  // namespace
