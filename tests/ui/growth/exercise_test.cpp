/*
 * Checks the exercise page and the page of drinks by changing the player's data and reading what
 * the open pages show. The tests write levels, item counts and drink records straight into the
 * client's data or give items with GiveItem, open a page, and let time pass with Run before they
 * look at texts and nodes. Changes made while a page is open reach it through an event, a call
 * such as RefreshJuiceMap, or a new Open. TakeRequests empties a log as it reads it, so it is
 * called before an action whose requests matter.
 */
#include "config/tables/exercise.h"
#include "config/tables/consumable.h"
#include "config/tables/consumable_upgrade.h"
#include "config/tables/item_conf.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "core/events/player_events.h"
#include "data/growth/consumable_data.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "engine/draw/screen.h"
#include "engine/tasks/clock.h"
#include "support/lobby_test.h"
#include "ui/growth/exercise/ui_consumables_item.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"

namespace {

class ExerciseTest : public LobbyTest {
  protected:
    // Searches the drinks page, so the page must be open. A missing drink ends the test with an
    // exception, where a null result would crash at the first use.
    static UIConsumablesItem& Drink(int id) {
        for (auto* item : Node<uiconsumables>("itemParent").GetAllInChildren<UIConsumablesItem>())
            if (item->Id() == id) return *item;
        throw std::runtime_error("no such drink");
    }
    // Returns a copy, so the tips of two drinks can be joined and compared at once: "装备中" of drink
    // 1 and "购买" of drink 2 give "装备中购买".
    static std::string Tip(int id) { return Drink(id).FindNode("tip")->Get<engine::Text>()->text; }
    static void TapOn(int id, const std::string& node) {
        // Presses the button component itself and needs no screen position, unlike a tap through
        // engine::Input.
        Drink(id).FindNode(node)->Get<engine::Button>()->Click();
        Run(0.3);
    }
};

// Blocks the upgrade first by the account level alone, with plenty of gold, and then by gold
// alone, with exercise 40 far below account level 50.
TEST_F(ExerciseTest, RequiresGoldAndTheAccountLevel) {
    SetItemCount(ItemConfManager::coinID, 9999);
    player.userData->accountLevel = 1;
    UIExercise::Open();
    Run(0.5);
    EXPECT_EQ(Text<UIExercise>("exerciseText"),
              fmt::format("9999/{}", ExerciseManager::Get(1)->CoinNum));
    EXPECT_EQ(DisabledReason<UIExercise>(), "需要角色等级达到2级");
    // Drops the requests made while the page opened, so the empty log after the tap proves that
    // the refused tap sent nothing.
    TakeRequests();
    Tap<UIExercise>("exerciseBtn");
    EXPECT_EQ(Text<UITips>("tip"), "锻炼等级无法超过角色等级！");
    EXPECT_EQ(TakeRequests(), "");

    player.exericeData->data->lv = 40;
    player.userData->accountLevel = 50;
    SetItemCount(ItemConfManager::coinID, 1);
    Dispatch(EventsDef::ON_SYNC_ITEM_COUNT);
    // Missing gold gives no disabled reason. It only turns the owned amount red, here the 1 in
    // front of the slash.
    EXPECT_EQ(DisabledReason<UIExercise>(), "");
    EXPECT_THAT(Text<UIExercise>("exerciseText"), testing::StartsWith("<color=#ff616f>1</color>/"));
}

TEST_F(ExerciseTest, ShowsNoNextLevelAfterTheHighest) {
    // The row ids serve as levels. Searching for the largest one keeps the test valid when the
    // table grows.
    int highest = 0;
    ExerciseManager::ForEach(
        [&](const Configs::Exercise* row) { highest = std::max(highest, row->Id); });
    player.exericeData->data->lv = highest;
    UIExercise::Open();
    Run(0.5);
    EXPECT_FALSE(Node<UIExercise>("nextValueTrans").ActiveSelf());
    EXPECT_FALSE(Node<UIExercise>("exerciseBtn").ActiveSelf());
    EXPECT_TRUE(Node<UIExercise>("exerciseBtnDisabledObj").ActiveSelf());
}

TEST_F(ExerciseTest, DrinkButtonSelectsAnOwnedDrinkOrOffersAMissingOne) {
    uiconsumables::Open();
    Run(0.5);
    EXPECT_EQ(Tip(1) + Tip(2), "装备中购买");
    TapOn(1, "interactBtn");
    EXPECT_EQ(Text<UITips>("tip"), "消耗品已装备");
    TapOn(2, "interactBtn");
    ASSERT_TRUE(uiconsumablespurchase::IsOpen());
    TakeRequests();
    // Without either item the purchase must fail, open the panel that tells where to get more, and
    // leave the purchase panel open for the second attempt.
    for (const int item : {10001, 10002}) SetItemCount(item, 0);
    uiconsumablespurchase::Show(2);
    Tap<uiconsumablespurchase>("costBtn");
    EXPECT_EQ(Text<UITips>("tip"), "购买材料不足");
    EXPECT_EQ(TakeRequests(), "GetGoodsDataReq ") << "a panel must show where to get coins";
    UiMore::Close();
    GiveItem(ItemConfManager::coinID, 1000);
    uiconsumablespurchase::Show(2);
    Tap<uiconsumablespurchase>("costBtn");
    EXPECT_FALSE(uiconsumablespurchase::IsOpen());
    EXPECT_EQ(Tip(2), "装备");
    const auto isMarkedAsNew = [] {
        return Drink(2).FindNode("redPointShowItem_New")->ActiveInHierarchy();
    };
    SetItemCount(ItemConfManager::coinID, 0);  // otherwise a dot shows that it can be upgraded
    Dispatch(EventsDef::ON_SYNC_ITEM_COUNT);
    EXPECT_TRUE(isMarkedAsNew());
    // Equipping drink 2 must do three things: move "装备中" from drink 1 to it, end its mark as new,
    // and make it the drink whose name and upgrade the page shows.
    TapOn(2, "interactBtn");
    EXPECT_EQ(Tip(1) + Tip(2), "装备装备中");
    EXPECT_FALSE(isMarkedAsNew());
    EXPECT_EQ(Text<uiconsumables>("showName"), ConsumableManager::Get(2)->Name)
        << "the button above must upgrade the drink that the player has chosen";
}

TEST_F(ExerciseTest, ClosesWhenThePlayerJumpsToAnotherPage) {
    player.userData->accountLevel = 30;
    UIExercise::Open();
    Run(0.5);
    // Opens the drinks on top of the exercise page, because one jump has to close both layers.
    uiconsumables::Open();
    Run(0.5);
    Dispatch(EventsDef::ON_JUMP_GOTO);
    EXPECT_FALSE(uiconsumables::IsOpen());
    EXPECT_FALSE(UIExercise::IsOpen());
}

TEST_F(ExerciseTest, MarksTheSelectedDrink) {
    // Adds drink 2 to the client's data without a purchase, so its tip starts as "装备" and not
    // "购买".
    player.consumableData->RefreshJuiceMap({.id = 2, .lv = 1});
    uiconsumables::Open();
    Run(0.5);
    EXPECT_EQ(Tip(1) + Tip(2), "装备中装备");
    // No Run or new Open follows, so the tips must already change during this call.
    player.equipsData->WearEquip(2);  // the server has accepted the change to drink 2
    EXPECT_EQ(Tip(1) + Tip(2), "装备装备中");
}

TEST_F(ExerciseTest, ShowsTheStateOfADrinkUpgrade) {
    // The prices come from the table row for drink 1 at level 1. The counts below match them
    // exactly, which also tests that having just enough is enough.
    const auto& level = *ConsumableUpgradeManager::GetByConsumableIdLv(1, 1);
    player.userData->accountLevel = 5;
    SetItemCount(ItemConfManager::coinID, level.CoinNum);
    SetItemCount(level.UpgradeMaterialId, level.UpgradeMaterialNum);
    SetItemCount(level.MaterialId, 100);
    uiconsumables::Open();
    Run(0.5);
    EXPECT_TRUE(Node<uiconsumables>("upgradeGo").ActiveSelf());
    EXPECT_EQ(Text<uiconsumables>("nextDesc"), "升级后：恢复30点体力");
    EXPECT_EQ(DisabledReason<uiconsumables>(), "");
    JuiceData drink = player.consumableData->allMap.at(1);
    // upgradeAt counts seconds but the clock milliseconds, hence the division. 125 seconds from
    // now are 2 minutes and 5 seconds, shown as 00:02:05.
    drink.upgradeAt = engine::Clock::UtcMilliseconds() / 1000 + 125;
    player.consumableData->RefreshJuiceMap(drink);
    uiconsumables::Open();
    EXPECT_EQ(Text<uiconsumables>("upgradeCountDown"), "升级中 00:02:05");
    EXPECT_FALSE(Node<uiconsumables>("upgradeGo").ActiveSelf());
    EXPECT_TRUE(Node<uiconsumables>("quickBuyGo").ActiveSelf());
    EXPECT_TRUE(Drink(1).FindNode("countDownTime")->ActiveSelf());
    EXPECT_EQ(DisabledReason<uiconsumables>("disabledReasonQuick"), "");
    SetItemCount(level.MaterialId, 0);
    Dispatch(EventsDef::ON_SYNC_ITEM_COUNT);
    EXPECT_EQ(DisabledReason<uiconsumables>("disabledReasonQuick"), "加速沙漏不足");
    // Ends the running upgrade and sets the highest level in one record, so neither the countdown
    // nor another upgrade may be offered.
    drink.upgradeAt = 0;
    drink.lv = ConsumableManager::Get(1)->MaxLv;
    player.consumableData->RefreshJuiceMap(drink);
    uiconsumables::Open();
    EXPECT_TRUE(Node<uiconsumables>("highest").ActiveSelf());
    EXPECT_FALSE(Node<uiconsumables>("upgradeGo").ActiveSelf());
}

TEST_F(ExerciseTest, HidesTheRedDotDuringADrinkUpgrade) {
    const auto& level = *ConsumableUpgradeManager::GetByConsumableIdLv(1, 1);
    GiveItem(ItemConfManager::expID, 20000);
    // Paying once leaves the full price of level 1 in stock, so the red dot cannot vanish merely
    // for lack of items. Only the running upgrade can hide it.
    GiveItem(ItemConfManager::coinID, 2 * level.CoinNum);
    GiveItem(level.UpgradeMaterialId, 2 * level.UpgradeMaterialNum);
    UIExercise::Open();
    Run(0.5);
    EXPECT_TRUE(Node<UIExercise>("consumeRedPoint").ActiveSelf());
    player.consumableData->UpgradeConsumableReq(1);
    Run(0.1);
    EXPECT_FALSE(Node<UIExercise>("consumeRedPoint").ActiveSelf());
}

// The first tap swaps the upgrade button for the one that finishes the upgrade, and the other way
// round. A quick second tap must not press the button that has just appeared. The unchanged 100
// pieces show this for the start, the visible upgradeGo for the finish.
TEST_F(ExerciseTest, TwoQuickTapsOnlyStartOrOnlyFinishAnUpgrade) {
    const auto& level = *ConsumableUpgradeManager::GetByConsumableIdLv(1, 1);
    GiveItem(ItemConfManager::expID, 20000);
    GiveItem(ItemConfManager::coinID, 10 * level.CoinNum);
    GiveItem(level.UpgradeMaterialId, 10 * level.UpgradeMaterialNum);
    GiveItem(level.MaterialId, 100);
    uiconsumables::Open();
    Run(0.5);
    TapTwice<uiconsumables>("upgradeBtn");
    EXPECT_TRUE(Node<uiconsumables>("quickBuyGo").ActiveSelf());
    EXPECT_EQ(player.itemDatas->GetItemCount(level.MaterialId), 100);
    TapTwice<uiconsumables>("quickBuyBtn");
    EXPECT_LT(player.itemDatas->GetItemCount(level.MaterialId), 100);
    EXPECT_TRUE(Node<uiconsumables>("upgradeGo").ActiveSelf());
}

TEST_F(ExerciseTest, ShowsWhyADrinkCannotBeUpgraded) {
    // Drink 2 gets level 2 while drink 1 stays selected at first. Drink 1 lacks only coins,
    // whereas drink 2 lacks coins and the account level, and the level is the reason shown.
    player.consumableData->RefreshJuiceMap({.id = 2, .lv = 2});
    player.userData->accountLevel = 1;
    SetItemCount(ItemConfManager::coinID, 0);
    uiconsumables::Open();
    Run(0.5);
    EXPECT_EQ(DisabledReason<uiconsumables>(), "材料不足");
    TapOn(2, "selectedBtn");
    EXPECT_EQ(DisabledReason<uiconsumables>(), "角色2级后能升级");
    player.userData->accountLevel = 2;
    // Coins are still missing, so this reason also takes precedence over the shortage. The tap
    // below selects the drink again, which refreshes the page.
    player.consumableData->existUpgradeItem = true;
    TapOn(2, "selectedBtn");
    // Rounded to whole pixels, characters have slightly different proportions on each screen.
    for (const int width : {360, 540, 720, 1080}) {
        engine::Screen::SetSize(width, width * 16 / 9);
        Run(0.1);
        EXPECT_EQ(DisabledReason<uiconsumables>(), "另一种正在升级") << width;
    }
}

}  // namespace
