// The sections of the store, each of which shows one shop of the server:
//
//   draw_box.cpp        random outfits
//   rank_gift_bags.cpp  gift boxes for players who reach a rank
//   store_sections.cpp  all others, which are lists of goods
#pragma once

#include "data/player_datas.h"
#include "data/rewards/shop_datas.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/copies.h"
#include "ui/widgets/ui_store_common_item.h"

class StoreSection : public engine::BoundComponent, public IWidget {
  public:
    int shopID = 0;

    // Hides the section if the server doesn't offer its shop.
    void Refresh();
    // Adds the ids of the items with which the player pays in this shop.
    void AddCurrencies(std::set<int>& items) const;

    BOOST_DESCRIBE_CLASS(StoreSection, (engine::Component, IWidget), (shopID), (), ())

  protected:
    virtual void RefreshShow(const Share::ShopData& shop) = 0;

    static ShopDatas& Shops() { return *Datas().shopDatas; }
};

class UIStoreCommonStore : public StoreSection {
  public:
    BOOST_DESCRIBE_CLASS(UIStoreCommonStore, (StoreSection), (), (), ())

  protected:
    void RefreshShow(const Share::ShopData& shop) override;

  private:
    NODES(engine::SceneObject, goodsParent, goodItem);

    Copies<UIStoreCommonItem> cells_;
};

// Goods that change every day. The player can also pay for a limited number of changes.
class UIStoreDailyStore : public UIStoreCommonStore {
  public:
    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(UIStoreDailyStore, (UIStoreCommonStore), (), (), ())

  private:
    void RefreshShow(const Share::ShopData& shop) override;
    int RefreshesLeft() const;

    NODES(engine::Button, refeshBtn);
    NODES(engine::Text, refreshTimeText);
    NODES(UIEquipMaterialCostItem, refreshMaterialCostItem);

    DoubleClickFilter clicks_;
};
