// Draws random outfits. Each day the first draw is free and the second costs an advertisement. All
// others cost tickets, or diamonds if the player doesn't have enough tickets.
#include "config/tables/item_conf.h"
#include "config/tables/treasure_chest_draw_conf.h"
#include "data/items_data.h"
#include "data/unit_helper.h"
#include "engine/scene/component_type.h"
#include "gameserver/share.pb.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"
#include "ui/rewards/store/store_sections.h"
#include "ui/widgets/purchase_question.h"

namespace {

class UIStoreAppearanceBox : public StoreSection {
  public:
    // The numbers under which the server's shop lists the goods: the free draw, and one or ten
    // draws for tickets or for diamonds.
    int freeGrid = ShopDatas::AppearanceFreeGrid,
        singleTicketGrid = ShopDatas::AppearanceSingleTicketGrid,
        tenTicketGrid = ShopDatas::AppearanceTenTicketGrid,
        singleDiamondGrid = ShopDatas::AppearanceSingleDiamondGrid,
        tenDiamondGrid = ShopDatas::AppearanceTenDiamondGrid;

    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(UIStoreAppearanceBox, (StoreSection),
                         (freeGrid, singleTicketGrid, tenTicketGrid, singleDiamondGrid,
                          tenDiamondGrid),
                         (), ())

  private:
    struct Offer {
        int grid = 0;
        bool canBuy = false;
    };

    void RefreshShow(const Share::ShopData& shop) override;
    void ShowFree();
    Offer ShowOffer(UIEquipMaterialCostItem& cost, int ticketGrid, int diamondGrid);
    int DrawsLeft() const;
    void Buy(const Offer& offer, int draws);
    void Draw(int grid, int draws);

    NODES(engine::Text, ticketTodayLeft, ticketCount, guaranteeLeft);
    NODES(engine::Button, propDescBtn, freeBtn, freeOverBtn, oneTimeBtn, tenTimeBtn);
    NODES(engine::SceneObject, freeGo, adGo, freeOver);
    NODES(UIEquipMaterialCostItem, singleCost, tenCost);

    Offer single_, ten_;
    DoubleClickFilter clicks_;
};
COMPONENT(UIStoreAppearanceBox);

void UIStoreAppearanceBox::OnCreated() {
    propDescBtn->onClick.Add(GetLife(), [] { UIStoreProbDesc::Open(); });
    freeBtn->onClick.Add(GetLife(), [this] { Draw(freeGrid, 1); });
    freeOverBtn->onClick.Add(GetLife(), [] { UITips::Show(ShopDatas::BuyTimeOver); });
    oneTimeBtn->onClick.Add(GetLife(), [this] { Buy(single_, 1); });
    tenTimeBtn->onClick.Add(GetLife(), [this] { Buy(ten_, 10); });
}

int UIStoreAppearanceBox::DrawsLeft() const {
    const auto* const rule = TreasureChestDrawConfManager::Get(shopID);
    return (rule ? rule->PurchaseLimit : 0) - Shops().GetShopBuyTimes(shopID);
}

void UIStoreAppearanceBox::RefreshShow(const Share::ShopData& shop) {
    ShowFree();
    single_ = ShowOffer(*singleCost, singleTicketGrid, singleDiamondGrid);
    ten_ = ShowOffer(*tenCost, tenTicketGrid, tenDiamondGrid);
    ticketCount->text =
        UnitHelper::ShortCount(Datas().itemDatas->GetItemCount(ItemConfManager::appearanceID));
    const auto* const rule = TreasureChestDrawConfManager::Get(shopID);
    if (!rule) return;
    ticketTodayLeft->text =
        fmt::format(ShopDatas::AppearanceTimeLeftTip, DrawsLeft(), rule->PurchaseLimit);
    // Both lists have three values, but only the third one is used here: in records(), the draws
    // since the last special prize; in GuaranteedNumber, the draws after which it is certain.
    constexpr int Guarantee = 2;
    const int drawn = shop.records_size() > Guarantee ? shop.records(Guarantee) : 0;
    guaranteeLeft->text = fmt::format(ShopDatas::AppearanceGuaranteeLeftTip,
                                      rule->GuaranteedNumber.at(Guarantee) - drawn);
}

void UIStoreAppearanceBox::ShowFree() {
    const Share::GoodsGrid* const free = Shops().GetGoodsGruid(shopID, freeGrid);
    const int used = free ? free->buytimes() : 2;
    freeGo->SetActive(used == 0);
    adGo->SetActive(used == 1);
    freeOver->SetActive(used > 1);
    freeBtn->interactable = used <= 1;
}

// Shows the price in tickets, or in diamonds if the player doesn't have enough tickets.
UIStoreAppearanceBox::Offer UIStoreAppearanceBox::ShowOffer(UIEquipMaterialCostItem& cost,
                                                            int ticketGrid, int diamondGrid) {
    Offer offer;
    for (const int grid : {ticketGrid, diamondGrid}) {
        const Share::GoodsGrid* const goods = Shops().GetGoodsGruid(shopID, grid);
        if (!goods || offer.canBuy) continue;
        offer = {grid, cost.ShowCostData(goods->price().id(), goods->price().num(), "")};
    }
    return offer;
}

void UIStoreAppearanceBox::Buy(const Offer& offer, int draws) {
    offer.canBuy ? Draw(offer.grid, draws) : UITips::Show(ShopDatas::MaterialNoEnough);
}

void UIStoreAppearanceBox::Draw(int grid, int draws) {
    if (!clicks_.Accept()) return;
    if (DrawsLeft() < draws) return UITips::Show(ShopDatas::AppearanceNoTimeTip);
    BuyFromStore(shopID, grid, fmt::format("{}次造型抽取", draws));
}

}  // namespace
