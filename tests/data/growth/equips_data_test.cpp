/*
 * Checks which equipment and coaches the player wears, when an upgrade is requested, how equipment
 * is sorted, and when the red dots appear. The tests fill EquipsData directly or through responses
 * passed to Receive, then read its state or the recorded events. EquipHelper works on the same
 * player: its sorting and its red dot for better equipment depend on what EquipsData holds. The
 * order of the logged events is part of what is checked.
 */
#include "data/growth/equips_data.h"

#include "config/tables/coach.h"
#include "config/tables/equip_1.h"
#include "config/tables/equip_upgrade_1.h"
#include "config/tables/equip_upstar_1.h"
#include "config/tables/protein_powder_upgrade_conf.h"
#include "config/tables/role_lv.h"
#include "core/events/coach_events.h"
#include "core/events/equip_events.h"
#include "core/events/fashion_events.h"
#include "core/events/player_events.h"
#include "data/growth/equip_helper.h"
#include "data/player_test.h"
#include "engine/files/preferences.h"
#include "engine/tasks/clock.h"
#include "gameserver/equip.pb.h"
#include "gameserver/player.pb.h"
#include "ui/panels/growth.h"

namespace {

using Configs::EquipPart;

// Plain and Fine are both rackets, so wearing one replaces the other. Powder belongs to the
// consumables and follows other limits and events.
constexpr int Gold = 10001, Grip = 600, Plain = 31, Fine = 32, Powder = 41;

class EquipsDataTest : public PlayerTest {
  protected:
    EquipsDataTest() {
        // Account level 1 allows level 2 for equipment but only level 1 for consumables. Account
        // level 2 raises these limits to 3 and 9.
        LoadRows<RoleLvManager>("1,0,2,1,9\n2,100,3,9,9\n");
        // The third column is the part and the fourth the quality, so Fine, with 2, is better than
        // Plain, with 1.
        LoadRows<Equip1Manager>(
            "31,plain,1,1,r,0,,\n32,fine,1,2,r,0,,\n33,shoes,3,1,s,0,,\n41,powder,12,1,p,0,,\n");
        // Plain needs 5 gold and 2 Grip at level 1, but only 5 gold at level 2.
        LoadRows<EquipUpgrade1Manager>(
            "1,31,1,5,600,2,\"[1,2]\",\"[1,1]\",\n2,31,2,5,0,0,\"[1,2]\",\"[1,1]\",\n"
            "3,32,1,5,0,0,\"[1,2]\",\"[1,1]\",\n");
        LoadRows<ProteinPowderUpgradeConfManager>("1,41,1,5,0,0,,1\n");
        // The first star of Plain costs 3 Grip. The row of star 1 has no price, which makes it the
        // last star.
        LoadRows<EquipUpstar1Manager>("1,31,0,600,3,0,0,0,0,0,\n2,31,1,0,0,0,0,0,0,0,\n");
        LoadRows<CoachManager>("7,A,1,1,0,1,4,,0,0,\n");
    }

    EquipsData& equips = *player.equipsData;
};

TEST_F(EquipsDataTest, StoresWornEquipmentByPart) {
    RecordEvent("equip", EventsDef::ON_EQUIP_WEAR);
    RecordEvent("consumable", EventsDef::ON_CONSUME_WEAR);
    RecordEvent("state", EventsDef::ON_CONSUME_REFRESH_STATE);
    RecordEvent("coach", EventsDef::ON_COACH_REFRESH_ID);
    // An empty part gives -1, not 0.
    EXPECT_EQ(equips.GetCurEquipId(EquipPart::Racket), -1);
    equips.WearEquip(Plain);
    equips.WearEquip(Powder);
    equips.WearEquip(0);
    equips.WearEquip(999);  // ignored, because no table contains this ID
    // ID 0 changes nothing and raises no event, just as for equipment. The unknown coach 99 does
    // raise one, with -1 as the ID.
    equips.WearCoach(0, EquipPart::Coach1);
    equips.WearCoach(7, EquipPart::Coach1);
    equips.WearCoach(99, EquipPart::Coach2);
    // Equipment and consumables report their part, 1 and 12, while coaches report their ID. A
    // consumable also refreshes its state.
    EXPECT_EQ(TakeLog(), "equip:1 consumable:12 state coach:7 coach:-1 ");
    EXPECT_EQ(equips.GetCurEquipId(EquipPart::Racket), Plain);
    // Powder was put on before the coach but comes last, so the list doesn't follow the order of
    // wearing. The part with the unknown coach is left out.
    EXPECT_EQ(equips.GenEquipList(), (std::vector{Plain, 7, Powder}));

    RecordEvent("selected", EventsDef::ON_SKIN_SELECT_RACKET);
    equips.WearEquipReq(Fine);
    Equip::WearEquipRsp response;
    // A refused request must raise no event and show no message to the player. It only leaves an
    // entry among the logged problems.
    response.set_code(Code::EQUIP_NOT_EXIST);
    Receive(response);
    EXPECT_EQ(TakeLog(), "");
    EXPECT_THAT(loggedProblems.back(), testing::HasSubstr("WearEquipRsp 警报警报"));
    equips.WearEquipReq(Fine);
    response.set_code(Code::SUCCESS);
    response.set_equipid(Fine);
    Receive(response);
    EXPECT_EQ(TakeLog(), "equip:1 fine已装备！ selected:32 ");
}

TEST_F(EquipsDataTest, RequestsAnUpgradeOnlyIfItIsPossible) {
    UIEquipObtain::ShowEquipUpgrade.Use([](int, int, int) {});
    equips.RefreshEquipMap({.id = Plain, .lv = 1});
    equips.RefreshEquipMap({.id = Powder, .lv = 1});
    // Returns messages and requests together, so an expected message alone also means that no
    // request was sent.
    const auto ask = [&](int id) {
        equips.UpgradeEquipLevelReq(id);
        return TakeLog() + TakeRequests();
    };
    EXPECT_EQ(ask(Plain), "升级材料不足 ");
    // The server is not asked, because consumables have a lower maximum level.
    EXPECT_EQ(ask(Powder), "等级已达到角色等级 ");
    SetItemCount(Gold, 5);
    // Gold alone isn't enough while Grip is missing.
    EXPECT_EQ(ask(Plain), "升级材料不足 ");
    SetItemCount(Grip, 2);
    EXPECT_THAT(ask(Plain), testing::HasSubstr("UpgradeEquipLevel"));

    RecordEvent("upgraded", EventsDef::ON_EQUIP_UPGRADE);
    RecordEvent("shown", EventsDef::ON_EQUIP_RACKET_SHOW_REFRESH);
    RecordEvent("dots", EventsDef::ON_EQUIP_RP_CHECK);
    Equip::UpgradeEquipLevelRsp response;
    response.mutable_equip()->set_id(Plain);
    response.mutable_equip()->set_lv(2);
    Receive(response);
    // The listeners hear of the new level first, then the racket is shown again, and the red dots
    // are checked last.
    EXPECT_EQ(TakeLog(), "upgraded:31 shown:31 dots ");
    // Gold and Grip would still suffice, but level 2 is the limit of account level 1.
    EXPECT_EQ(ask(Plain), "等级已达到角色等级 ");
    player.userData->accountLevel = 2;
    // This upgrade needs no material.
    EXPECT_THAT(ask(Plain), testing::HasSubstr("UpgradeEquipLevel"));
    player.userData->accountLevel = 0;  // 0: the server has not sent the level yet
    // Without a known level, the strict limit applies and level 2 can't be raised, although the
    // gold is there.
    EXPECT_EQ(ask(Plain), "等级已达到角色等级 ");
}

TEST_F(EquipsDataTest, SortsWornThenOwnedThenMissingEquipment) {
    // These rows replace the fixture's. The fourth column is the quality, and the one-letter names
    // make the order readable as a word.
    LoadRows<Equip1Manager>(
        "1,a,1,2,r,0,,\n2,b,1,1,r,0,,\n3,c,1,3,r,0,,\n4,d,1,3,r,0,,\n5,e,1,6,r,0,,\n6,f,1,5,r,0,,"
        "\n");
    for (const int id : {1, 2, 3, 4}) equips.RefreshEquipMap({.id = id, .lv = 1});
    equips.WearEquip(2);
    const auto rows = Equip1Manager::ManyByPart(EquipPart::Racket);
    // Sorts a separate list of pointers, so the table keeps its own order.
    std::vector<const Configs::Equip1*> list(rows.begin(), rows.end());
    EquipHelper::EquipSort(list);
    std::string order;
    for (const Configs::Equip1* row : list) order += row->Name;
    // The worn b leads despite the lowest quality. The owned c and d, with 3, precede a, with 2,
    // and the equal pair stays in the order of the IDs. Missing equipment runs the other way: f,
    // with 5, before e, with 6.
    EXPECT_EQ(order, "bcdafe");
}

TEST_F(EquipsDataTest, ListShowsARedDotOnceADay) {
    // In 2065, the time in seconds no longer fits into an int.
    engine::Clock::SetUtcMilliseconds(3'000'000'000'000);
    // There is no red dot, because the player has never opened the list.
    EXPECT_FALSE(EquipHelper::HasRedDotTodayUnReadByPart(EquipPart::Shoes));
    EquipHelper::SetRedDotTodayReadDataByPart(EquipPart::Shoes);
    EXPECT_FALSE(EquipHelper::HasRedDotTodayUnReadByPart(EquipPart::Shoes));
    // Replaces the mark of today's visit with an old value. The key must be the one that
    // EquipHelper uses for shoes, otherwise today's mark would remain and no dot would appear.
    engine::Preferences::SetInt("Equip_RedDot_Shoes", 86400 * 3);
    EXPECT_TRUE(EquipHelper::HasRedDotTodayUnReadByPart(EquipPart::Shoes));
    // The lists of equipment show a red dot once a day. The list of drinks never has one.
    EXPECT_FALSE(EquipHelper::HasRedDotTodayUnReadByPart(EquipPart::Juice));
}

TEST_F(EquipsDataTest, StarUpgradeNeedsFragmentsAndANextStar) {
    EXPECT_FALSE(equips.canEquipEvolve(Plain));
    SetItemCount(Grip, 3);
    EXPECT_TRUE(equips.canEquipEvolve(Plain));
    // The 3 Grip are still there, so the missing next star is the reason for the refusal.
    equips.allEquipMap[Plain].star = 1;
    EXPECT_FALSE(equips.canEquipEvolve(Plain));
}

TEST_F(EquipsDataTest, RedDotForBetterEquipmentReturnsWhenItemsChange) {
    equips.OnLogin();
    equips.WearEquip(Plain);
    equips.RefreshEquipMap({.id = Plain, .lv = 1});
    EquipHelper::SetQualityRedDotReadDataByPart(EquipPart::Racket);
    // A change of items leaves the mark as read, because the player owns no racket better than the
    // worn Plain.
    app.globalDispatcher->Dispatch(EventsDef::ON_SYNC_ITEM_COUNT);
    EXPECT_TRUE(EquipHelper::HasQualityRedDotReadByPart(EquipPart::Racket));
    equips.RefreshEquipMap({.id = Fine, .lv = 1});
    // Getting Fine, with quality 2 against 1, removes the mark at once, without an event.
    EXPECT_FALSE(EquipHelper::HasQualityRedDotReadByPart(EquipPart::Racket));
    EquipHelper::SetQualityRedDotReadDataByPart(EquipPart::Racket);
    // Fine is still better than the worn racket, so the next change of items removes the mark
    // again.
    app.globalDispatcher->Dispatch(EventsDef::ON_SYNC_ITEM_COUNT);
    EXPECT_FALSE(EquipHelper::HasQualityRedDotReadByPart(EquipPart::Racket));
}

}  // namespace
