/*
 * Checks how the client handles upgrades of drinks: the price of finishing one at once, the
 * refusals before a request, the correction of the clock, the repeated request after the
 * countdown, and the order of the list. The fixture loads small tables, and the tests put drinks
 * straight into ConsumableData or pass it a server response through Receive. Run lets time pass,
 * while TakeLog and TakeRequests show what was reported and what was sent.
 */
#include "data/growth/consumable_data.h"

#include "config/tables/consumable.h"
#include "config/tables/consumable_upgrade.h"
#include "config/tables/role_lv.h"
#include "core/events/equip_events.h"
#include "core/utils/time_util.h"
#include "data/growth/equips_data.h"
#include "data/player_test.h"
#include "gameserver/equip.pb.h"

namespace {

constexpr int Gold = 10001, Leaf = 700, Ice = 701;

class ConsumableDataTest : public PlayerTest {
  protected:
    ConsumableDataTest() {
        // The 2 is the highest level of drinks at account level 1. The last refusal in
        // OnlyOneDrinkCanBeUpgradedAtATime depends on it.
        LoadRows<RoleLvManager>("1,0,9,2,9\n");
        // The third column ranks the drinks in the list, for example 3 for drink 2 and 1 for
        // drinks 1 and 4.
        LoadRows<ConsumableManager>(
            "1,a,1,x,0,,9,0\n2,b,3,x,0,,9,0\n3,c,2,x,5,,9,0\n4,d,1,x,5,,9,0\n5,e,4,x,0,,9,0\n");
    }
    // Sets the duration of an upgrade and the materials that it needs. Both determine the price of
    // finishing it at once.
    void Upgrade(int time, int materials) {
        // The first row, for drink 1 at level 1, takes both arguments: the seconds and the number
        // of Ice. Starting that upgrade costs 10 gold and one Leaf. The other rows, for drink 1 at
        // level 2 and drink 2 at level 1, stay at 60 seconds and one Ice.
        LoadRows<ConsumableUpgradeManager>(
            fmt::format("1,1,1,10,700,1,{},701,{},0,0,,,0\n2,1,2,10,700,1,60,701,1,0,0,,,0\n"
                        "3,2,1,10,700,1,60,701,1,0,0,,,0\n",
                        time, materials));
    }
    static JuiceData Drink(int id, std::int64_t secondsLeft, int level = 1) {
        // Idle becomes the timestamp 0, which stands for no running upgrade. Other values count
        // from the current time, so 0 and negative numbers give an upgrade that is already due.
        return {id, level, secondsLeft == Idle ? 0 : TimeUtil::Stamp_NowDateTime() + secondsLeft};
    }
    // Fills in the drink of a response.
    static void Fill(Share::JuiceData& message, const JuiceData& drink) {
        message.set_id(drink.id);
        message.set_lv(drink.lv);
        message.set_upgradeat(drink.upgradeAt);
    }

    // Lies far outside the times in use, because 0 and -1 already describe upgrades that are due.
    static constexpr std::int64_t Idle = INT64_MAX;
    ConsumableData& drinks = *player.consumableData;
};

TEST_F(ConsumableDataTest, PriceOfFinishingAtOnceDependsOnTheRemainingTime) {
    // The prices fit the minutes left, rounded up, times the Ice per minute, also rounded up. With
    // 125 of 600 seconds left, that is 3 minutes at 25 / 10, so 3 * 3 = 9. With 61 of 90 seconds,
    // it is 2 * 4 = 8. A table time of 0 leaves nothing to divide by, and the price is the full 7.
    const struct {
        int time, materials, left, price;
    } cases[] = {{600, 25, 125, 9},    {600, 25, 60, 3}, {600, 25, 0, 0}, {600, 25, -1, -1},
                 {3600, 40, 1801, 31}, {90, 7, 61, 8},   {0, 7, 61, 7}};
    for (const auto& [time, materials, left, price] : cases) {
        SCOPED_TRACE(fmt::format("{} of {}", left, time));
        Upgrade(time, materials);
        drinks.RefreshJuiceMap(Drink(1, left));
        EXPECT_EQ(drinks.GetQuickUpgradeMaterialCount(), price);
        // One Ice too few must fail and the exact price must suffice. For the overdue upgrade with
        // the price -1, the two counts are -2 and -1.
        SetItemCount(Ice, price - 1);
        EXPECT_FALSE(drinks.CanQuickUpgrade(1));
        SetItemCount(Ice, price);
        EXPECT_TRUE(drinks.CanQuickUpgrade(1));
        // Drink 2 has no running upgrade, so the Ice that pays for drink 1 doesn't help it.
        EXPECT_FALSE(drinks.CanQuickUpgrade(2));
    }
}

TEST_F(ConsumableDataTest, OnlyOneDrinkCanBeUpgradedAtATime) {
    Upgrade(600, 5);
    drinks.RefreshJuiceMap(Drink(1, Idle));
    drinks.RefreshJuiceMap(Drink(2, Idle));
    const auto ask = [&](int id) {
        drinks.UpgradeConsumableReq(id);
        // Joins messages and requests, so a comparison with the message alone also proves that
        // nothing was sent.
        return TakeLog() + TakeRequests();
    };
    EXPECT_EQ(ask(1), "升级材料不足 ");
    EXPECT_EQ(player.itemDatas->uiCache.getMoreItemId, Leaf)
        << "a pop-up must show where to get the missing item";
    // Exactly the price in the first row. Ice isn't needed here, because it pays only for
    // finishing at once.
    SetItemCount(Gold, 10);
    SetItemCount(Leaf, 1);
    EXPECT_THAT(ask(1), testing::HasSubstr("UpgradeJuiceLevel"));
    Equip::UpgradeJuiceLevelRsp response;
    // The table says 600 seconds, but the server's end is 601 seconds away by the client's clock.
    // The client takes the extra second as its own lag.
    Fill(*response.mutable_juice(), Drink(1, 601));
    Receive(response);
    EXPECT_EQ(drinks.GetQuickUpgradeSecondTime(), 600) << "the client's clock was a second behind";
    EXPECT_EQ(ask(2), "当前有正在升级的消耗品！ ");
    // Drink 1 is still being upgraded, so this shows that missing materials are reported before
    // the running upgrade.
    SetItemCount(Leaf, 0);
    EXPECT_EQ(ask(2), "升级材料不足 ");
    SetItemCount(Leaf, 1);
    drinks.RefreshJuiceMap(Drink(1, Idle, 2));
    EXPECT_EQ(ask(1), "等级达到当前上限 ");
}

// The server may have other tables than the client.
TEST_F(ConsumableDataTest, LongerUpgradesOfTheServerDoNotChangeTheClock) {
    Upgrade(600, 5);
    SetItemCount(Gold, 10);
    SetItemCount(Leaf, 1);
    // In the second case, the response has taken a second longer than the login's.
    for (const int end : {660, 659}) {
        // Ends the upgrade of the previous round, which would otherwise block the next request.
        drinks.RefreshJuiceMap(Drink(1, Idle));
        drinks.UpgradeConsumableReq(1);
        Equip::UpgradeJuiceLevelRsp response;
        Fill(*response.mutable_juice(), Drink(1, end));
        Receive(response);
        // The table still says 600 seconds. A minute more is taken as a longer upgrade and not as
        // a slow clock, so the remaining time stays as the server gave it.
        EXPECT_EQ(drinks.GetQuickUpgradeSecondTime(), end);
    }
}

TEST_F(ConsumableDataTest, RepeatsTheRequestUntilADueUpgradeIsCompleted) {
    Upgrade(600, 5);
    RecordEvent("counted", EventsDef::ON_CONSUME_UPDATE);
    drinks.RefreshJuiceMap(Drink(1, 9));
    Run(1.5);
    // The countdown has reported once in 1.5 seconds, and nothing is sent while time remains.
    EXPECT_EQ(TakeLog(), "counted:1 ");
    EXPECT_EQ(TakeRequests(), "");
    drinks.RefreshJuiceMap(Drink(1, -1));
    Run(1.5);
    EXPECT_THAT(TakeRequests(), testing::HasSubstr("JuiceUpgradeEnd"));
    EXPECT_FALSE(drinks.existUpgradeItem);
    TakeLog();

    // For the client, the upgrade is finished. The server's clock is slower, so the server refuses
    // to end the upgrade.
    Equip::JuiceUpgradeEndRsp response;
    response.set_code(Code::MISS_DATA);
    Receive(response);
    Run(2);
    EXPECT_EQ(TakeRequests(), "");
    // Two seconds after the refusal were too early, but the request must come within eight.
    Run(6);
    EXPECT_THAT(TakeRequests(), testing::HasSubstr("JuiceUpgradeEnd"));
    Receive(response);  // after a second refusal, the client waits longer before it asks again
    Run(8);
    EXPECT_EQ(TakeRequests(), "");
    // This time the request comes between 8 and 13 seconds after the refusal.
    Run(5);
    EXPECT_THAT(TakeRequests(), testing::HasSubstr("JuiceUpgradeEnd"));
    response.set_code(Code::SUCCESS);
    // A success that returns the drink unchanged, still at level 1 and due, doesn't end the
    // upgrade. The client asks again, now between 15 and 23 seconds later.
    Fill(*response.mutable_juice(), drinks.allMap[1]);
    Receive(response);
    Run(15);
    EXPECT_EQ(TakeRequests(), "");
    Run(8);
    EXPECT_THAT(TakeRequests(), testing::HasSubstr("JuiceUpgradeEnd"));
    // Level 2 without a running upgrade is what finally stops the requests.
    Fill(*response.mutable_juice(), Drink(1, Idle, 2));
    Receive(response);
    Run(10);
    EXPECT_EQ(TakeRequests(), "");
    EXPECT_EQ(drinks.GetDrinkLevel(1), 2);
}

TEST_F(ConsumableDataTest, LogoutStopsTheCountdown) {
    // An overdue upgrade sends its request within 1.5 seconds, as the previous test shows, so
    // three quiet seconds prove that Init has stopped it.
    drinks.RefreshJuiceMap(Drink(1, -1));
    player.Init();
    Run(3);
    EXPECT_EQ(TakeRequests(), "");
}

TEST_F(ConsumableDataTest, ListsTheWornDrinkFirstAndMarksNewOnes) {
    drinks.RefreshJuiceMap(Drink(1, Idle));
    drinks.RefreshJuiceMap(Drink(2, Idle));
    // Owned drinks come first, the higher rank leading: 2, then 1. The missing ones follow from
    // the lowest rank up: 4, 3, 5.
    EXPECT_EQ(drinks.GetConsumableList(), (std::vector{2, 1, 4, 3, 5}));
    player.equipsData->equipMap[Configs::EquipPart::Juice] = 3;
    // The worn drink leads even though the player's map doesn't contain it.
    EXPECT_EQ(drinks.GetConsumableList(), (std::vector{3, 2, 1, 4, 5}));

    // Drink 1 gets no mark as new, but drink 5 does, and its mark shows as a red dot until it is
    // clicked.
    drinks.RefreshJuiceNewMap(1);
    EXPECT_FALSE(drinks.HaveNew());
    drinks.RefreshJuiceNewMap(5);
    EXPECT_TRUE(drinks.NeedRedPoint(RPLevel::Menu, 0));
    drinks.ClickJuiceNewMap(5);
    EXPECT_FALSE(drinks.NeedRedPoint(RPLevel::Menu, 0));
}

}  // namespace
