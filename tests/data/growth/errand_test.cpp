/*
 * Checks which errand Errand::Choose names for a player and how the text of a chosen errand
 * changes while the player acts. Start logs in to a new DirectServer, Own sets the count of an
 * item there, and Synchronize brings it to the client. Equipment, coaches and levels are often
 * written straight into the client's data instead. A request takes effect when server->Answer()
 * runs, so that call stands between an action and its check. An empty text means that there is
 * nothing to do, or that the errand is done.
 */
#include "data/growth/errand.h"

#include "config/tables/item_conf.h"
#include "core/app.h"
#include "core/timers/time_mgr.h"
#include "data/growth/coachs_data.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/items_data.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/rewards/shop_datas.h"
#include "data/user_datas.h"
#include "gameserver/player.pb.h"
#include "match/match_content.h"
#include "support/direct_server.h"
#include "support/online_test.h"

namespace {

// These IDs, and the names and prices behind the expected texts, belong to the loaded content. A
// change of its balance can therefore change the results below.
constexpr int Gold = ItemConfManager::coinID, Letter = ItemConfManager::recruitID, Gear = 20004,
              Strings = 20006, Soles = 20007, Notes = 20001, Chest = 60001, BetterChest = 60002,
              Card = 70001, OtherCard = 70002, SmallGift = 71001, Gift = 71002;
constexpr int FirstRacket = 30001, BetterRacket = 30004, FirstShoes = 31001, BetterShoes = 31002;
constexpr int Coach = 1001, OtherCoach = 1002, BestCoach = 1007;
// Sends the player to repeat old levels for experience. It is the fallback when nothing can be
// collected, put on or paid for.
constexpr const char* RepeatLevels = "去旧关快速比赛，攒经验";

// The player has reached account level 5 and level 30 of the story, but can't pay for anything.
class ErrandTest : public OnlineTest {
  protected:
    ErrandTest() {
        // LoadContent returns the problems as text, so an empty string means that the tables were
        // loaded.
        EXPECT_EQ(LoadContent(), "");
        app.timeMgr = std::make_shared<TimeMgr>();
        Start();
    }

    void Start() {
        player.Init();
        // The player is a singleton and the server is rebuilt, so a test can call Start again for
        // each of its cases without keeping items from the previous one.
        server.reset();
        server.emplace();
        // Has to be set before the login is answered, because the client learns its progress from
        // that answer.
        server->Player().Snapshot().mutable_playerlv()->set_bestlv(30);
        player.OnLogin();
        server->Answer();
        // 350 experience is account level 5, which limits exercise to level 5 and leaves the
        // second coach slot locked.
        Own(ItemConfManager::expID, 350);
        for (const int item : {Gold, Gear, Strings, Soles, SmallGift, Chest, Letter}) Own(item, 0);
        // Gains are judged relative to this power. At 100, one level of exercise counts as a real
        // gain, while at 1000 it is below 1 %.
        player.userData->powerCount = 100;
    }
    void Own(int item, std::int64_t count) {
        server::PlayerAccount& account = server->Player();
        // Paying the whole stock first makes count the new total and not an addition. A count of 0
        // then only empties the stock.
        EXPECT_TRUE(account.Pay({{item, account.CountOf(item)}}));
        if (count > 0) account.Give({item}, {static_cast<int>(count)});
        Synchronize();
    }
    // The server sends notifications only together with a response.
    void Synchronize() {
        player.shopDatas->ReqAllShop();
        server->Answer();
    }
    void PutInSlot(int coach, int slot, int level = 1) {
        // Writes only the client's data: the coach is owned with one star and also stands in the
        // slot. The server isn't asked, so even a locked slot can be filled.
        player.coachData->coachData[coach] = {.id = coach, .star = 1};
        player.coachData->slotData[slot] = {
            .id = slot, .coachId = coach, .coachLv = level, .trainingLv = 1};
    }

    App& app = engine::SceneObject::Create("App").AddComponent<App>();
    PlayerDatas& player = PlayerDatas::GetInstance();
    // Empty until Start fills it, so that a restart gets a server with a new account.
    std::optional<DirectServer> server;
};

TEST_F(ErrandTest, ChoosesFirstWhatCostsNothingThenTheUpgradeThatAddsMost) {
    using Prepare = std::function<void()>;
    const auto bestLevel = [this](int level) -> Prepare {
        // The helpers return functions that run later, in the loop over the cases. They copy their
        // arguments, because references to them would no longer be valid by then.
        return [=, this] { player.battleLvData->data->bestLv = level; };
    };
    const auto rackets = [this](EquipData worn, EquipData other) -> Prepare {
        return [=, this] {
            for (const EquipData& racket : {worn, other})
                player.equipsData->allEquipMap[racket.id] = racket;
            // Both rackets are stored before one is put on, so the other is what Choose can
            // recommend instead.
            player.equipsData->WearEquip(worn.id);
        };
    };
    const auto betterShoes = [this](int level, int playersPower) -> Prepare {
        return [=, this] {
            player.equipsData->allEquipMap[BetterShoes] = {.id = BetterShoes, .lv = level};
            player.userData->powerCount = playersPower;
        };
    };
    // Puts coaches into the first slots. The player also has another coach with two stars.
    const auto coaches = [this](std::vector<int> inSlots, int other = 0, int level = 1) -> Prepare {
        return [=, this] {
            int slot = 0;
            // Slots are numbered from 1, hence the increment before the call.
            for (const int coach : inSlots) PutInSlot(coach, ++slot, level);
            if (other != 0) player.coachData->coachData[other] = {.id = other, .star = 2};
        };
    };
    constexpr int Done = 5;  // as much exercise as the account level allows
    const struct {
        const char* situation;
        int exercise;
        std::map<int, int> items;
        const char* text;
        // Cases without a preparation get a function that does nothing. Calling an empty
        // std::function would throw.
        Prepare prepare = [] {};
    } cases[] = {
        {"no gold", 1, {}, RepeatLevels},
        {"chests are locked, and there is nothing to repeat", 1, {{Chest, 1}}, "", bestLevel(1)},
        {"no gold, but a chest", 1, {{Chest, 1}}, "去球馆主页，打开礼盒"},
        {"gold, and a chest", 1, {{Gold, 450}, {Chest, 1}}, "去球馆主页，打开礼盒"},
        {"no gold, but a letter to a coach", 1, {{Letter, 1}}, "去签约页，签约教练"},
        {"gold for two levels", 1, {{Gold, 450}}, "去装备页，锻炼2次"},
        {"more gold than the account level allows", 1, {{Gold, 9000}}, "去装备页，锻炼4次"},
        {"the equipment page is locked", 1, {{Gold, 450}}, "", bestLevel(1)},
        {"strings", Done, {{Gold, 300}, {Strings, 11}}, "去装备页，启程拍升2次"},
        {"soles", Done, {{Gold, 100}, {Soles, 2}}, "去装备页，轻跃鞋升1次"},

        // At level 16, the first racket is a little stronger than the better one at level 1. Two
        // upgrades of the better one make up for that, but not for level 20.
        {"better racket",
         1,
         {{Gold, 5000}},
         "去装备页，装备“赤焰”",
         rackets({FirstRacket, 2}, {BetterRacket, 1})},
        {"better racket after upgrades",
         Done,
         {{Gold, 1200}, {Strings, 6}},
         RepeatLevels,
         rackets({FirstRacket, 16}, {BetterRacket, 1})},
        {"better shoes", 1, {{Gold, 5000}}, "去装备页，穿上“追风”", betterShoes(5, 100)},
        {"shoes and exercise that add little",
         1,
         {{Gold, 150}},
         "去装备页，穿上“追风”",
         betterShoes(5, 10'000)},
        {"shoes that add little, exercise that adds more",
         1,
         {{Gold, 5000}},
         "去装备页，锻炼4次",
         betterShoes(1, 1000)},
        {"shoes that add little, and a chest",
         1,
         {{BetterChest, 1}},
         "去球馆主页，打开礼盒",
         betterShoes(5, 10'000)},
        {"stronger old racket",
         Done,
         {{Gold, 1200}, {Strings, 6}},
         "去装备页，赤焰拍升2次",
         rackets({BetterRacket, 1}, {FirstRacket, 16})},
        {"much stronger old racket",
         Done,
         {{Gold, 1200}, {Strings, 6}},
         "去装备页，装备“启程”",
         rackets({BetterRacket, 1}, {FirstRacket, 20})},

        {"empty slot", 1, {{Gold, 5000}}, "去教练页，点选择教练", coaches({}, OtherCoach)},
        {"locked slot", Done, {}, RepeatLevels, coaches({BestCoach}, OtherCoach)},
        {"better coach", 1, {{Gold, 5000}}, "去教练页，替换成白鹭", coaches({Coach}, BestCoach)},
        {"gifts for two levels of one coach and one of another",
         Done,
         {{Gold, 320}, {SmallGift, 8}},
         "去教练页，赠送升级3次",
         coaches({Coach, OtherCoach})},
        {"gifts for two levels, but the second one needs a breakthrough",
         Done,
         {{Gold, 5000}, {Gift, 9}, {Notes, 10}},
         "去教练页，赠送升级1次",
         coaches({Coach}, 0, 4)},
        {"notes for a breakthrough",
         Done,
         {{Gold, 5000}, {Gift, 9}, {Notes, 10}},
         "去教练页，赠送突破1次",
         coaches({Coach}, 0, 5)},
        {"gear", Done, {{Gold, 600}, {Gear, 6}}, "去教练页，特训2次", coaches({Coach}, 0, 3)},
        // The first card is the coach. The first two stars cost 2 cards each.
        {"cards for one star",
         Done,
         {{Gold, 400}, {Card, 3}},
         "去教练页，进阶1次",
         coaches({Coach})},
        {"cards for two", Done, {{Gold, 1200}, {Card, 5}}, "去教练页，进阶2次", coaches({Coach})},
        {"cards for two coaches, gold for one",
         Done,
         {{Gold, 400}, {Card, 3}, {OtherCard, 3}},
         "去教练页，进阶1次",
         coaches({Coach, OtherCoach})},
    };
    for (const auto& [situation, exercise, items, text, prepare] : cases) {
        SCOPED_TRACE(situation);
        // A new login for each case, so that equipment and coaches of the previous one don't
        // count.
        Start();
        player.exericeData->data->lv = exercise;
        for (const auto& [item, count] : items) Own(item, count);
        // Comes after the items, because it edits only the client's data and needs no further
        // answer from the server.
        prepare();
        EXPECT_EQ(Errand::Choose().Text(), text);
    }
}

TEST_F(ErrandTest, RecommendsRacketsToExhaustedPlayersOnlyIfNothingElseHelps) {
    player.equipsData->allEquipMap[BetterRacket] = {.id = BetterRacket, .lv = 1};
    // An exhausted player is sent to a racket when there is no alternative, although it is free
    // and clearly better.
    EXPECT_EQ(Errand::Choose(true).Text(), "去装备页，装备“赤焰”");
    Own(Gold, 150);
    EXPECT_EQ(Errand::Choose(true).Text(), "去装备页，锻炼1次");
    EXPECT_EQ(Errand::Choose().Text(), "去装备页，装备“赤焰”");
    player.userData->powerCount = 1000;  // one level of exercise adds less than 1 %
    // The same gold no longer helps, because the gain of exercise has become too small to go
    // before the racket.
    EXPECT_EQ(Errand::Choose(true).Text(), "去装备页，装备“赤焰”");
}

TEST_F(ErrandTest, RecommendsToExhaustedPlayersFirstWhatGivesEndurance) {
    player.exericeData->data->lv = 5;  // as much as the account level allows
    PutInSlot(OtherCoach, 1);          // whose training gives only power
    // Only the first element needs to name std::pair, because the type of the list is deduced from
    // it. The gold is enough for the training or for the gifts, so the choice depends on what they
    // add.
    for (const auto& [item, count] : {std::pair(Gold, 200), {Gear, 2}, {SmallGift, 2}})
        Own(item, count);
    EXPECT_EQ(Errand::Choose().Text(), "去教练页，特训1次");
    EXPECT_EQ(Errand::Choose(true).Text(), "去教练页，赠送升级1次");

    // At level 4, the first shoes give more endurance than the better ones at level 1, but less
    // power. The two kinds of player therefore get different advice.
    for (const auto& [shoes, level] : {std::pair(FirstShoes, 4), {BetterShoes, 1}})
        player.equipsData->allEquipMap[shoes] = {.id = shoes, .lv = level};
    EXPECT_EQ(Errand::Choose().Text(), "去装备页，穿上“追风”");
    EXPECT_EQ(Errand::Choose(true).Text(), "去教练页，赠送升级1次") << "these shoes give less";
}

TEST_F(ErrandTest, StaysTheSameUntilItIsDone) {
    Own(Gold, 1000);
    Errand errand = Errand::Choose();
    // The errand fixes its goal here, three levels of exercise. Text then names how many of them
    // are left and can be paid for.
    EXPECT_EQ(errand.Text(), "去装备页，锻炼3次");
    const auto exercise = [&] {
        player.exericeData->UpgradeLv(nullptr);
        server->Answer();
        return errand.Text();
    };
    EXPECT_EQ(exercise(), "去装备页，锻炼2次");
    player.equipsData->allEquipMap[BetterRacket] = {.id = BetterRacket, .lv = 1};
    Own(Gold, 5000);
    // Neither the better racket nor gold for more levels changes a chosen errand, while a new
    // choice would name the racket.
    EXPECT_EQ(errand.Text(), "去装备页，锻炼2次");
    EXPECT_EQ(Errand::Choose().Text(), "去装备页，装备“赤焰”");
    // The player buys something else, then earns more gold.
    Own(Gold, 300);
    EXPECT_EQ(errand.Text(), "去装备页，锻炼1次");
    Own(Gold, 0);
    // Without gold the text is empty, but the goal isn't lost. With new gold, the last two of the
    // three levels follow.
    EXPECT_EQ(errand.Text(), "");
    Own(Gold, 5000);
    EXPECT_EQ(exercise(), "去装备页，锻炼1次");
    EXPECT_EQ(exercise(), "");
}

TEST_F(ErrandTest, EndsWhenThePlayerUsesTheEquipmentOrCoach) {
    server->Player().Give({BetterRacket, 70001, 70002}, {1, 1, 1});
    // Give changes only the server's account, so the client needs this exchange to learn of the
    // racket and the two coaches.
    Synchronize();
    Errand errand = Errand::Choose();
    EXPECT_EQ(errand.Text(), "去装备页，装备“赤焰”");
    player.equipsData->WearEquipReq(BetterRacket);
    server->Answer();
    // The player still has coaches for the empty slot, but a finished errand doesn't turn into
    // another one.
    EXPECT_EQ(errand.Text(), "");

    Own(ItemConfManager::expID, 500);  // unlocks the second slot
    errand = Errand::Choose();
    EXPECT_EQ(errand.Text(), "去教练页，点选择教练");
    player.coachData->UseCoach(Coach, 1);
    server->Answer();
    EXPECT_EQ(errand.Text(), "") << "the other empty slot is the next errand";
}

TEST_F(ErrandTest, CountsTheGiftsThatACoachHasAlreadyGot) {
    server->Player().Give({70001}, {1});
    Synchronize();
    player.coachData->UseCoach(Coach, 1);
    server->Answer();
    Own(Gold, 240);
    // The two levels need 20 + 40 = 60 of the 100 points, and the 240 gold pays for both.
    Own(Gift, 2);  // 100 points, for levels that cost 20 and 40
    // Exercise is at its limit, so it can't compete with the gifts for the gold.
    player.exericeData->data->lv = 5;
    Errand errand = Errand::Choose();
    // The text is compared before each upgrade, so the empty one is expected after the second.
    for (const char* const text : {"去教练页，赠送升级2次", "去教练页，赠送升级1次", ""}) {
        EXPECT_EQ(errand.Text(), text);
        player.coachData->UpgradeCoachLevel(1, player.coachData->FillGifts(1));
        server->Answer();
    }
}

TEST_F(ErrandTest, NamesAnUpgradeAsSoonAsThePlayerHasEarnedIt) {
    Own(Chest, 1);
    Errand errand = Errand::Choose();
    EXPECT_EQ(errand.Text(), "去球馆主页，打开礼盒");
    Own(Gold, 150);
    player.userData->powerCount = 1000;  // one level of exercise adds less than 1 %
    // The small gain of exercise doesn't displace the chest that is still waiting.
    EXPECT_EQ(errand.Text(), "去球馆主页，打开礼盒");
    Own(Gold, 0);
    Own(Chest, 0);
    // With neither chest nor gold, the same errand now sends the player to old levels.
    EXPECT_EQ(errand.Text(), RepeatLevels);
    Own(Gold, 150);
    EXPECT_EQ(errand.Text(), "去装备页，锻炼1次") << "even a small upgrade costs less time";
    Own(Gold, 5000);
    // Once an upgrade is named, it is the goal, and gold for more levels no longer extends it.
    EXPECT_EQ(errand.Text(), "去装备页，锻炼1次");
}

TEST_F(ErrandTest, NamesTheBestUpgradeAfterChestsAlsoIfThePlayerHasBoughtAnother) {
    // The level bought in between costs 150. Of 1000 gold, 850 remain and pay for two more levels,
    // while 150 gold leaves nothing to name after the chest.
    for (const auto& [gold, text] : {std::pair(1000, "去装备页，锻炼2次"), {150, ""}}) {
        Start();
        Own(Gold, gold);
        Own(Chest, 1);
        Errand errand = Errand::Choose();
        // Buying exercise doesn't end an errand that is about the chest.
        player.exericeData->UpgradeLv(nullptr);
        server->Answer();
        EXPECT_EQ(errand.Text(), "去球馆主页，打开礼盒");
        Own(Chest, 0);
        EXPECT_EQ(errand.Text(), text);
    }
}

TEST_F(ErrandTest, NamesOnlyAnUpgradeAfterTheEquipmentFromChests) {
    for (const auto& [gold, upgrade] : {std::pair(150, "去装备页，锻炼1次"), {0, ""}}) {
        Start();
        Own(Gold, gold);
        Own(Chest, 1);
        Errand errand = Errand::Choose();
        EXPECT_EQ(errand.Text(), "去球馆主页，打开礼盒");
        // Own synchronizes right after this, so the client learns of the racket together with the
        // loss of the chest, as if the chest had contained it.
        server->Player().Give({BetterRacket}, {1});
        Own(Chest, 0);
        EXPECT_EQ(errand.Text(), "去装备页，装备“赤焰”");
        player.equipsData->WearEquipReq(BetterRacket);
        server->Answer();
        // After the racket, one affordable upgrade may follow. Without gold, the errand ends here.
        EXPECT_EQ(errand.Text(), upgrade);
        // In the case without gold, this request can't be paid for, and the text stays empty.
        player.exericeData->UpgradeLv(nullptr);
        server->Answer();
        EXPECT_EQ(errand.Text(), "");
    }
}

TEST_F(ErrandTest, IsDoneWhenThePlayerHasEarnedGoldAndUpgraded) {
    Errand errand = Errand::Choose();
    EXPECT_EQ(errand.Text(), RepeatLevels);
    // Text isn't called between earning the gold and spending it, so the errand has to notice the
    // upgrade although it never named it.
    Own(Gold, 150);
    player.exericeData->UpgradeLv(nullptr);
    server->Answer();
    EXPECT_EQ(errand.Text(), "");
}

TEST_F(ErrandTest, AnnouncesAlsoToExhaustedPlayersWhatSavesStamina) {
    Errand errand = Errand::Choose(true);
    EXPECT_EQ(errand.Text(), RepeatLevels);
    player.equipsData->allEquipMap[BetterRacket] = {.id = BetterRacket, .lv = 1};
    Own(Gold, 150);
    // The racket is free and also new, but for an exhausted player the errand turns to exercise.
    EXPECT_EQ(errand.Text(), "去装备页，锻炼1次");
}

}  // namespace
