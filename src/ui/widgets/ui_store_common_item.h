// An item of a shop with its price and the remaining purchases. Used by the template
// pieces/Goods.prefab.
#pragma once

#include <functional>

#include "core/red_dots/red_point_module.h"
#include "engine/scene/bound_nodes.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/behaviours/ui_locked_anim.h"
#include "ui/widgets/double_click_filter.h"
#include "ui/widgets/ui_equip_material_cost_item.h"

namespace Configs {
struct ShopGoods;
}
namespace Share {
class GoodsGrid;
}

class UIStoreCommonItem : public engine::BoundComponent, public IWidget {
  public:
    int shopID = 3;
    std::function<void()> BuyBtnClick;  // called when the player buys; null: buys one item

    void OnCreated() override;
    // Hides the node if the goods are unknown.
    void Show(const Share::GoodsGrid& record);
    // Shows the discount of the next purchase instead of the label of the goods.
    void ShowDiscount(const Share::GoodsGrid& record);

    BOOST_DESCRIBE_CLASS(UIStoreCommonItem, (engine::Component, IWidget), (shopID), (), ())

  private:
    void ShowItem(const Configs::ShopGoods& goods);
    void ShowLimits(const Configs::ShopGoods& goods, const Share::GoodsGrid& record);
    void ShowRequirement(const Configs::ShopGoods& goods, const Share::GoodsGrid& record);
    void ShowPrice(int item, std::int64_t count);
    void ShowLabel(bool isShown, const std::string& text);
    void Buy();
    void ShowRequiredItem() const;

    NODES(engine::Image, rareBg, icon);
    NODES(engine::Text, itemName, itemCount, discountText, buyLimitText, buyTimeBeforeText);
    NODES(engine::SceneObject, discountGo, freeGo, adGo, costGo, lockGo_Times, lockGo_Before);
    NODES(engine::Button, itemButton, itemBuyButton, lockMaskBtn_Times, lockMaskBtn_Before);
    NODES(UIEquipMaterialCostItem, costItem);
    NODES(UILockedAnim, lockedBeforeAnim);
    NODES(RedPointShowItem, rpShow);

    DoubleClickFilter clicks_;
    int itemId_ = 0, grid_ = 0;
    bool isRenewedDaily_ = true;  // false: goods that are sold out never return
    int priceID_ = 0;             // 0: free, or paid by watching an advertisement
    std::int64_t priceNum_ = 0;
    bool firstPlay_ = true;  // true until the animation of the opening lock was played
    // Some goods can only be bought after another item. This is the id of that item, how often the
    // player has bought it, and how often they must buy it.
    int requiredItemId_ = 0, buyNum_ = 0, limitBuyNum_ = 0;
};
