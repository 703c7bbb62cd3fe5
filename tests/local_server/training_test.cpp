// Tests the upgrades of coaches and equipment, exercise and drills.
#include <set>

#include "config/tables/coach_advance.h"
#include "config/tables/item_conf.h"
#include "config/tables/skill.h"
#include "gameserver/bag.h"
#include "gameserver/bag.pb.h"
#include "gameserver/coach.h"
#include "gameserver/coach.pb.h"
#include "gameserver/equip.h"
#include "gameserver/equip.pb.h"
#include "gameserver/exercise.h"
#include "gameserver/exercise.pb.h"
#include "gameserver/guide.h"
#include "gameserver/guide.pb.h"
#include "gameserver/player.pb.h"
#include "local_server/connected_player_test.h"
#include "local_server/rules_test.h"
#include "local_server/tables.h"

using namespace CommonProtocol::Commonerror;

namespace {

using TrainingTest = ConnectedPlayerTest;
using TrainingRulesTest = RulesTest;

// The coach must be selected and placed in slot 1 first, because UpgradeCoachLevelAsync takes the
// number of the slot, not the id of the coach.
TEST_F(TrainingTest, GiftsRaiseTheLevelOfACoach) {
    EXPECT_EQ(Ask(Root().Guide().SelectCoachAsync(1001)).code(), SUCCESS);
    EXPECT_EQ(Ask(Root().Coach().UseCoachAsync(1001, 1)).slots(0).coachlv(), 1);
    constexpr int GIFT = 71001;
    // No gifts have been added yet, so these three must come from what the player already owns.
    EXPECT_EQ(Ask(Root().Coach().UpgradeCoachLevelAsync(1, {{GIFT, 3}})).slot().coachlv(), 2);
    // Enough for both upgrades below. The second one therefore fails because of the account level
    // and not for lack of gifts.
    Ask(Root().Bag().TestAddItemAsync(GIFT, 200));
    EXPECT_EQ(Ask(Root().Coach().UpgradeCoachLevelAsync(1, {{GIFT, 100}})).slot().coachlv(), 3);
    EXPECT_EQ(Ask(Root().Coach().UpgradeCoachLevelAsync(1, {{GIFT, 100}})).code(), UNLOCK_LV)
        << "the account level is too low";
}

TEST_F(TrainingTest, CoachDoesNotLeaveAnEmptySlotBehind) {
    constexpr int EXPERIENCE = 10004;
    Ask(Root().Bag().TestAddItemAsync(EXPERIENCE, 100000));  // unlocks all slots
    Ask(Root().Guide().SelectCoachAsync(1001));
    EXPECT_EQ(Ask(Root().Coach().UseCoachAsync(1001, 1)).code(), SUCCESS);
    // Moving the coach from slot 1 to slot 2 would leave slot 1 empty, so the server refuses it
    // even though slot 2 is unlocked.
    EXPECT_EQ(Ask(Root().Coach().UseCoachAsync(1001, 2)).code(), OPERATE_REPEAT);
}

TEST_F(TrainingTest, RecruitedCoachIncreasesThePower) {
    constexpr int FIRST_COACH = 1001;
    Player::NotifyPower notification;
    // Keeps only the latest notification. The listener is bound to the life of the test, because
    // it writes to a local variable.
    Root().AddEventListener<Player::NotifyPower>(
        GetLife(), [&](const Player::NotifyPower& received) { notification = received; });
    const auto recruit = Ask(Root().Coach().LotteryCoachAsync(1, Share::CONSUMPTION_FREE, ""));
    ASSERT_EQ(recruit.reward_size(), 2) << "the coach and the extra item";
    EXPECT_TRUE(recruit.data().showjump());
    EXPECT_EQ(recruit.data().pool1count(), 1) << "the draws since the last rare coach";
    // The reward is a card, not the coach itself. The Value in the card's row is the id of the
    // coach.
    EXPECT_EQ(server::Row<ItemConfManager>(recruit.reward(0).id())->Value, FIRST_COACH);
    EXPECT_EQ(items[recruit.reward(0).id()], 0) << "the first card unlocks the coach";
    Ask(Root().Coach().UseCoachAsync(FIRST_COACH, 1));
    EXPECT_GT(notification.power(), snapshot.power());
    // Copied, because the listener overwrites the notification when the star raises the power
    // again.
    const auto power = notification.power();
    // The first card was spent on unlocking the coach, so the star needs new ones.
    Ask(Root().Bag().TestAddItemAsync(recruit.reward(0).id(), 10));
    EXPECT_EQ(Ask(Root().Coach().UpgradeCoachStarAsync(FIRST_COACH)).coach().star(), 2);
    EXPECT_GT(notification.power(), power) << "the star has not increased the power";
}

TEST_F(TrainingTest, EquipmentCanBeUpgradedAndIsUnlockedByAFragment) {
    constexpr int BOTTLE = 32001, PARTS = 10020, FRAGMENT = 34001;
    auto& equip = Root().Equip();
    Ask(Root().Bag().TestAddItemAsync(PARTS, 100));
    EXPECT_EQ(Ask(equip.UpgradeEquipLevelAsync(BOTTLE)).equip().lv(), 2);
    // The racket is not owned yet. The same request succeeds below, once a fragment has unlocked
    // it.
    EXPECT_EQ(Ask(equip.WearEquipAsync(30002)).code(), EQUIP_NOT_EXIST);
    // One of the three fragments is spent on the racket, which leaves two.
    Ask(Root().Bag().TestAddItemAsync(FRAGMENT, 3));
    EXPECT_EQ(items[FRAGMENT], 2) << "the first fragment unlocks the racket";
    EXPECT_EQ(Ask(equip.WearEquipAsync(30002)).code(), SUCCESS);
}

TEST_F(TrainingTest, ExerciseRequiresAPlayerLevel) {
    constexpr int EXPERIENCE = 10004;
    // The gold comes first, so that the refusal below is about the player level and not about the
    // price.
    Ask(Root().Bag().TestAddItemAsync(GOLD, 10000));
    EXPECT_EQ(Ask(Root().Exercise().UpgradeLevelAsync()).code(), UNLOCK_LV);
    Ask(Root().Bag().TestAddItemAsync(EXPERIENCE, 1000));
    EXPECT_EQ(Ask(Root().Exercise().UpgradeLevelAsync()).data().lv(), 2);
}

TEST_F(TrainingTest, DuplicateOutfitIsReplacedByCoins) {
    constexpr int HAIR = 1002, OUTFIT_COIN = 10017;
    // Items and outfits have separate ids: HAIR is the Value of an appearance item, while the bag
    // needs the Id of its row.
    const auto* hair = server::First<ItemConfManager>([](const Configs::ItemConf& row) {
        return row.ItemType == Configs::SysItemType::Appearance && row.Value == HAIR;
    });
    Ask(Root().Bag().TestAddItemAsync(hair->Id, 1));
    // Read after the first copy, so that only the coins for the duplicate can raise the balance.
    const std::int64_t coins = items[OUTFIT_COIN];
    Ask(Root().Bag().TestAddItemAsync(hair->Id, 1));
    EXPECT_GT(items[OUTFIT_COIN], coins) << "the second outfit was not replaced by coins";
}

TEST_F(TrainingRulesTest, EachStarOfACoachUnlocksADifferentSkill) {
    std::set<std::string> descriptions;
    for (const Configs::CoachAdvance* star : server::Rows<CoachAdvanceManager>()) {
        const auto* const skill = server::Row<SkillManager>(star->UnlockSkillId);
        // Ends the test when a skill is missing, since the next line dereferences it.
        ASSERT_NE(skill, nullptr) << star->Id;
        // Inserting a description that is already in the set returns false, so two stars with the
        // same text fail here.
        EXPECT_TRUE(descriptions.insert(skill->Desc).second) << skill->Desc;
    }
}

TEST_F(TrainingRulesTest, CoachWithEnoughStarsGivesAKeepsakeOnce) {
    constexpr int COACH = 1001, CARD = 70001, KEEPSAKE = 72001, MAX_STAMINA = 6;
    // Plenty of cards and gold, so that none of the upgrades below fails for lack of them.
    account.Give({CARD, GOLD}, {1000, 1000000});
    Coach::UpgradeCoachStarReq upgrade;
    upgrade.set_coachid(COACH);
    while (account.CountOf(KEEPSAKE) == 0) ASSERT_EQ(Ask(upgrade).code(), SUCCESS);
    // Measured while the player owns the keepsake, for comparison with the value after it is gone.
    const float stamina = account.Snapshot().attribute().at(MAX_STAMINA);
    EXPECT_EQ(account.Snapshot().coachs(0).star(), 12);
    // One star beyond the twelfth, at which the keepsake was given. It must not give a second one.
    EXPECT_EQ(Ask(upgrade).code(), SUCCESS);
    EXPECT_EQ(account.CountOf(KEEPSAKE), 1);
    account.Pay({{KEEPSAKE, 1}});
    // Paying with the keepsake only changes the bag, so the attributes are calculated again here.
    // The difference is exactly 50 only if the extra star does not change the stamina.
    account.UpdatePower();
    EXPECT_EQ(account.Snapshot().attribute().at(MAX_STAMINA), stamina - 50);
}

TEST_F(TrainingRulesTest, UpgradesNeedAnAccountLevelAndDrinksAlsoTime) {
    constexpr int RACKET = 30001, DRINK = 1, INGREDIENT = 20012;
    account.Give({GOLD, INGREDIENT}, {1000, 10});
    Equip::UpgradeJuiceLevelReq drink;
    drink.set_juiceid(DRINK);
    EXPECT_EQ(Ask(drink).code(), SUCCESS);
    EXPECT_EQ(Ask(drink).code(), OPERATE_REPEAT) << "only one drink at a time";

    // Only the level changes; the first upgrade is still running. UNLOCK_LV instead of
    // OPERATE_REPEAT shows that the account level is checked first.
    account.Snapshot().mutable_juices(0)->set_lv(2);
    EXPECT_EQ(Ask(drink).code(), UNLOCK_LV);
    // The first equipment in the snapshot has to be the racket of the request below.
    account.Snapshot().mutable_equips(0)->set_lv(2);
    Equip::UpgradeEquipLevelReq racket;
    racket.set_equipid(RACKET);
    EXPECT_EQ(Ask(racket).code(), UNLOCK_LV);
}

TEST_F(TrainingRulesTest, DrillsUnlockInOrderAndRewardEachStarOnce) {
    constexpr int FIRST = 1001, SECOND = 1002;
    const auto start = [&](int level) {
        Guide::StartTutorialLevelReq request;
        request.set_levelid(level);
        return Ask(request).code();
    };
    // Sends the hits in two parts, which the server adds up, and returns the number of rewards.
    const auto end = [&](int hits, int more = 0) {
        Guide::EndTutorialLevelReq request;
        request.add_hits(hits);
        request.add_hits(more);
        return Ask(request).reward_size();
    };
    const auto sweep = [&](int times = 1, Share::ConsumptionType price = Share::CONSUMPTION_FREE) {
        Guide::SweepTutorialLevelReq request;
        request.set_levelid(FIRST);
        request.set_n(times);
        request.set_typ(price);
        return Ask(request).code();
    };
    EXPECT_EQ(start(FIRST), UNLOCK_LV);
    account.Snapshot().mutable_playerlv()->set_bestlv(36);
    account.Give({ItemConfManager::expID}, {100000});
    // The levels are high enough now, but the second drill stays locked until the first one is
    // completed.
    EXPECT_EQ(start(SECOND), UNLOCK_LV);
    EXPECT_EQ(start(FIRST), SUCCESS);
    // Two rewards come with each completed drill, and one more with each new star.
    EXPECT_EQ(end(2), 2 + 1) << "one star";
    // One star is not enough for a sweep. The same call succeeds once the drill has all three.
    EXPECT_EQ(sweep(), UNLOCK_LV);
    EXPECT_EQ(start(FIRST), SUCCESS);
    // This result is worth three stars, but the first was rewarded before, so only two are added.
    EXPECT_EQ(end(20), 2 + 2) << "the other two stars";
    EXPECT_EQ(sweep(), SUCCESS);
    EXPECT_EQ(start(SECOND), UP_LIMIT) << "no free drills are left";
    // Pays for the 500 sweeps. Paid sweeps are possible although the free drills are used up.
    account.Give({ItemConfManager::trainingID}, {500});
    EXPECT_EQ(sweep(500, Share::CONSUMPTION_PAY), SUCCESS);
    account.ResetOnNewDay();
    EXPECT_EQ(start(SECOND), SUCCESS);
    // The sum of two such numbers does not fit into an int. If it overflowed, it would be negative
    // and earn no stars.
    constexpr int Most = std::numeric_limits<int>::max();
    EXPECT_EQ(end(Most, Most), 2 + 3) << "all three stars";
}

}  // namespace
