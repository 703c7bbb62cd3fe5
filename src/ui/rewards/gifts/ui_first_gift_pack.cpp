// The first gift pack. It is unlocked with an advertisement, then gives a reward on each of three
// days.
#include "config/tables/first_charge_pack_conf.h"
#include "config/tables/item_conf.h"
#include "data/item_helper.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/rewards/ad_data.h"
#include "data/rewards/shop_datas.h"
#include "data/ui_utils.h"
#include "engine/tasks/log.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"
#include "ui/panels/rewards.h"

namespace {

// Bind builds a row of reward cells for each day from the config table, and RefreshUI later only
// marks these cells and picks the button to show. Opening the panel hides the claim and wait
// buttons and calls OpenGiftUI; the state in GiftData then arrives through RefreshUI. Both steps
// share days_, and the claim button sends the nextBuyIndex_ that the latest refresh has left.
struct GiftItem {
    int id, count, quality;
};

class UIFirstGiftPackItem : public engine::BoundComponent {
  public:
    void SetIdCount(const GiftItem& reward) {
        countText->text = fmt::format("x{}", reward.count);
        // An item missing from the table leaves the icon as it was, while the count, the
        // background and the tip button are still set.
        if (const Configs::ItemConf* const item = ItemConfManager::Get(reward.id))
            ItemsData::SetIconSprite(*iconImg, *item);
        UIMgr::SetSprite(*bgImg, ItemsData::GetItemRareBgIcon(reward.quality));
        // Without this, a cell that is filled again would open a tip for each item it has ever
        // shown.
        infoBtn->onClick.RemoveAll();
        infoBtn->onClick.Add(
            GetLife(), [this, id = reward.id] { UiGeneralItemTips::OpenTips(id, &Object()); });
    }
    void SetReceived(bool received) { receivedObj->SetActive(received); }

  private:
    NODES(engine::Image, iconImg, bgImg);
    NODES(engine::Text, countText);
    NODES(engine::SceneObject, receivedObj);
    NODES(engine::Button, infoBtn);
};
COMPONENT(UIFirstGiftPackItem);

struct UIFirstGiftPackProperties : UIViewProperties {
    NODES(engine::SceneObject, itemPrefab, waitBtn, nodeTodayPop);
    NODE_LIST(engine::SceneObject, dayTrans);
    NODES(engine::Button, closeBtn, buyBtn, receiveBtn, btnTodayPop);
    NODES(engine::Text, later);
};

class UIFirstGiftPackPanel : public LobbyWindow<UIFirstGiftPack, UIFirstGiftPackProperties> {
  public:
    void RefreshUI(const GiftData& gift);

  private:
    static ShopDatas& Shop() { return *Datas().shopDatas; }

    void Bind() override;
    void Internal_Initialize() override;
    void ShowToday() { Nodes().nodeTodayPop->SetActive(ItemHelper::IsFirstGiftTodayToggle()); }

    // Index 0 is day 1. A day without a table row keeps an empty entry here, so the size still
    // equals the number of day nodes, and RefreshUI derives its bit masks from that size.
    std::vector<Copies<UIFirstGiftPackItem>> days_;
    // The day that the claim button sends, counted from 1. It is 0 until the first RefreshUI, and
    // opening the panel hides the button until then.
    int nextBuyIndex_ = 0;
};
PANEL(UIFirstGiftPackPanel, RefreshUI);

void UIFirstGiftPackPanel::Bind() {
    CloseOnClick(Nodes().closeBtn);
    BindingClick(Nodes().buyBtn, [] { Shop().BuyGiftPack(); });
    BindingClick(Nodes().receiveBtn, Sfx::General,
                 [this] { Shop().ReceiveGiftReward(nextBuyIndex_); });
    BindingClick(Nodes().btnTodayPop, [this] {
        ItemHelper::SetFirstGiftTodayToggle(!ItemHelper::IsFirstGiftTodayToggle());
        ShowToday();
    });
    days_.assign(static_cast<std::size_t>(Nodes().dayTrans.Count()), {});
    for (int day = 0; day < Nodes().dayTrans.Count(); ++day) {
        const auto* const row = FirstChargePackConfManager::Get(day + 1);
        if (!row) {
            engine::Log::Error("First", "the table FirstChargePackConf has no reward for day {}",
                               day + 1);
            continue;
        }
        std::vector<GiftItem> rewards = {
            {row->RewardPropsId1, row->RewardPropsNumber1, row->Quality1},
            {row->RewardPropsId2, row->RewardPropsNumber2, row->Quality2},
            {row->RewardPropsId3, row->RewardPropsNumber3, row->Quality3}};
        // Only day 1 gives three rewards. For later days the third set of columns in the table is
        // ignored.
        if (day > 0) rewards.pop_back();
        // The callback refers to the local list of rewards, so it must run before Show returns and
        // must not be kept.
        days_[static_cast<std::size_t>(day)].Show(
            *Nodes().itemPrefab, Nodes().dayTrans[day], rewards.size(),
            [&](UIFirstGiftPackItem& cell, int i) { cell.SetIdCount(rewards[i]); });
    }
}

void UIFirstGiftPackPanel::Internal_Initialize() {
    UIUtils::ReportEnterEvent("7、首充");
    // Neither button is valid before the state is known. They are hidden before OpenGiftUI is
    // called, so that this can't undo what a refresh has shown.
    Nodes().receiveBtn->Object().SetActive(false);
    Nodes().waitBtn->SetActive(false);
    ShowToday();
    Shop().OpenGiftUI();
    Datas().adData->CreateAd(AdType::FirstGift);
}

// Marks the claimed rewards and shows a button to buy the gift pack, to claim a reward or to wait.
// Rewards of earlier days may still be unclaimed.
void UIFirstGiftPackPanel::RefreshUI(const GiftData& gift) {
    // A refresh can be requested while the panel has no view, and then there are no nodes to write
    // to.
    if (!View()) return;
    const int received = gift.receive, days = static_cast<int>(days_.size());
    nextBuyIndex_ = 1;
    for (int day = 0; day < days; ++day) {
        // Bit 0 stands for day 1, so a value of 5 marks days 1 and 3 as claimed.
        const bool isTaken = (received & (1 << day)) != 0;
        if (isTaken) nextBuyIndex_ = day + 2;
        for (int i = 0; i < days_[static_cast<std::size_t>(day)].Count(); ++i)
            days_[static_cast<std::size_t>(day)][i].SetReceived(isTaken);
    }
    // Sets one bit for each unlocked day: a total of 2 gives (1 << 2) - 1 = 3, days 1 and 2. The
    // clamp prevents a negative shift and keeps out bits beyond the last day, which could never
    // match the claimed ones.
    const int unlocked = (1 << std::clamp(gift.total, 0, days)) - 1;
    const bool isOver = received == (1 << days) - 1, isAllTaken = isOver || received == unlocked;
    Nodes().later->text = isOver ? "礼物已全部领取" : "今日已领取";
    // With a total of 0, nothing is unlocked or claimed, so isAllTaken is true as well; the other
    // two buttons therefore also test the total. With a total of 2, a claimed mask of 1 shows the
    // claim button and a mask of 3 the wait button.
    Nodes().buyBtn->Object().SetActive(gift.total == 0);
    Nodes().waitBtn->SetActive(gift.total > 0 && isAllTaken);
    Nodes().receiveBtn->Object().SetActive(gift.total > 0 && !isAllTaken);
}

}  // namespace
