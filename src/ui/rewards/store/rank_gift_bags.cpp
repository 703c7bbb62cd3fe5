// Gift boxes for players who reach a rank. One box is visible at a time, and arrows lead to the
// others.
#include "config/tables/rank_score.h"
#include "config/tables/shop_goods.h"
#include "engine/anim/tween_values.h"
#include "engine/scene/component_type.h"
#include "gameserver/share.pb.h"
#include "ui/panels/messages.h"
#include "ui/rewards/store/store_sections.h"
#include "ui/widgets/award_cells.h"
#include "ui/widgets/purchase_question.h"

namespace {

// Gift boxes sit side by side in a strip that slides to bring one of them into view. The panel's
// RefreshShow makes a box for each entry of the shop data, and each box looks up its goods and
// rank, then keeps what a later tap on its buy button needs. Refreshes and arrow taps both end in
// Move, which alone sets the current index, the strip's target and the arrows.
class UIStoreRankBox : public engine::BoundComponent, public IWidget {
  public:
    int shopID = ShopDatas::StoreRankGiftBagConfigID;

    void OnCreated() override {
        buyBtn->onClick.Add(GetLife(), [this] { Buy(); });
    }
    // Shows a gift box. Returns false if its rank does not exist.
    bool RefreshShow(const Share::GoodsGrid& record);

    BOOST_DESCRIBE_CLASS(UIStoreRankBox, (engine::Component, IWidget), (shopID), (), ())

  private:
    void Buy();

    NODES(engine::Text, rankLevelName, rebateDesc, limitBuy, lockTip);
    NODES(UICommonAwardItem, awardGo);
    NODES(UIEquipMaterialCostItem, costItem);
    NODES(engine::Button, buyBtn);
    NODES(engine::SceneObject, lockGo);

    int grid_ = 0;
    // Both are results of the last RefreshShow: whether the player can pay, and whether the
    // purchase limit leaves room.
    bool canBuy_ = false, canLimitBuy_ = false;
    DoubleClickFilter clicks_;
};
COMPONENT(UIStoreRankBox);

bool UIStoreRankBox::RefreshShow(const Share::GoodsGrid& record) {
    const Configs::ShopGoods* const goods = ShopGoodsManager::Get(record.goodsid());
    const Configs::RankScore* const rank =
        goods ? RankScoreManager::Get(goods->ConditionValue) : nullptr;
    // Missing goods also end here, since rank is then null. Nothing has been changed yet, so the
    // box keeps its old contents and the caller has to hide it.
    if (!rank) return false;
    grid_ = record.grid();
    ShowAward(*awardGo, {goods->RewardItemId, goods->RewardItemCount});
    canBuy_ = costItem->ShowCostData(record.price().id(), record.price().num(), "");
    rankLevelName->text = fmt::format(ShopDatas::RankBoxName, rank->Name);
    rebateDesc->text = goods->Discount;
    limitBuy->text = fmt::format(ShopDatas::RankBoxLimit, goods->BuyTimesLimit - record.buytimes(),
                                 goods->BuyTimesLimit);
    // A limit of 0 means unlimited. With a limit of 3, the third purchase makes this false.
    canLimitBuy_ = goods->BuyTimesLimit == 0 || record.buytimes() < goods->BuyTimesLimit;
    // Being short of money doesn't count here: the button stays visible, and Buy answers with a
    // message.
    const bool isSold = !record.islock() && canLimitBuy_;
    buyBtn->Object().SetActive(isSold);
    lockGo->SetActive(!isSold);
    // A lock takes precedence over a used-up limit when both apply.
    lockTip->text = record.islock()
                        ? ShopDatas::GetGoodLockTip(goods->ConditionType, goods->ConditionValue)
                        : ShopDatas::RankBoxNoTimeTip;
    return true;
}

void UIStoreRankBox::Buy() {
    // The filter comes first, so a rejected tap neither buys nor shows a message.
    if (!clicks_.Accept()) return;
    if (!canLimitBuy_) return UITips::Show(ShopDatas::RankBoxNoTimeTip);
    if (!canBuy_) return UITips::Show(ShopDatas::MaterialNoEnough);
    BuyFromStore(shopID, grid_);
}

class UIStoreRankGiftBagPanel : public StoreSection {
  public:
    void OnCreated() override {
        preBtn->onClick.Add(GetLife(), [this] { Move(boxIndex_ - 1); });
        nextBtn->onClick.Add(GetLife(), [this] { Move(boxIndex_ + 1); });
    }
    BOOST_DESCRIBE_CLASS(UIStoreRankGiftBagPanel, (StoreSection), (), (), ())

  private:
    void RefreshShow(const Share::ShopData& shop) override;
    void Move(int boxIndex);

    NODES(engine::Button, preBtn, nextBtn);
    NODES(engine::Rectangle, contentRect, rankBox);

    Copies<UIStoreRankBox> boxes_;
    int boxIndex_ = 0, count_ = 0;
    engine::Tween sliding_;
};
COMPONENT(UIStoreRankGiftBagPanel);

void UIStoreRankGiftBagPanel::RefreshShow(const Share::ShopData& shop) {
    // The callback below adds to this, so it must start from 0 on each refresh.
    count_ = 0;
    boxes_.Show(rankBox->Object(), contentRect->Object(), shop.goods().size(),
                [&](UIStoreRankBox& box, int i) {
                    const bool isKnown = box.RefreshShow(shop.goods(i));
                    box.Object().SetActive(isKnown);
                    // Counts visible boxes, not entries: five entries with one unknown rank give
                    // 4, so the last index is 3.
                    count_ += isKnown;
                });
    // Keeps the player at the same position after an update, or returns to the first box if that
    // position no longer exists.
    Move(boxIndex_ < count_ ? boxIndex_ : 0);
}

// The index isn't checked here. The callers keep it in range: an arrow is hidden at its end of the
// strip, and with no boxes both are hidden.
void UIStoreRankGiftBagPanel::Move(int boxIndex) {
    constexpr float Seconds = 0.3f;
    boxIndex_ = boxIndex;
    // A slide still running would go on writing the same position as the new one.
    sliding_.Kill();
    // Starts from the current position, so a quick second tap continues smoothly from mid-slide.
    // With boxes 600 wide, index 2 slides to -1200.
    sliding_ = engine::TweenNumber<float>(this, contentRect->anchoredPosition.x,
                                          -rankBox->Width() * static_cast<float>(boxIndex), Seconds,
                                          [this](float x) { contentRect->anchoredPosition.x = x; });
    sliding_.Eased(engine::Ease::OutBounce);
    preBtn->Object().SetActive(boxIndex > 0);
    nextBtn->Object().SetActive(boxIndex + 1 < count_);
}

}  // namespace
