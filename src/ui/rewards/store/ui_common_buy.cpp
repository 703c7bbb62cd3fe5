// Buys several of the same goods at once. The first ones may be cheaper, and only goods of the same
// price are sold together.
#include "config/goods_price.h"
#include "config/tables/item_conf.h"
#include "config/tables/shop_goods.h"
#include "core/events/reward_events.h"
#include "data/item_helper.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/player_datas.h"
#include "data/rewards/shop_datas.h"
#include "gameserver/shop.pb.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"
#include "ui/widgets/award_cells.h"

namespace {

using Configs::GoodsPrice;

struct UICommonBuyProperties : UIViewProperties {
    NODES(engine::Button, closeBtn, reduceBtn, addBtn, maxBtn, buyBtn);
    NODES(UICommonAwardItem, itemInfo);
    NODES(engine::Text, itemName, limitBuyNum, buyNumText, currencyNum, discountNum);
    NODES(engine::Image, currencyImage);
    NODES(engine::SceneObject, discount);
};

class UICommonBuyPanel : public LobbyWindow<UICommonBuy, UICommonBuyProperties> {
  public:
    using Bought = std::function<void(const Share::GoodsGrid&)>;

    // Also runs again while the panel is open, from ShowNewPrice(). goodsInfo_ must be set first
    // because Row() and Price() read the goods id and the buy times from it. Without a row or an
    // item, the method returns before the first Price(), which needs a row.
    void Show(const Share::GoodsGrid& goods, Bought bought) {
        goodsInfo_ = goods;
        bought_ = std::move(bought);
        buyNum_ = 1;
        const Configs::ShopGoods* const row = Row();
        const Configs::ItemConf* const item =
            row ? ItemConfManager::Get(row->RewardItemId) : nullptr;
        if (!item) return;
        ShowAward(*Nodes().itemInfo, {item->Id, row->RewardItemCount});
        Nodes().itemName->text = ItemHelper::GetItemName(item->Id);
        Nodes().limitBuyNum->text = fmt::format("当前折扣剩余购买次数:{}", Price().Limit());
        UIMgr::SetSprite(*Nodes().currencyImage, ItemsData::GetPropIconPath(row->ConsumeItemId));
        ShowCount(1);
    }

  private:
    void Bind() override {
        CloseOnClick(Nodes().closeBtn);
        BindingClick(Nodes().reduceBtn, [this] {
            // Needs no check of Row(): without a row, the number stays at the 1 that Show() set,
            // so this only shows the message.
            buyNum_ < 2 ? UITips::Show("已经是最少购买次数") : ShowCount(buyNum_ - 1);
        });
        BindingClick(Nodes().addBtn, [this] { Raise(buyNum_ + 1); });
        // Price() dereferences Row(), so the limit is read only if there is a row. The 0 is never
        // shown, as Raise() checks the row again.
        BindingClick(Nodes().maxBtn, [this] { Raise(Row() ? Price().Limit() : 0); });
        BindingClick(Nodes().buyBtn, [this] { Buy(); });
    }
    void Internal_Initialize() override {
        Listen(EventsDef::ON_NEW_DAY, &UICommonBuyPanel::ShowNewPrice);
    }
    // On a new day, the player can buy again at the first price. The chosen number stays, unless
    // fewer are sold at this price.
    void ShowNewPrice() {
        Datas().shopDatas->GetGoodsData(
            {goodsInfo_.goodsid()},
            [this, life = WhileOpen()](const Shop::GetGoodsDataRsp& response) {
                if (life.Ended() || response.goods_size() == 0) return;
                // Show() sets buyNum_ back to 1, so the chosen number is kept here first.
                const int chosen = buyNum_;
                // Show() takes the callback by value. It gets a copy of bought_, which it can then
                // move back into the field.
                Show(response.goods(0), bought_);
                // If the player chose 5 and the new limit is 3, this shows 3. With a limit of 8 it
                // shows 5, and with a limit of 0 it shows 1.
                if (Row()) ShowCount(std::clamp(Price().Limit(), 1, chosen));
            });
    }

    const Configs::ShopGoods* Row() const { return ShopGoodsManager::Get(goodsInfo_.goodsid()); }
    // Built anew at each call, so it follows changes of goodsInfo_. Callers must make sure that
    // Row() isn't null.
    GoodsPrice Price() const { return {*Row(), goodsInfo_.buytimes()}; }

    void Raise(int count) {
        // The callers pass either the next number or the limit itself, so the result stays within
        // the limit if the current number is below it.
        if (Row() && buyNum_ < Price().Limit()) return ShowCount(count);
        // Tells a limit of this price from the limit of the goods. With 2 bought before, 3 chosen
        // and a BuyTimesLimit of 10, 5 is below 10, so more can be bought later at a new price.
        const bool isMore = Row() && goodsInfo_.buytimes() + buyNum_ < Row()->BuyTimesLimit;
        UITips::Show(isMore ? fmt::format("当前折扣只剩{}次，买完后可按新价格再买", buyNum_)
                            : "已经是最大购买次数");
    }
    // Sets the number together with the texts that depend on it, so that Buy() charges for what
    // the player sees. Needs a row because of Price().
    void ShowCount(int count) {
        buyNum_ = count;
        Nodes().buyNumText->text = std::to_string(count);
        Nodes().currencyNum->text = std::to_string(Price().Of(count));
        Nodes().discount->SetActive(Price().Percent() != 100);
        Nodes().discountNum->text = fmt::format("{}%超值", Price().Percent());
    }

    void Buy() {
        const Configs::ShopGoods* const row = Row();
        if (!row) return;
        const PlayerDatas& datas = Datas();
        if (datas.itemDatas->GetItemCount(row->ConsumeItemId) < Price().Of(buyNum_)) {
            JumpModule::ShowMore(row->ConsumeItemId);
            return;
        }
        // Calls `bought` even if the player has closed the panel before the response.
        datas.shopDatas->BuySeveral(
            goodsInfo_, buyNum_,
            [this, life = WhileOpen(), bought = bought_](const Share::GoodsGrid& goods) {
                // Uses the copy made at the request, as bought_ may belong to other goods by now.
                // Calling an empty std::function would throw.
                if (bought) bought(goods);
                if (!life.Ended()) Close();
            });
    }

    Share::GoodsGrid goodsInfo_;
    Bought bought_;
    // Stays at 1 or more, which std::clamp in ShowNewPrice() needs: its lower bound must not be
    // above its upper one.
    int buyNum_ = 1;
};
PANEL(UICommonBuyPanel, Show);

}  // namespace
