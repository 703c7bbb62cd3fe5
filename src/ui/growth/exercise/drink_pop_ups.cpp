// The panels over the drink page: an explanation, and the purchase of a drink.
#include <boost/algorithm/string/replace.hpp>

#include "config/tables/consumable.h"
#include "config/tables/consumable_upgrade.h"
#include "config/tables/shop_goods.h"
#include "core/events/equip_events.h"
#include "core/events/player_events.h"
#include "core/texts/language_client_manager.h"
#include "data/growth/consumable_data.h"
#include "data/jump_module.h"
#include "data/player_datas.h"
#include "data/rewards/shop_datas.h"
#include "ui/framework/lobby_page.h"
#include "ui/growth/exercise/drink_texts.h"
#include "ui/panels/growth.h"
#include "ui/panels/messages.h"
#include "ui/widgets/button_look.h"
#include "ui/widgets/ui_equip_material_cost_item.h"

namespace {

struct uiconsumablesprobdescProperties : UIViewProperties {
    NODES(engine::Button, maskCloseBtn, closeBtn);
    NODES(engine::Text, desc);
};

class uiconsumablesprobdescPanel
    : public LobbyWindow<uiconsumablesprobdesc, uiconsumablesprobdescProperties> {
    void Bind() override { CloseOnClick(Nodes().maskCloseBtn, Nodes().closeBtn); }
    // The text from the table holds a backslash followed by the letter n, which becomes a real
    // line break here.
    void Internal_Initialize() override {
        Nodes().desc->text = boost::replace_all_copy(
            LanguageClientManager::GetInstance().GetText("consume_desc"), "\\n", "\n");
    }
};
PANEL(uiconsumablesprobdescPanel);

struct uiconsumablespurchaseProperties : UIViewProperties {
    NODES(engine::Button, maskCloseBtn, closeBtn, costBtn);
    NODES(engine::Image, rareImg, iconImg);
    NODES(engine::Text, showName, effectDesc, limitDesc);
    NODES(UIEquipMaterialCostItem, costItem);
};

class uiconsumablespurchasePanel
    : public LobbyWindow<uiconsumablespurchase, uiconsumablespurchaseProperties> {
  public:
    // Fills the window for one drink. An unknown id returns before any member changes, so the
    // window keeps its previous drink and price.
    void Show(int consumableId) {
        const Configs::Consumable* const drink = FindDrink(consumableId);
        if (!drink) return;
        drinkId_ = consumableId;
        const uiconsumablespurchaseProperties& nodes = Nodes();
        ShowDrink(*drink, *nodes.rareImg, *nodes.iconImg);
        nodes.showName->text = drink->Name;
        // The window offers a drink that the player doesn't own yet, so it describes level 1.
        // Without such a row, both texts stay as they were.
        if (const auto* row = ConsumableUpgradeManager::GetByConsumableIdLv(consumableId, 1)) {
            nodes.effectDesc->text = row->Desc1;
            nodes.limitDesc->text = row->Desc2;
        }
        // ShowCost reads curBuyId_, so this must be set before the call.
        curBuyId_ = drink->ShopId;
        ShowCost();
    }

  private:
    void Bind() override {
        CloseOnClick(Nodes().maskCloseBtn, Nodes().closeBtn);
        BindingClick(Nodes().costBtn, Sfx::General, [this] { Buy(); });
    }
    void Internal_Initialize() override {
        Listen(EventsDef::ON_CONSUME_REFRESH, &uiconsumablespurchasePanel::OnDrinksChanged);
        // The player's items can change while the window is open. ShowCost then runs again, so the
        // look of the button and canBuy_ follow the new counts.
        Listen(EventsDef::ON_SYNC_ITEM_COUNT, &uiconsumablespurchasePanel::ShowCost);
    }
    // Sets canBuy_, which Buy relies on. If the goods aren't in the table, canBuy_ becomes false
    // without touching costItem.
    void ShowCost() {
        const Configs::ShopGoods* const goods = ShopGoodsManager::Get(curBuyId_);
        canBuy_ = goods && Nodes().costItem->ShowCostData(goods->ConsumeItemId,
                                                          goods->ConsumeItemCount, "x");
        SetButtonLook(*Nodes().costBtn, canBuy_ ? "gain" : "off");
    }
    void Buy() {
        // The window stays open after the request. It closes in OnDrinksChanged, once the drink
        // has a level.
        if (canBuy_) return Datas().shopDatas->ReqBuyShopGoodWithGoodsId(curBuyId_);
        UITips::Show("购买材料不足");
        // canBuy_ is also false when the goods are missing from the table. Then there is no item
        // to lead the player to, and only the tip appears.
        if (const Configs::ShopGoods* const goods = ShopGoodsManager::Get(curBuyId_))
            JumpModule::ShowMore(goods->ConsumeItemId);
    }
    // After a reconnection, the server sends the player's drinks again, also without a purchase.
    void OnDrinksChanged() {
        // An owned drink has at least level 1. A refresh that leaves it at 0 isn't the awaited
        // purchase, so the window stays open.
        if (Datas().consumableData->GetDrinkLevel(drinkId_) > 0) Close();
    }

    int drinkId_ = 0;
    int curBuyId_ = 0;  // id in the table ShopGoods
    bool canBuy_ = false;
};
PANEL(uiconsumablespurchasePanel, Show);

}  // namespace
