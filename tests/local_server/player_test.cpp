// Tests what a new player owns, and the choice of name and gender.
#include "gameserver/player.h"
#include "config/tables/equip_1.h"
#include "config/tables/fashion.h"
#include "config/tables/item_conf.h"
#include "config/tables/role_lv.h"
#include "gameserver/mail.h"
#include "gameserver/mail.pb.h"
#include "gameserver/player.pb.h"
#include "local_server/connected_player_test.h"
#include "local_server/tables.h"

using namespace CommonProtocol::Commonerror;

namespace {

using NewPlayerTest = ConnectedPlayerTest;

TEST_F(NewPlayerTest, OwnsOnlyItemsFromTheTables) {
    for (const auto& item : snapshot.items()) {
        const Configs::ItemConf* row = server::Row<ItemConfManager>(item.id());
        // The test must stop here if the row is missing, because the next line uses it.
        ASSERT_TRUE(row) << item.id();
        // The account stores the type of an item in addition to its id, so the copy must agree
        // with the table.
        EXPECT_EQ(item.type(), static_cast<int>(row->ItemType)) << item.id();
    }
    for (const auto& equip : snapshot.equips())
        EXPECT_TRUE(server::Row<Equip1Manager>(equip.id())) << equip.id();
    for (const auto& fashion : snapshot.fashions())
        EXPECT_TRUE(server::Row<FashionManager>(fashion.id())) << fashion.id();
}

// Account levels limit all upgrades. If one of them took much longer than the one before, players
// would be stuck with gold that they can't spend.
TEST_F(NewPlayerTest, NoAccountLevelTakesMuchLongerThanThePreviousOne) {
    // The huge first value lets the first step pass, as it has no predecessor. The product below
    // is a floating-point number and can't overflow.
    int reached = 0, previousStep = std::numeric_limits<int>::max();
    for (const Configs::RoleLv* level : server::Rows<RoleLvManager>()) {
        if (level->Exp == 0) continue;  // players start at this level
        // The table contains totals, so a step is the difference to the previous total. For
        // example, totals of 100, 220 and 400 give the steps 100, 120 and 180, and 180 is just
        // allowed after 120.
        const int step = level->Exp - std::exchange(reached, level->Exp);
        EXPECT_LE(step, previousStep * 1.5) << level->Id;
        previousStep = step;
    }
    // Without rows the loop would check nothing and the test would pass.
    EXPECT_GT(reached, 0);
}

TEST_F(NewPlayerTest, ReadingTheLastMailClearsTheRedDot) {
    // The value 0 means that no notification has arrived. It differs from RED_NORED, so the last
    // check proves that one was sent.
    int mail = 0;
    Root().AddEventListener<Player::NotifyRedPoint>(
        GetLife(), [&](const Player::NotifyRedPoint& notification) { mail = notification.mail(); });
    Ask(Root().Mail().ReadMailAsync(1));
    EXPECT_EQ(mail, 0);  // no notification, because other mails are still unread
    Ask(Root().Mail().ReadMailAsync(2));
    Ask(Root().Mail().ReadMailAsync(3));
    EXPECT_EQ(mail, Share::RED_NORED);
}

// One character and eight characters are both refused as invalid parameters. Angle brackets are
// allowed although a semicolon is not.
TEST_F(NewPlayerTest, InvalidNamesAreRefused) {
    for (const auto& [name, code] : {std::pair("羽", PARAM_INVALID),
                                     {"羽毛球羽毛球羽毛", PARAM_INVALID},
                                     {"羽;b", SPECIAL_CHAR},
                                     {"我是管理员", MASK_WORD},
                                     {"羽<b>", SUCCESS}})
        EXPECT_EQ(Ask(Root().Player().ModifyNickAsync(name)).code(), code) << name;
}

TEST_F(NewPlayerTest, OnlyTheFirstChangeOfTheNameIsFree) {
    // This is a copy of the number before the changes, while the items follow what the server
    // reports.
    const std::int64_t diamonds = items[ItemConfManager::diamondID];
    EXPECT_EQ(Ask(Root().Player().ModifyNickAsync("小羽")).code(), SUCCESS);
    EXPECT_EQ(items[ItemConfManager::diamondID], diamonds);
    EXPECT_EQ(Ask(Root().Player().ModifyNickAsync("大羽")).code(), SUCCESS);
    // The price is not checked, so the test doesn't depend on its amount.
    EXPECT_LT(items[ItemConfManager::diamondID], diamonds);
}

TEST_F(NewPlayerTest, GenderCanBeSelectedOnce) {
    EXPECT_EQ(Ask(Root().Player().SelectSexAsync(1)).code(), SUCCESS);
    // The second choice differs from the first one and is still refused, so it is not just a
    // repeated request that fails.
    EXPECT_EQ(Ask(Root().Player().SelectSexAsync(0)).code(), OPERATE_REPEAT);
}

}  // namespace
