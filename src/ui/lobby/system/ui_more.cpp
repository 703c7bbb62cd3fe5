// Shows how to get an item that the player lacks: goods to buy, and pages to go to.
#include "config/goods_price.h"
#include "config/tables/item_conf.h"
#include "config/tables/popup_conf.h"
#include "config/tables/shop_goods.h"
#include "core/audio/audio_manager.h"
#include "core/events/player_events.h"
#include "core/events/reward_events.h"
#include "core/utils/time_util.h"
#include "data/item_helper.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/player_datas.h"
#include "data/rewards/ad_data.h"
#include "data/rewards/shop_datas.h"
#include "data/unit_helper.h"
#include "data/user_datas.h"
#include "engine/tasks/wait.h"
#include "engine/ui/text.h"
#include "gameserver/shop.pb.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"
#include "ui/widgets/double_click_filter.h"
#include "ui/widgets/purchase_question.h"
#include "ui/widgets/ui_equip_material_cost_item.h"

namespace {

using Configs::FunctionMark;
using Configs::GoodsPrice;
using Configs::PopupConf;
using Configs::ShopGoods;

// `approach` is a way to get an item. Returns the feature that the player must unlock first, or 0
// if there is none.
FunctionMark Feature(const PopupConf& approach) {
    return static_cast<FunctionMark>(approach.FunctionId);
}
bool IsOpen(const PopupConf& approach) {
    return approach.FunctionId == 0 || Datas().userData->IsOpenFunction(Feature(approach));
}
bool IsPaidByAd(const ShopGoods& goods) {
    return goods.ConsumeItemId == ItemConfManager::adID;
}

// A row of the list. It offers either goods, with a button to buy or to watch an advertisement, or
// a page, with a button to go there or to unlock it. The panel sets the callbacks and calls
// Init(). RefreshLimitInfo() follows when the server has sent the purchases.
class UIMoreApproachItem : public engine::BoundComponent {
  public:
    // Each callback gets the tapped row, from which the panel reads the approach and the goods at
    // the time of the tap.
    std::function<void(UIMoreApproachItem&)> onGoto, onReceive, onAd;

    void OnCreated() override {
        // `action` points to a callback member, not to its present value. So the buttons are bound
        // once, and the panel can set or replace the callbacks later. They must be set before a
        // tap, since calling an empty std::function throws.
        const auto bind = [this](const engine::Node<engine::Button>& button, auto action) {
            button->onClick.Add(GetLife(), [this, action] {
                App::Instance->audioManager->PlaySfx(Sfx::General);
                (this->*action)(*this);
            });
        };
        bind(gotoBtn, &UIMoreApproachItem::onGoto);
        // A locked row uses the same callback. The panel's Goto() checks the lock itself and stays
        // here if the feature is closed.
        bind(UnLockBtn, &UIMoreApproachItem::onGoto);
        bind(receiveBtn, &UIMoreApproachItem::onReceive);
        bind(adBtn, &UIMoreApproachItem::onAd);
    }

    // Needs an earlier Init(), because approach_ is null until then. The same holds for Goods().
    const PopupConf& Approach() const { return *approach_; }
    // Null means that the row leads to a page instead of selling something.
    const ShopGoods* Goods() const { return ShopGoodsManager::Get(approach_->GoodsId); }

    void Init(const PopupConf& approach);
    void RefreshLimitInfo(const Share::GoodsGrid& grid);
    // Shows the time until midnight, when the item can be bought again.
    void ShowRestock() const {
        // The text is visible only in a row that is sold out, so CountDown() can call this for
        // every row.
        if (!outTimeTips->Object().ActiveSelf()) return;
        // The added second turns 23:59:59 into midnight: at 23:59:50, 10 seconds are left.
        const std::int64_t left =
            TimeUtil::Stamp_Today_23_59_59() + 1 - TimeUtil::Stamp_NowDateTime();
        outTimeTips->text =
            fmt::format("<color=#ffa200>{}</color>后可购买",
                        TimeUtil::ConvertTimeSecondToHourMinuteSecond(static_cast<int>(left)));
    }
    // Uses bought_, so after Init() this is the price at 0 purchases, and after RefreshLimitInfo()
    // the one that follows from the server's count.
    std::int64_t PriceOf(const ShopGoods& goods) const { return GoodsPrice{goods, bought_}.Of(1); }
    // Shows the price of these goods. Returns whether the player can pay it.
    bool ShowPrice(const ShopGoods& goods) const {
        // Draws the price as well as checking it, so a tap in Receive() also updates what the row
        // shows.
        return Cost().ShowCostDataCol(goods.ConsumeItemId, PriceOf(goods), "");
    }

  private:
    NODES(engine::Image, rareBgImg, iconImg);
    NODES(engine::Text, nameText, countText, BuyLimitTips, moneyText, outTimeTips, DiscountText,
          adText);
    NODES(engine::Button, gotoBtn, receiveBtn, UnLockBtn, adBtn);
    NODES(engine::SceneObject, soldOutObj, DiscountObject);

    UIEquipMaterialCostItem& Cost() const {
        return *receiveBtn->Object().Get<UIEquipMaterialCostItem>();
    }
    // Shows the price, and how much the player has of the item with which it is paid.
    void RefreshPrice(const ShopGoods& goods) const {
        ShowPrice(goods);
        const std::int64_t owned = Datas().itemDatas->GetItemCount(goods.ConsumeItemId);
        moneyText->text = fmt::format("持有{} {}", ItemHelper::GetItemName(goods.ConsumeItemId),
                                      UnitHelper::ShortCount(owned));
    }

    // Points to the entry passed to Init(), which must outlive its use by the row.
    const PopupConf* approach_ = nullptr;
    int bought_ = 0;  // purchases so far; the price can depend on them
};
COMPONENT(UIMoreApproachItem);

void UIMoreApproachItem::Init(const PopupConf& approach) {
    approach_ = &approach;
    // Drops the count of an approach that this row showed before. RefreshLimitInfo() sets the real
    // one.
    bought_ = 0;
    const Configs::ItemConf& item = *ItemConfManager::Get(approach.ItemId);
    UIMgr::SetSprite(*rareBgImg, ItemsData::GetItemRareBgIcon(item.Quality));
    // An approach that depends on a feature shows the icon of that feature and its own description
    // instead of the item's icon and name.
    if (approach.FunctionId != 0)
        ItemsData::SetIconSprite(*iconImg, UserDatas::GetOpenIcon(Feature(approach)));
    else
        ItemsData::SetIconSprite(*iconImg, item);
    nameText->text = approach.FunctionId != 0 ? approach.Desc : item.Name;

    const ShopGoods* const goods = Goods();
    const bool isOpen = IsOpen(approach), isAd = goods && IsPaidByAd(*goods);
    // Goods paid with an item show the price and the buy button, goods paid by advertisement only
    // the advertisement button. Without goods, the lock decides between gotoBtn and UnLockBtn. The
    // last three nodes stay hidden until RefreshLimitInfo() runs.
    const std::pair<engine::SceneObject*, bool> shown[] = {
        {&gotoBtn->Object(), !goods && isOpen},
        {&UnLockBtn->Object(), !goods && !isOpen},
        {&receiveBtn->Object(), goods && !isAd},
        {&moneyText->Object(), goods && !isAd},
        {&adBtn->Object(), isAd},
        {&BuyLimitTips->Object(), goods && !isAd && goods->BuyTimesLimit > 0},
        {&countText->Object(), goods != nullptr},
        {&outTimeTips->Object(), false},
        {soldOutObj.Get(), false},
        {DiscountObject.Get(), false}};
    for (const auto& [node, isShown] : shown) node->SetActive(isShown);
    if (!goods) return;
    countText->text = fmt::format("x{}", goods->RewardItemCount);
    // These goods have no price to show. Their button text needs the server's count of
    // advertisements, so RefreshLimitInfo() writes it.
    if (isAd) return;
    RefreshPrice(*goods);
    // The purchases aren't known yet, so only the limit itself is shown.
    BuyLimitTips->text = fmt::format("购买次数 <color=#00c032>{}</color>", goods->BuyTimesLimit);
}

void UIMoreApproachItem::RefreshLimitInfo(const Share::GoodsGrid& grid) {
    // The row must have goods. RefreshLimits() calls this only if the server's answer has a grid
    // for the row's GoodsId.
    const ShopGoods& goods = *Goods();
    // Must come before RefreshPrice(), which computes the price from bought_.
    bought_ = grid.buytimes();
    // A limit of 0 or less means no limit. With a limit of 3, the third purchase makes isLeft
    // false.
    const bool isAd = IsPaidByAd(goods), isLimited = goods.BuyTimesLimit > 0,
               isLeft = !isLimited || grid.buytimes() < goods.BuyTimesLimit;
    receiveBtn->Object().SetActive(isLeft && !isAd);
    moneyText->Object().SetActive(isLeft && !isAd);
    adBtn->Object().SetActive(isLeft && isAd);
    soldOutObj->SetActive(!isLeft);
    // Must come before ShowRestock(), which does nothing while this text is hidden.
    outTimeTips->Object().SetActive(!isLeft);
    DiscountObject->SetActive(!goods.Discount.empty());
    DiscountText->text = goods.Discount;
    BuyLimitTips->Object().SetActive(isLimited);
    // While some are left, the first number is what remains; after that it is what was bought.
    // With a limit of 5, 2 purchases give a green 3/5, and 5 purchases a red 5/5.
    BuyLimitTips->text = fmt::format(
        "购买次数 <color={}>{}</color>/{}", isLeft ? "#00c032" : "#f13737",
        isLeft ? goods.BuyTimesLimit - grid.buytimes() : grid.buytimes(), goods.BuyTimesLimit);
    // If several advertisements are needed, the button shows the progress: 1 watched of 3 gives
    // 1/3.
    if (isAd)
        adText->text = goods.ConsumeItemCount == 1
                           ? "获得"
                           : fmt::format("{}/{}获得", grid.adtimes(), goods.ConsumeItemCount);
    else
        RefreshPrice(goods);
    // Fills in the time at once, so that a row which has just sold out doesn't wait for the next
    // pass of CountDown().
    ShowRestock();
}

struct UiMoreProperties : UIViewProperties {
    NODES(engine::Button, BtnBg, BtnClose);
    NODES(engine::Image, ItemRareBg, ItemIcon);
    NODES(engine::Text, ItemNameText, ItemDescText, descText);
    NODES(engine::SceneObject, approachParent, approachPrefab);
};

class UiMorePanel : public LobbyWindow<UiMore, UiMoreProperties> {
  public:
    // If the player opened this panel from the panel of another item, shows that item again.
    void Close() override {
        LobbyWindow::Close();
        JumpModule::CloseMore();
    }

  private:
    void Leave() override {
        // Close() calls JumpModule::CloseMore(), which can return to an earlier item. Clearing the
        // cache first prevents that.
        JumpModule::ClearMoreCache();
        Close();
    }
    void Bind() override { CloseOnClick(Nodes().BtnBg, Nodes().BtnClose); }
    void Internal_Initialize() override {
        Listen(EventsDef::ON_SYNC_ITEM_COUNT, &UiMorePanel::OnItemCountChange);
        // Builds the rows anew, which also asks the server for the purchases of the new day.
        Listen(EventsDef::ON_NEW_DAY, &UiMorePanel::ShowApproaches);
        Render();
        Datas().adData->CreateAd(AdType::Repeated);
        engine::Detach(CountDown(), "UiMore", WhileOpen());
    }

    static int ItemId() { return Datas().itemDatas->uiCache.getMoreItemId; }
    void ShowCount() const {
        Nodes().ItemDescText->text =
            fmt::format("持有数：{}", Datas().itemDatas->GetItemCount(ItemId()));
    }
    // The new count can also change whether the player can pay, so the prices are drawn again.
    void OnItemCountChange() {
        ShowCount();
        RefreshLimits();
    }

    void Render() {
        const Configs::ItemConf* const item = ItemConfManager::Get(ItemId());
        if (!item) return;
        const UiMoreProperties& nodes = Nodes();
        UIMgr::SetSprite(*nodes.ItemRareBg, ItemsData::GetItemRareBgIcon(item->Quality));
        ItemsData::SetIconSprite(*nodes.ItemIcon, *item);
        nodes.ItemNameText->text = item->Name;
        nodes.descText->text = ItemHelper::GetItemDesc(*item);
        ShowCount();
        ShowApproaches();
    }
    void ShowApproaches() {
        std::vector<const PopupConf*> approaches;
        for (const PopupConf* approach : PopupConfManager::ManyByItemId(ItemId()))
            approaches.push_back(approach);
        if (approaches.empty()) engine::Log::Error("UI", "道具没有获取渠道=》{}", ItemId());
        // False sorts before true, so goods come first, then pages, and within both the open ones
        // before the locked ones. The id decides between equals: goods 9, open page 4 and locked
        // page 2 appear in this order.
        std::ranges::sort(approaches, {}, [](const PopupConf* approach) {
            return std::tuple(approach->GoodsId == 0, !IsOpen(*approach), approach->Id);
        });
        rows_.Show(*Nodes().approachPrefab, *Nodes().approachParent, approaches.size(),
                   [&](UIMoreApproachItem& row, int i) {
                       // The callbacks run long after this function, so they capture only the
                       // panel and take the row as an argument. Capturing `approaches` or `i` by
                       // reference would leave them dangling.
                       row.onGoto = [this](auto& tapped) { Goto(tapped.Approach()); };
                       row.onReceive = [this](auto& tapped) { Receive(tapped); };
                       row.onAd = [this](auto& tapped) { WatchAd(tapped.Approach().GoodsId); };
                       row.Init(*approaches[i]);
                   });
        // Init() has set the purchases in each row back to 0, so they must be fetched again.
        AskForPurchases();
    }
    void AskForPurchases() {
        // Receive() ignores taps while this is empty, so nothing is bought at a price that may be
        // out of date.
        response_.reset();
        std::vector<int> goods;
        for (int i = 0; i < rows_.Count(); ++i)
            if (rows_[i].Goods()) goods.push_back(rows_[i].Goods()->Id);
        if (goods.empty()) return;
        Datas().shopDatas->GetGoodsData(
            goods, [this, life = WhileOpen()](const Shop::GetGoodsDataRsp& response) {
                // The panel may have closed while the request was under way. Then the answer must
                // not touch the rows.
                if (life.Ended()) return;
                // A failure is stored too, so that the next tap in Receive() can repeat the
                // request.
                response_ = response.code();
                goodsGrid_.assign(response.goods().begin(), response.goods().end());
                RefreshLimits();
            });
    }
    // The pointer leads into goodsGrid_, so it is valid only until the next answer replaces the
    // list. Rows without goods have the id 0 and get null.
    Share::GoodsGrid* GridOf(int goodsId) {
        const auto grid = std::ranges::find(goodsGrid_, goodsId, &Share::GoodsGrid::goodsid);
        return grid == goodsGrid_.end() || goodsId == 0 ? nullptr : &*grid;
    }
    void RefreshLimits() {
        for (int i = 0; i < rows_.Count(); ++i)
            if (const Share::GoodsGrid* grid = GridOf(rows_[i].Approach().GoodsId))
                rows_[i].RefreshLimitInfo(*grid);
    }
    // The loop has no end of its own and relies on `life` to stop it when the panel closes. It
    // reads the number of rows in each pass, because ShowApproaches() can change it.
    engine::Task<> CountDown() {
        constexpr int Second = 1000;
        const engine::Life life = WhileOpen();
        for (;; co_await engine::Delay(Second, engine::TimeKind::Unscaled, life))
            for (int i = 0; i < rows_.Count(); ++i) rows_[i].ShowRestock();
    }

    void Goto(const PopupConf& approach) {
        if (approach.FunctionId != 0 && !Datas().userData->IsOpenOrShowHint(Feature(approach)))
            return;
        // As in Leave(), the cache is cleared before Close(), so that the jump isn't mixed with a
        // return to an earlier item.
        JumpModule::ClearMoreCache();
        Close();
        JumpModule::JumpTo(approach.Id);
    }
    void Receive(const UIMoreApproachItem& row) {
        // Accept() is asked last, so a tap that is ignored for another reason doesn't reach the
        // filter.
        const ShopGoods* const goods = row.Goods();
        // The price can depend on earlier purchases. Until the server has sent them, the row shows
        // the first price.
        if (!goods || !response_ || !clicks_.Accept()) return;
        // The last request failed, so this tap repeats it instead of buying. The player has to tap
        // again after the answer.
        if (*response_ != Code{}) return AskForPurchases();
        // If the player can't pay, this shows how to get the item that serves as payment.
        if (!row.ShowPrice(*goods)) {
            JumpModule::ShowMore(goods->ConsumeItemId);
            return;
        }
        // The answer may come after the panel is gone, so the callback holds a reference that it
        // can test, and the id instead of the row.
        ConfirmPurchase(*goods, goods->ConsumeItemId, row.PriceOf(*goods),
                        [panel = engine::Ref(this), id = goods->Id] {
                            if (panel) panel->Buy(id);
                        });
    }
    // Counts the purchase at once, and undoes this if the server refuses.
    void Buy(int goodsId) {
        CountPurchase(goodsId, 1);
        Datas().shopDatas->ReqBuyShopGoodWithGoodsId(goodsId, [this, goodsId, life = WhileOpen()] {
            // Undoes the count only while the panel is still open. The next opening fetches the
            // purchases again.
            if (!life.Ended()) CountPurchase(goodsId, -1);
        });
    }
    void CountPurchase(int goodsId, int times) {
        Share::GoodsGrid* const grid = GridOf(goodsId);
        if (!grid) return;
        // A refusal can arrive after a new answer has replaced the grids. If that answer says 0,
        // the undo would give -1, so the count stops at 0.
        grid->set_buytimes(std::max(grid->buytimes() + times, 0));
        RefreshLimits();
    }
    // The player gets the item even if the panel is closed before the advertisement ends.
    void WatchAd(int goodsId) {
        // Only the last step checks `life`, since just Render() needs the open panel. The request
        // with the token is sent in either case.
        Datas().adData->WatchAd(
            AdType::Repeated, [this, goodsId, life = WhileOpen()](const std::string& token) {
                Datas().shopDatas->ReqAdBuyShopGood(goodsId, token, [this, life] {
                    // Builds the rows again, and so fetches the new counts of purchases and
                    // advertisements.
                    if (!life.Ended()) Render();
                });
            });
    }

    Copies<UIMoreApproachItem> rows_;
    // The purchases as the server last sent them, plus those that CountPurchase() has added since.
    std::vector<Share::GoodsGrid> goodsGrid_;
    std::optional<Code> response_;  // to the latest request for purchases; empty while it waits
    DoubleClickFilter clicks_;
};
PANEL(UiMorePanel);

}  // namespace
