/*
 * Checks the rules for coaches: which gifts fill a level, which upgrades are affordable, when red
 * dots appear and how much power a change brings. The fixture loads small tables, and Snapshot()
 * places coaches in slots the way a login does. Tests then change item counts, the account's level
 * or single fields and ask again. The later tests send requests, pass in responses by hand and
 * compare the recorded events and callbacks.
 */
#include "data/growth/coachs_data.h"

#include "config/tables/coach.h"
#include "config/tables/coach_advance.h"
#include "config/tables/coach_slot.h"
#include "config/tables/coach_train_upgrade.h"
#include "config/tables/coach_upgrade1.h"
#include "config/tables/item_conf.h"
#include "config/tables/open_function.h"
#include "config/tables/role_lv.h"
#include "config/tables/shop_goods.h"
#include "core/events/coach_events.h"
#include "core/events/red_dot_events.h"
#include "data/growth/coach_attribute_collection.h"
#include "data/growth/equips_data.h"
#include "data/player_test.h"
#include "data/rewards/ad_data.h"
#include "gameserver/ballcourt.pb.h"
#include "gameserver/coach.pb.h"
#include "gameserver/external.pb.h"
#include "gameserver/player.pb.h"
#include "gameserver/shop.pb.h"

namespace {

// Item IDs. Stone is the 500 in the cost columns of the tables below; the last three are gifts.
constexpr int Gold = 10001, Stone = 500, Card = 71, Towel = 72, Shuttle = 73;

class CoachsDataTest : public PlayerTest {
  protected:
    CoachsDataTest() {
        LoadRows<RoleLvManager>("1,0,9,9,3\n2,100,9,9,9\n");
        LoadRows<CoachManager>("7,A,1,1,0,1,4,,0,0,\n8,B,3,1,0,0,4,,0,0,\n9,C,5,1,0,0,4,,0,0,\n");
        LoadRows<CoachSlotManager>("1,1,\n2,2,\n");
        // Each level costs 10 gold. Only level 2 also needs material: 2 of item 500. A level takes
        // 250 points.
        LoadRows<CoachUpgrade1Manager>(
            "1,7,1,10,0,0,250,[1],[2],1,1\n2,7,2,10,500,2,250,[1],[2],1,1\n"
            "3,7,3,10,0,0,250,[1],[2],1,1\n4,7,4,10,0,0,250,[1],[2],1,1\n");
        LoadRows<CoachTrainUpgradeManager>(
            "1,4,1,10,500,2,[7],[1],2\n2,4,2,10,0,0,[7],[1],1\n3,4,3,0,0,0,[7],[1],1\n");
        // The first star costs 10 gold and 1 stone, one stone less than a training or level 2. The
        // tests use this to tell the upgrades apart.
        LoadRows<CoachAdvanceManager>(
            "1,7,1,10,500,1,[1],[1],0\n2,7,2,10,0,0,[1],[1],0\n3,7,3,0,0,0,[1],[1],0\n");
        // The shuttle's row stands before the towel's, so choosing gifts in table order would give
        // a different result than choosing by quality.
        LoadRows<ItemConfManager>(
            "71,card,,10,,9,10,1\n73,shuttle,,10,,9,100,3\n72,towel,,10,,9,50,2\n"
            "74,dust,,10,,9,0,4\n");
    }

    // Gives the module a snapshot with the coach of each slot and the stars of each coach.
    void Snapshot(const std::map<int, int>& places, const std::map<int, int>& stars,
                  int level = 1) {
        Player::EnterMainViewRsp snapshot;
        for (const auto& [slot, coach] : places) {
            Share::CoachSlotData& data = *snapshot.add_slots();
            data.set_id(slot);
            data.set_coachid(coach);
            data.set_coachlv(level);
            data.set_traininglv(1);
        }
        for (const auto& [coach, star] : stars) {
            snapshot.add_coachs()->set_id(coach);
            // Refers to the coach that the line before has just added.
            snapshot.mutable_coachs()->rbegin()->set_star(star);
        }
        coachs.OnSnapshot(snapshot);
    }

    CoachsData& coachs = *player.coachData;
};

TEST_F(CoachsDataTest, ChoosesGiftsOfLowQualityFirst) {
    Snapshot({{1, 7}}, {{7, 1}});
    // The points that the slot has, the gifts that the player has, and the gifts that are taken.
    // The level needs 250 points. The gifts are worth 10, 50 and 100 points.
    const std::tuple<int, std::vector<int>, std::vector<int>> cases[] = {
        {0, {5, 3, 2}, {5, 3, 1}},    // 5 * 10 + 3 * 50 points are too few, so 100 are added
        {220, {1, 5, 0}, {1, 1, 0}},  // 30 points are missing: 10 + 50 are enough
        {250, {5, 5, 5}, {0, 0, 0}},
        {300, {5, 5, 5}, {0, 0, 0}},  // the level is complete, so no gift is taken
    };
    for (const auto& [progress, held, taken] : cases) {
        SCOPED_TRACE(progress);
        coachs.slotData[1].coachLvExp = progress;
        SetItemCount(Card, held[0]);
        SetItemCount(Towel, held[1]);
        SetItemCount(Shuttle, held[2]);
        const std::map<int, int> expected{{Card, taken[0]}, {Towel, taken[1]}, {Shuttle, taken[2]}};
        EXPECT_EQ(coachs.FillGifts(1).gifts, expected);
        // This holds for every case, even when the slot takes no more gifts.
        EXPECT_TRUE(coachs.CanAutoFill());
    }
    // The snapshot has no slot 2.
    EXPECT_TRUE(coachs.FillGifts(2).gifts.empty());
}

TEST_F(CoachsDataTest, UpgradesNeedGoldMaterialsAndLevels) {
    // Joins the names of the possible upgrades, so one comparison covers all three.
    const auto all = [&] {
        return std::string(coachs.CanSlotLvUp(1) ? "level " : "") +
               (coachs.CanSlotTrainUp(1) ? "training " : "") +
               (coachs.CanCoachSlotStarUp(1) ? "star" : "");
    };
    SetItemCount(Gold, 10);
    SetItemCount(Stone, 2);
    // Three shuttles are 300 points, enough for the 250 of a level. With two, which are 200, the
    // level drops out below.
    SetItemCount(Shuttle, 3);
    Snapshot({{1, 7}}, {{7, 1}}, 2);
    EXPECT_EQ(all(), "level training star");
    // Each upgrade costs 10 gold, so one less rules out all of them.
    SetItemCount(Gold, 9);
    EXPECT_EQ(all(), "");
    SetItemCount(Gold, 10);
    // One stone is enough for the star, but level 2 and the training need two.
    SetItemCount(Stone, 1);
    EXPECT_EQ(all(), "star");
    SetItemCount(Stone, 2);
    SetItemCount(Shuttle, 2);
    EXPECT_EQ(all(), "training star");
    // CanSlotLvUp() expects enough gifts for the whole level. It ignores the progress so far.
    coachs.slotData[1].coachLvExp = 200;
    EXPECT_EQ(all(), "training star");
    SetItemCount(Shuttle, 3);
    // At level 1, the coach's next level costs no material. Training requires a higher level.
    coachs.slotData[1].coachLv = 1;
    SetItemCount(Stone, 0);
    EXPECT_EQ(all(), "level ");
    coachs.slotData[1].coachLv = 3;  // the account's level allows no higher coach level
    // The next training needs an item that the player can't own.
    coachs.slotData[1].trainingLv = 2;
    coachs.coachData[7].star = 2;
    EXPECT_EQ(all(), "");
    // The second row of the account levels allows higher coach levels, so the same slot can now go
    // up.
    player.userData->accountLevel = 2;
    EXPECT_EQ(all(), "level ");
    coachs.slotData[1].coachLv = 4;  // the table has no higher level
    EXPECT_EQ(all(), "");
}

TEST_F(CoachsDataTest, RedDotsIgnoreTrainingUntilItIsUnlocked) {
    // Training is unlocked at account level 2 in this row.
    LoadRows<OpenFunctionManager>("34,,,2,0,0,,,0,\n");
    SetItemCount(Gold, 10);
    SetItemCount(Stone, 2);
    // With three stars and no gifts, training is the only upgrade left, so the red dot depends on
    // it alone.
    Snapshot({{1, 7}}, {{7, 3}}, 2);
    for (const int accountLevel : {1, 2}) {
        player.userData->accountLevel = accountLevel;
        // CanSlotTrainUp() looks only at the costs and levels of the slot. The unlocking is
        // checked by the red dot.
        EXPECT_TRUE(coachs.CanSlotTrainUp(1));
        EXPECT_EQ(coachs.GetCoachRedDot(1), accountLevel == 2);
    }
}

TEST_F(CoachsDataTest, RedDotsShowABetterCoachOrAnEmptySlot) {
    // Coach 9 is much weaker than the others.
    LoadRows<CoachUpgrade1Manager>(
        "1,7,1,10,0,0,50,[1],[9],1,1\n2,8,1,10,0,0,50,[1],[10],1,1\n3,9,1,10,0,0,50,[1],[2],1,1\n");
    // Case 1: coach 8 is slightly stronger, but has no more stars than coach 7, so only the empty
    // slot gets a dot. Case 4: coach 8 is already in a slot and can't replace anyone. Case 5: no
    // coach is left for the empty slot. Case 6: coach 9 has more stars but is weaker, and slot 2
    // is locked.
    struct {
        std::map<int, int> places, stars;
        int accountLevel;
        const char* dots;  // the red dots of slots 1 and 2; b: better coach, e: empty slot, -: none
    } const cases[] = {
        {{{1, 7}, {2, 0}}, {{7, 2}, {8, 2}}, 2, "-e"},
        {{{1, 7}, {2, 0}}, {{7, 2}, {8, 3}}, 2, "be"},
        {{{1, 7}, {2, 0}}, {{7, 2}, {8, 3}}, 1, "b-"},  // slot 2 is locked, so it has no red dot
        {{{1, 7}, {2, 8}}, {{7, 2}, {8, 3}}, 2, "--"},
        {{{1, 7}, {2, 0}}, {{7, 2}}, 2, "--"},
        {{{1, 7}, {2, 0}}, {{7, 2}, {9, 3}}, 1, "--"},
    };
    for (const auto& [places, stars, accountLevel, dots] : cases) {
        player.userData->accountLevel = accountLevel;
        // Coaches of the previous case must not remain, or the case without coach 8 would still
        // find it.
        coachs.coachData.clear();
        Snapshot(places, stars);
        std::string shown;
        // A better coach takes precedence over an empty slot in this text.
        for (const int slot : {1, 2})
            shown += coachs.GetSlotRedDot(slot) ? 'b' : coachs.GetSlotEmptyRedDot(slot) ? 'e' : '-';
        EXPECT_EQ(shown, dots);
        // The overall dot is on exactly when one of the slots has a dot.
        EXPECT_EQ(coachs.GetRedDot(), shown != "--");
    }
    // The last case is still loaded: coach 7 is in the slot itself and coach 9 is weaker. Coach 8
    // is missing until the next line adds it.
    for (const int coach : {7, 9}) EXPECT_FALSE(coachs.GetCoachListItemRedDot(1, coach));
    coachs.coachData[8].star = 3;
    EXPECT_TRUE(coachs.GetCoachListItemRedDot(1, 8));
}

TEST_F(CoachsDataTest, CountsTheLevelsAndPowerThatThePlayerCanGet) {
    // Each level adds 1 to the force and 10 to the stamina: 2 power.
    LoadRows<CoachUpgrade1Manager>(
        R"(1,7,1,10,0,0,50,"[1,6]","[2,10]",1,1
2,7,2,10,0,0,50,"[1,6]","[3,20]",1,1
3,7,3,10,0,0,50,"[1,6]","[4,30]",1,1
4,8,1,10,0,0,50,"[1,6]","[5,10]",1,1
5,8,2,10,0,0,50,"[1,6]","[6,20]",1,1
)");
    // Slot 2 opens at account level 2, and that level also allows the coaches to reach level 3.
    player.userData->accountLevel = 2;
    Snapshot({{1, 7}, {2, 8}}, {{7, 1}, {8, 1}});
    // A level costs 10 gold and 50 points, which is one towel, so the scarcer of the two sets the
    // result: 29 gold pay for only two levels. Coach 7 can rise twice and coach 8 once before the
    // table ends.
    for (const auto& [gold, towels, levels] :
         {std::tuple(30, 3, 3),  // two for one coach, one for the other
          {29, 3, 2},
          {30, 2, 2},
          {0, 0, 0}}) {
        SCOPED_TRACE(testing::Message() << gold << " gold, " << towels << " towels");
        SetItemCount(Gold, gold);
        SetItemCount(Towel, towels);
        const AffordableGain gain = coachs.AffordableLevels(false);
        EXPECT_EQ(gain.levels, levels);
        EXPECT_FLOAT_EQ(gain.power, 2.0f * static_cast<float>(levels));
        // The stamina is given in power: the 10 points of a level count as 1.
        EXPECT_FLOAT_EQ(gain.stamina, static_cast<float>(levels));
    }

    Snapshot({{1, 7}, {2, 0}}, {{7, 1}, {8, 1}});
    // With true, the coach goes into an empty slot and brings its full power of 7. With false, it
    // replaces another coach and gains only the difference, which is 2 below.
    EXPECT_FLOAT_EQ(coachs.GainByUsing(8, true).power, 7);
    EXPECT_FLOAT_EQ(coachs.GainByUsing(8, false).power, 0) << "the other coach has as many stars";
    coachs.coachData[8].star = 2;
    EXPECT_FLOAT_EQ(coachs.GainByUsing(8, false).power, 2);
    EXPECT_FLOAT_EQ(coachs.GainByUsing(7, true).power, 0) << "this coach is in a slot";
    player.userData->accountLevel = 1;
    EXPECT_FLOAT_EQ(coachs.GainByUsing(8, true).power, 0) << "the empty slot is locked";
}

TEST_F(CoachsDataTest, RequestSucceedsOnlyIfTheResponseContainsData) {
    Snapshot({{1, 7}}, {{7, 1}});
    RecordEvent("places", EventsDef::ON_COACH_POS_CHANGE_REFRESH);
    RecordEvent("dots", EventsDef::ON_COACH_RP_CHECK);
    const auto done = [this] { log += "done "; };

    SlotGiftContainer gifts{{{Card, 2}}};
    coachs.UpgradeCoachLevel(1, gifts, done);
    // The request has its own copy of the gifts, so changing the container afterwards must not
    // affect it.
    gifts.Reduce(Card, 1);
    EXPECT_EQ(lastRequest->As<Coach::UpgradeCoachLevelReq>().resource().at(Card), 2);
    Coach::UpgradeCoachLevelRsp level;
    level.set_code(Code::ITEM_NOT_ENOUGH);
    Receive(level);
    // A refusal calls neither the callback nor the events.
    EXPECT_EQ(TakeLog(), "");

    coachs.UpgradeCoachLevel(1, gifts, done);
    level.set_code(Code::SUCCESS);
    level.mutable_slot()->set_id(1);
    level.mutable_slot()->set_coachid(7);
    level.mutable_slot()->set_coachlv(2);
    Receive(level);
    // The callback runs before the events are sent.
    EXPECT_EQ(TakeLog(), "done places dots ");
    EXPECT_EQ(coachs.slotData[1].coachLv, 2);

    coachs.CoachTrain(1, done);
    // This response and the next one contain no slot or coach, so they don't count as a success.
    Receive(Coach::UpgradeCoachTrainingRsp());
    coachs.CoachStarUp(7, done);
    Receive(Coach::UpgradeCoachStarRsp());
    EXPECT_EQ(TakeLog(), "");

    // After a second login, each notification must still be handled only once.
    Snapshot({{1, 7}}, {{7, 1}});
    // Drops the events that the snapshot itself causes.
    TakeLog();
    Coach::NotifySlots push;
    push.add_slots()->set_id(2);
    Receive(push);
    EXPECT_EQ(TakeLog(), "places dots ");
    // A notification can add a slot that the snapshot didn't contain.
    EXPECT_TRUE(coachs.slotData.contains(2));
}

// Shows an advertisement that runs until the test closes it.
struct Running : EmptyAdPlatform {
    bool ShowAd(AdType) override { return true; }
    // Only stores the callback. The test calls it later and decides whether the reward was earned.
    void OnAdClose(AdType, std::function<void(bool)> onClose) override { close = onClose; }
    std::function<void(bool hasReward)> close;
};

TEST_F(CoachsDataTest, DrawIsRequestedOnlyAfterTheAdvertisementWasWatched) {
    const auto drawn = [this](const Coach::LotteryCoachRsp&) { log += "drawn "; };
    const auto advertisement = std::make_shared<Running>();
    // Replaces the player's advertisements with the ones that the test controls.
    player.adData = std::make_shared<AdData>(advertisement);
    External::GetAdTokenRsp token;
    token.set_token("seen");
    // The cancelled advertisement comes first, so the second pass also shows that it doesn't block
    // the next draw.
    for (const bool isSeen : {false, true}) {
        coachs.LotteryCoach(1, Share::CONSUMPTION_AD, drawn);
        Receive(token);
        // Time has to pass with the token at hand and the advertisement open, to show that neither
        // of them sends the draw.
        Run(0.1);
        EXPECT_EQ(TakeRequests(), "GetAdTokenReq ");
        advertisement->close(isSeen);
        EXPECT_EQ(TakeRequests(), isSeen ? "LotteryCoachReq " : "");
    }
    // The draw carries the token that was fetched before the advertisement.
    EXPECT_EQ(lastRequest->As<Coach::LotteryCoachReq>().adtoken(), "seen");
    Receive(Coach::LotteryCoachRsp());
    EXPECT_EQ(TakeLog(), "drawn ");

    // A free draw needs no advertisement, so it is sent at once and without a token.
    coachs.LotteryCoach(1, Share::CONSUMPTION_FREE, drawn);
    EXPECT_EQ(lastRequest->As<Coach::LotteryCoachReq>().adtoken(), "");
    Coach::LotteryCoachRsp response;
    response.set_code(Code::UP_LIMIT);
    Receive(response);
    EXPECT_EQ(TakeLog(), "");
    EXPECT_EQ(loggedProblems.back(), "Coach: lottery coach server error: UpLimit");
    // The refused draw must not prevent this one.
    coachs.LotteryCoach(10, Share::CONSUMPTION_PAY, drawn);
    Receive(Coach::LotteryCoachRsp());
    EXPECT_EQ(TakeLog(), "drawn ");
}

TEST_F(CoachsDataTest, PurchaseChangesOnlyTheBoughtGoods) {
    LoadRows<ShopGoodsManager>("900,1,2,0,0,0,0,3,,0,0,,,0,0,0,0,0,0,,,,\n");
    RecordEvent("bought", EventsDef::ON_COACH_BUY_REFRESH);
    coachs.ReqBuyShopGood(1, 3);  // not sent, because the shop's goods are not loaded yet
    EXPECT_EQ(TakeRequests(), "");
    coachs.coachShop = std::make_unique<Share::ShopData>();
    for (const int grid : {3, 4}) {
        Share::GoodsGrid& goods = *coachs.coachShop->add_goods();
        goods.set_grid(grid);
        goods.set_goodsid(900);
        goods.set_adtimes(5);
    }
    // The shop has no grid 9, so nothing is sent.
    coachs.ReqBuyShopGood(1, 9);
    EXPECT_EQ(TakeRequests(), "");
    coachs.ReqBuyShopGood(1, 3);
    Shop::BuyShopGoodRsp response;
    response.mutable_grid()->set_grid(3);
    response.mutable_grid()->set_goodsid(900);
    // The response leaves out the number of advertisements. The 5 checked at the end shows that it
    // is merged into the goods instead of replacing them.
    response.mutable_grid()->set_buytimes(2);
    Receive(response);
    EXPECT_EQ(TakeLog(), "bought ");
    EXPECT_TRUE(coachs.hadBuy(3));
    EXPECT_FALSE(coachs.hadBuy(4));
    EXPECT_EQ(coachs.GetGridGood(3)->adtimes(), 5);
}

TEST_F(CoachsDataTest, ListsTheCoachesInSlotsFirst) {
    EXPECT_EQ(coachs.GetShowList(), std::vector<int>());
    player.equipsData->WearCoach(9, Configs::EquipPart::Coach1);
    player.equipsData->WearCoach(7, Configs::EquipPart::Coach3);
    // The order follows the places, not the IDs: coach 9 is in the first one.
    EXPECT_EQ(coachs.GetShowList(), (std::vector{9, 7}));
    EXPECT_TRUE(coachs.isIDInPosFlag(7));
    EXPECT_TRUE(coachs.isIDCurPosFlag(-1));
    // Coach 8 has a higher quality than coach 7, who is in a slot.
    EXPECT_TRUE(coachs.CanIDUpgradeStronger(8));
    EXPECT_FALSE(coachs.NeedRedPoint(RPLevel::UpgradeStrongerID, 8));
    // The first question is remembered, so the same ID is shown only once.
    EXPECT_TRUE(coachs.NeedShow(5));
    EXPECT_FALSE(coachs.NeedShow(5));
}

TEST_F(CoachsDataTest, FindsColorsOfQualitiesAndAddsAttributes) {
    // Qualities 0 and 11 lie outside the known range and share the default color.
    for (const auto& [quality, color] : {std::pair(2, "#76aaec"),
                                         {6, "#ffd02d"},
                                         {10, "#fa695c"},
                                         {0, "#b394e9"},
                                         {11, "#b394e9"}})
        EXPECT_EQ(CoachsData::GetQualityNameColorStr(quality), color);
    EXPECT_EQ(CoachsData::GetAnimCardSprite(4),
              "AssetRaw/Texture/ui_textures/coach_animation/Animation_Coach_Purple.png");
    // The icon's number is one lower than the rarity.
    EXPECT_EQ(CoachsData::GetCoachRareIcon(3),
              "AssetRaw/Texture/ui_textures/icon_coach_quality/icon_coach_quality_2.png");

    CoachAttributeCollection sum;
    sum.AddLvConf(*CoachUpgrade1Manager::Get(1));
    sum.AddStarConf(*CoachAdvanceManager::Get(2));
    // Level row 1 gives attribute 1 a value of 2, and star row 2 adds 1. An attribute that was
    // never added counts as 0.
    EXPECT_EQ(sum.GetVal(1), 3);
    EXPECT_EQ(sum.GetVal(7), 0);
}

}  // namespace
