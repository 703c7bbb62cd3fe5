/*
 * Checks the counts, names and icons of items and the timing of stamina requests. The first tests
 * fill small tables and call the lookups directly, including ids without a row, which must give an
 * empty or neutral result. The stamina test instead lets time pass with Run() and compares the
 * requests sent up to each point. Its steps build on each other, so their order and their
 * durations must be kept together.
 */
#include "data/items_data.h"

#include "config/tables/avatar_conf.h"
#include "config/tables/badminton_consumption.h"
#include "config/tables/item_conf.h"
#include "config/tables/title_conf.h"
#include "core/utils/time_util.h"
#include "data/player_test.h"
#include "gameserver/bag.pb.h"
#include "gameserver/player.pb.h"

namespace {

class ItemsDataTest : public PlayerTest {};

TEST_F(ItemsDataTest, ReturnsTheCountsOfOwnedItems) {
    const ItemsData& items = *player.itemDatas;
    // Id 0 is no item and gives -1, while a valid item that the player does not own gives 0.
    EXPECT_EQ(items.GetItemCount(0), -1);
    EXPECT_EQ(items.GetItemCount(10001), 0);
    SetItemCount(10001, 5);
    EXPECT_EQ(items.GetGoldCount(), 5);
    // With two arguments the first is the item's type. Gold is found under type 1 but not under
    // type 3.
    EXPECT_EQ(items.GetItemCount(1, 10001), 5);
    EXPECT_EQ(items.GetItemCount(3, 10001), 0);
}

TEST_F(ItemsDataTest, IconAndNameDependOnTheItemType) {
    // The seventh column points to another table: item 20 to title 3, item 21 to the missing title
    // 99, and item 24 to avatar 2.
    LoadRows<ItemConfManager>("20,head,,6,,9,3,4\n21,lost,,6,,9,99,4\n24,face,,7,,1,2,1\n");
    LoadRows<AvatarConfManager>("2,cat,,0,cat\n");
    LoadRows<TitleConfManager>("3,king,,0,crown,,,,0\n");
    const std::string root = "AssetRaw/Texture/ui_textures/";
    struct Case {
        int id, type;
        std::string path;
    };
    // Types 1 and 3 build the path from the id alone, so item 5 needs no row. Type 6 goes through
    // the title table: item 20 leads to title 3 and so to crown.png. A missing row at either step
    // gives an empty path.
    for (const auto& [id, type, path] : {Case{20, 1, root + "item_tex/item20.png"},
                                         {5, 3, root + "item_tex/item5.png"},
                                         {20, 6, root + "icon_title/crown.png"},
                                         {21, 6, ""},
                                         {22, 6, ""},
                                         {22, 8, ""},
                                         {22, 4, ""},
                                         {22, 5, ""},
                                         {24, 7, root + "ui_avatar/cat.png"},
                                         {1, 7, ""}})
        EXPECT_EQ(ItemsData::GetIcon(id, type), path) << id << " " << type;
    EXPECT_EQ(ItemsData::GetItemName(20, 1), "head");
    EXPECT_EQ(ItemsData::GetItemName(23, 2), "");
    // Rarity 9 still leads to an existing picture name, the one with quality 6.
    EXPECT_THAT(ItemsData::GetItemRareBgIcon(9), testing::EndsWith("Comm_img_quality_6.png"));

    Player::NotifyReward push;
    push.add_rewards()->set_id(20);
    push.add_rewards()->set_id(22);
    const std::vector<RewardItem> rewards = ItemsData::ConvertToReawrd(push.rewards());
    EXPECT_EQ(rewards[0].rare, 4);
    // Item 22 has no row, so its rarity is 0 instead of an error.
    EXPECT_EQ(rewards[1].rare, 0);
}

TEST_F(ItemsDataTest, RequestsStaminaWhenTheRecoveryPeriodIsOver) {
    LoadRows<BadmintonConsumptionManager>("1,300,0,\n");
    player.itemDatas->OnLogin();
    const auto tell = [&](std::int64_t since) {
        Bag::NotifyMuscleCD push;
        push.set_cd(since);
        Receive(push);
    };
    player.itemDatas->OnStaminaEnterMainView({});
    // Entering the main view twice must not start a second timer, which would double the requests
    // below.
    player.itemDatas->OnStaminaEnterMainView({});
    Run(3);
    // The period is 300 seconds, so 5 are left. After 3 more seconds nothing may be sent, and the
    // 4 seconds after that pass the end.
    tell(TimeUtil::Stamp_NowDateTime() - 295);
    Run(3);
    EXPECT_EQ(TakeRequests(), "");
    Run(4);
    EXPECT_EQ(TakeRequests(), "ResumeMuscleReq ");
    Receive(Bag::ResumeMuscleRsp());
    // The server has accepted but has not sent a new start time, so the old period is still over
    // and the next request follows within 2 seconds.
    Run(1.9);
    EXPECT_EQ(TakeRequests(), "ResumeMuscleReq ");
    Bag::ResumeMuscleRsp refusal;
    refusal.set_code(CommonProtocol::Commonerror::SERVER_ERROR);
    Receive(refusal);
    // After a refusal the next request waits much longer: there is none after 50 seconds, but
    // there is one after 65.
    Run(50);
    EXPECT_EQ(TakeRequests(), "");
    Run(15);
    EXPECT_EQ(TakeRequests(), "ResumeMuscleReq ");
    // A start time of 0 means that nothing recovers. The pending request is answered too, so it
    // cannot be the reason for the silence.
    tell(0);
    Receive(Bag::ResumeMuscleRsp());
    Run(5);
    EXPECT_EQ(TakeRequests(), "");

    // Stamina recovers by the server's clock, not by the device's clock.
    player.UpdateServerTime(TimeUtil::Stamp_NowDateTime() - 3600);
    // By the device's clock this start lies an hour back and the period would be over. By the
    // server's clock it has just begun.
    tell(player.GetServerTime());
    Run(5);
    EXPECT_EQ(TakeRequests(), "");
    tell(player.GetServerTime() - 301);
    Run(3);
    EXPECT_EQ(TakeRequests(), "ResumeMuscleReq ");
}

}  // namespace
