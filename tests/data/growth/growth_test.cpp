// Tests everything that makes the player stronger, such as coaches and equipment, with the game's
// own tables and the local server.
#include "config/tables/bottle_upgrade_conf.h"
#include "config/tables/coach_advance.h"
#include "core/app.h"
#include "core/timers/time_mgr.h"
#include "data/growth/coachs_data.h"
#include "data/growth/consumable_data.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/growth/skill_data.h"
#include "data/growth/skin_data.h"
#include "data/items_data.h"
#include "data/match/actor_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "gameserver/player.pb.h"
#include "match/match_content.h"
#include "support/direct_server.h"
#include "support/online_test.h"

namespace {

using Configs::EquipPart;

// The tests read expected prices, skills and attributes from the real tables or from the server,
// so most of them keep working when the tables change.
class GrowthTest : public OnlineTest {
  protected:
    GrowthTest() {
        EXPECT_EQ(LoadContent(), "");
        app.timeMgr = std::make_shared<TimeMgr>();
        player.Init();
        // The optional delays the server's construction until the content is loaded and the player
        // data are initialised. It must exist before OnLogin(), because the Answer() after that
        // processes what the login has sent.
        server.emplace();
        player.OnLogin();
        server->Answer();
    }
    std::int64_t Gold() const { return player.itemDatas->GetGoldCount(); }
    // Returns how much gold the action costs.
    template <class Action>
    std::int64_t GoldSpent(Action&& action) {
        // The balance is read again only after the server has answered, because the gold changes
        // through the server's reply. An action that earns gold would give a negative result.
        const std::int64_t before = Gold();
        action();
        server->Answer();
        return before - Gold();
    }

    // Members are initialised before the constructor's body runs, so the app already exists when
    // the body assigns its timeMgr.
    App& app = engine::SceneObject::Create("App").AddComponent<App>();
    PlayerDatas& player = PlayerDatas::GetInstance();
    std::optional<DirectServer> server;
};

TEST_F(GrowthTest, FirstCoachCanBeSelectedPlacedAndUpgraded) {
    CoachsData& coachs = *player.coachData;
    EXPECT_FALSE(coachs.GetRedDot());
    coachs.SelectCoach(1001, nullptr);
    server->Answer();
    coachs.SelectCoach(1002, nullptr);  // refused: only the first coach can be chosen freely
    server->Answer();
    EXPECT_EQ(player.userData->initCoachId, 1001);
    // The chosen coach is not in a slot yet, so the empty slot 1 shows a red dot until UseCoach()
    // fills it.
    EXPECT_TRUE(coachs.GetSlotEmptyRedDot(1));
    coachs.UseCoach(1001, 1);
    server->Answer();
    EXPECT_FALSE(coachs.GetSlotEmptyRedDot(1));
    ASSERT_TRUE(coachs.CanSlotLvUp(1));
    // FillGifts(1) supplies the second argument of the upgrade. Just a positive cost is expected
    // here, while the racket's upgrade below is compared with an exact price.
    EXPECT_GT(GoldSpent([&] { coachs.UpgradeCoachLevel(1, coachs.FillGifts(1)); }), 0);
    EXPECT_EQ(coachs.slotData[1].coachLv, 2);
}

TEST_F(GrowthTest, UpgradesCostTheDisplayedPrice) {
    EquipsData& equips = *player.equipsData;
    const int racket = equips.GetCurEquipId(EquipPart::Racket);
    // The price has to be read before the upgrade. Afterwards the racket has level 2, and the
    // helper may return the price of the next step.
    const int price = EquipHelper::GetEquipUpgradeCostCoin(racket);
    ASSERT_TRUE(EquipHelper::CanUpgrade(racket));
    EXPECT_EQ(GoldSpent([&] { equips.UpgradeEquipLevelReq(racket); }), price);
    EXPECT_EQ(equips.GetEquipLevel(racket), 2);

    ConsumableData& drinks = *player.consumableData;
    const int drink = equips.GetCurEquipId(EquipPart::Juice);
    EXPECT_EQ(drinks.GetDrinkLevel(drink), 1);
    EXPECT_EQ(drinks.GetConsumableList().front(), drink);
    ASSERT_TRUE(drinks.CanUpgrade(drink));
    EXPECT_GT(GoldSpent([&] { drinks.UpgradeConsumableReq(drink); }), 0);
    EXPECT_EQ(drinks.existUpgradeItemID, drink);
    EXPECT_GT(drinks.GetQuickUpgradeMaterialCount(), 0);

    // Without this removal the last check would prove nothing, because the drink was in this slot
    // from the start. Now it can be there only if the request has put it back.
    equips.equipMap.erase(EquipPart::Juice);
    drinks.UseConsumableReq(drink);
    server->Answer();
    EXPECT_EQ(equips.GetCurEquipId(EquipPart::Juice), drink);
}

TEST_F(GrowthTest, ExerciseAndOutfitsChangeOnlyIfTheServerAccepts) {
    // No red dot, because the account's level is too low.
    EXPECT_FALSE(player.exericeData->GetRedPoint());
    // The callback stands for success, so calling it fails the test. The level must also still be
    // 1 after the answer.
    player.exericeData->UpgradeLv([] { ADD_FAILURE() << "a refusal is no success"; });
    server->Answer();
    EXPECT_EQ(player.exericeData->data->lv, 1);

    SkinData& skins = *player.skinData;
    const int hair = skins.GetEquippedSkinId(Configs::FashionPart::Hair);
    EXPECT_TRUE(skins.IsUnLocked(hair));
    // The worn pieces are forgotten first, so IsWearing() can be true only through the request
    // that follows.
    skins.equippedSkins.clear();
    skins.SendPlayerFashion(hair);
    server->Answer();
    EXPECT_TRUE(skins.IsWearing(hair));
}

// A worn bottle and a coach in a slot each give a skill for matches.
TEST_F(GrowthTest, SkillsComeFromTheBottleAndTheCoach) {
    // The skill has to occur exactly once, so a skill that was added twice fails as well as a
    // missing one.
    const auto has = [&](int skill) {
        return std::ranges::count(player.skillData->skills, skill) == 1;
    };
    const int bottle = player.equipsData->GetCurEquipId(EquipPart::Bottle);
    EXPECT_TRUE(has(BottleUpgradeConfManager::GetByEquipIdGrade(bottle, 1)->Effect));
    player.coachData->SelectCoach(1001, nullptr);
    server->Answer();
    player.coachData->UseCoach(1001, 1);
    server->Answer();
    // The star is read after the server's answers, because the table row with the coach's skill is
    // chosen by coach and star.
    const int star = player.coachData->coachData[1001].star;
    EXPECT_TRUE(has(CoachAdvanceManager::GetByCoachIdQuality(1001, star)->UnlockSkillId));
}

// The list of a level's rewards contains a card of this coach.
TEST_F(GrowthTest, FirstCoachDrawnIsKnownBeforeTheNextLogin) {
    player.coachData->LotteryCoach(1, Share::CONSUMPTION_FREE, nullptr);
    server->Answer();
    // The comparison in the next line would also hold if both sides were still 0, so this check
    // comes first.
    EXPECT_NE(player.userData->initCoachId, 0);
    EXPECT_EQ(player.userData->initCoachId, server->Player().Snapshot().initcoachid());
}

TEST_F(GrowthTest, NewCoachChangesTheAttributesEvenIfThePowerStaysTheSame) {
    server->Player().Give({70001, 70005}, {1, 1});
    const auto place = [&](int coach) {
        player.coachData->UseCoach(coach, 1);
        server->Answer();
        return player.userData->powerCount;
    };
    const std::int64_t power = place(1001);
    // Equal power is the precondition of this test. Data that were refreshed only when the power
    // changes would still hold the attributes of coach 1001 here.
    ASSERT_EQ(place(1005), power);
    // The server's snapshot is the reference. Its map uses plain numbers as keys, so they are cast
    // to the enum, and a failure prints the number.
    for (const auto& [id, value] : server->Player().Snapshot().attribute())
        EXPECT_EQ(player.actorData->attribute[static_cast<Configs::Attribute>(id)], value) << id;
}

}  // namespace
