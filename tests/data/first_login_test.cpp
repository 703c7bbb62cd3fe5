// Tests the player's data with the local server and the game's own tables.
#include <fstream>
#include <iterator>

#include "config/table.h"
#include "config/tables/item_conf.h"
#include "config/tables/shop_goods.h"
#include "core/app.h"
#include "core/timers/time_mgr.h"
#include "data/email_data.h"
#include "data/item_helper.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/rewards/shop_datas.h"
#include "data/user_datas.h"
#include "gameserver/bag.h"
#include "gameserver/bag.pb.h"
#include "gameserver/mail.pb.h"
#include "support/direct_server.h"
#include "support/engine_test.h"

namespace {

// Logs the player in on the local server, with the real startup tables. Both tests then compare
// what the client shows with what the server's account holds.
class FirstLoginTest : public EngineTest {
  protected:
    FirstLoginTest() {
        for (Configs::Table* table : Configs::AllTables()) {
            if (!table->info.startup) continue;
            // The path is relative, so the tests must run from the directory that contains
            // "content". Load() returns an error text, which is empty on success.
            std::ifstream file("content/AssetRaw/DataTable/" + std::string(table->info.file));
            EXPECT_EQ(table->Load(std::string(std::istreambuf_iterator<char>(file), {})), "");
        }
        app_.timeMgr = std::make_shared<TimeMgr>();
        // Init() comes before the login, and the requests of the login are answered last. Only
        // then do the tests find the player's data filled.
        player.Init();
        player.OnLogin();
        server.Answer();
    }
    ~FirstLoginTest() override {
        // The tables are shared by the whole process, so they are emptied for the tests that
        // follow.
        for (Configs::Table* table : Configs::AllTables()) table->Clear();
    }
    std::int64_t Count(int item) const { return player.itemDatas->GetItemCount(item); }

    PlayerDatas& player = PlayerDatas::GetInstance();

  private:
    // Declared before the server, so the app exists when the server is created.
    App& app_ = engine::SceneObject::Create("App").AddComponent<App>();

  protected:
    DirectServer server;
};

TEST_F(FirstLoginTest, PurchasesAndMailRewardsChangeTheItemCounts) {
    EXPECT_EQ(player.userData->nickName, "羽球新人");
    EXPECT_EQ(player.userData->accountLevel, 1);
    EXPECT_GT(player.userData->powerCount, 0);

    const Configs::ShopGoods& gold = *ShopGoodsManager::GetByShopGrid(7, 2);
    Protocol::Proto& proto = *ServerProvider::Current().Server();
    // Takes away everything the player has of the currency, so that the first purchase must fail.
    proto.Bag()
        .TestCostItem(gold.ConsumeItemId, static_cast<int>(Count(gold.ConsumeItemId)))
        .Send({}, nullptr);
    player.shopDatas->ReqAllShop();
    server.Answer();
    player.shopDatas->ReqBuyShopGood(7, 2);  // refused, because the player has no gold
    server.Answer();
    EXPECT_EQ(player.shopDatas->GetShopBuyTimes(7), 0);
    proto.Bag().TestAddItem(gold.ConsumeItemId, 1000).Send({}, nullptr);
    server.Answer();
    // Counted after the currency was added and before the purchase, so the differences come from
    // the purchase and the mails alone.
    const std::int64_t before = Count(gold.RewardItemId), money = Count(gold.ConsumeItemId);
    player.shopDatas->ReqBuyShopGood(7, 2);
    server.Answer();
    EXPECT_EQ(Count(gold.RewardItemId), before + gold.RewardItemCount);
    EXPECT_EQ(Count(gold.ConsumeItemId), money - gold.ConsumeItemCount);
    EXPECT_EQ(player.shopDatas->GetShopBuyTimes(7), 1);

    player.emailData->GetEmailList();
    server.Answer();
    player.emailData->ReceiveAllMail();
    server.Answer();
    // The mails contain 2 * 500 of the same item that was bought.
    EXPECT_EQ(Count(gold.RewardItemId), before + gold.RewardItemCount + 2 * 500);
    // A mail with presents must no longer be unread (0), and one without must not claim that
    // presents are waiting (3).
    for (const Mail::MailPreview& mail : player.emailData->listMail)
        EXPECT_NE(EmailData::GetMailState(&mail), mail.is_award() ? 0 : 3);
}

TEST_F(FirstLoginTest, ClothesSayHowManyCoinsReplaceThemIfTheyAreOwned) {
    int replaced = 0;
    ItemConfManager::ForEach([&](const Configs::ItemConf* item) {
        if (item->ItemType != Configs::SysItemType::Appearance) return;
        auto& account = server.Player();
        // After the first gift the item is certainly owned, so the second one is replaced by
        // coins. The balance is read in between, because the first gift could already bring coins.
        account.Give({item->Id}, {1});
        const std::int64_t before = account.CountOf(ItemConfManager::dressBuyCoin);
        account.Give({item->Id}, {1});
        const std::int64_t coins = account.CountOf(ItemConfManager::dressBuyCoin) - before;
        // The text says: "If you already own it, you get this many clothing coins." Items that
        // bring no coins must have their plain description.
        const std::string promise =
            coins > 0 ? fmt::format("若已拥有，则获得{}时装币。", coins) : "";
        EXPECT_EQ(ItemHelper::GetItemDesc(*item), item->ItemDesc + promise) << item->Name;
        replaced += coins > 0;
    });
    // Without this, the test would also pass if no item were ever replaced.
    EXPECT_GT(replaced, 0);
}

}  // namespace
