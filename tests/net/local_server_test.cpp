// A first evening with the local server: the account changes with what the player does.
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "gameserver/box.h"
#include "gameserver/box.pb.h"
#include "gameserver/coach.h"
#include "gameserver/coach.pb.h"
#include "gameserver/equip.h"
#include "gameserver/equip.pb.h"
#include "gameserver/external.h"
#include "gameserver/external.pb.h"
#include "gameserver/guide.h"
#include "gameserver/guide.pb.h"
#include "gameserver/mail.h"
#include "gameserver/mail.pb.h"
#include "gameserver/mission.h"
#include "gameserver/mission.pb.h"
#include "gameserver/player.h"
#include "gameserver/player.pb.h"
#include "gameserver/rank.h"
#include "gameserver/rank.pb.h"
#include "gameserver/services.h"
#include "gameserver/shop.h"
#include "gameserver/shop.pb.h"
#include "local_server/game_server.h"
#include "net/support/network_test.h"

using namespace CommonProtocol::Commonerror;
using CommonProtocol::Commonshare::MISSION_DAY;

namespace {

constexpr int GOLD = 10001, STAMINA = 10008, BOX = 40001;

class LocalServerTest : public NetworkTest {
  protected:
    LocalServerTest() {
        Connect(server.Address());
        EXPECT_TRUE(LoggedIn());
        Root().AddEventListener<Player::NotifyItems>(GetLife(),
                                                     [this](const Player::NotifyItems& push) {
                                                         for (const auto& item : push.items())
                                                             items[item.id()] = item.num();
                                                     });
        snapshot = Ask(Root().Player().EnterMainViewAsync());
        for (const auto& item : snapshot.items()) items[item.id()] = item.num();
    }

    // The answer, after the pushes that came with it.
    template <class Answer>
    Answer Ask(engine::Task<Protocol::AsyncResult<Answer>> asking) {
        EXPECT_TRUE(Live(5, [&] { return asking.Done(); }));
        Protocol::AsyncResult<Answer> result = asking.Promise().Result();
        EXPECT_TRUE(result.IsSuccess) << result.Error;
        Live(0.05, [] { return false; });
        return std::move(result.Result);
    }
    Battle::EndLevelChallengeRsp FinishLevel(Battle::BattleResult result) {
        return Ask(Root().Battle().EndLevelChallengeAsync(result, 60, 5, 2, 12, 3, 1, 9, 0.5f, 0, 4,
                                                          6, 1, 40));
    }

    server::LocalServer server;
    Player::EnterMainViewRsp snapshot;
    std::map<int, std::int64_t> items;
};

TEST_F(LocalServerTest, LevelsCostStaminaAndOpenTheNext) {
    EXPECT_EQ(snapshot.playerlv().bestlv(), 1);
    EXPECT_GT(snapshot.power(), 0);
    auto& battle = Root().Battle();
    EXPECT_EQ(Ask(battle.StartLevelChallengeAsync(2, Share::MAIN_LEVEL)).code(), UNLOCK_LV);
    EXPECT_EQ(FinishLevel(Battle::Win).code(), MISS_DATA);  // none was started

    const auto start = Ask(battle.StartLevelChallengeAsync(1, Share::MAIN_LEVEL));
    EXPECT_EQ(start.code(), SUCCESS);
    EXPECT_EQ(start.robot().behaviors_size(), 3);
    EXPECT_EQ(start.robot().nickname(), "阿宽");
    EXPECT_EQ(items[STAMINA], 55);

    const std::int64_t gold = items[GOLD];
    const auto end = FinishLevel(Battle::Win);
    EXPECT_EQ(end.playerlv().bestlv(), 2);
    EXPECT_GT(end.reward_size(), 2);
    EXPECT_EQ(items[GOLD], gold + 80 + 300);
    EXPECT_EQ(items[BOX], 3);

    // A lost match changes nothing, a repeated win gives the smaller reward.
    Ask(battle.StartLevelChallengeAsync(2, Share::MAIN_LEVEL));
    EXPECT_EQ(FinishLevel(Battle::Lose).playerlv().bestlv(), 2);
    Ask(battle.StartLevelChallengeAsync(1, Share::MAIN_LEVEL));
    EXPECT_EQ(FinishLevel(Battle::Win).reward_size(), 2);

    const auto missions = Ask(Root().Mission().GetMissionListAsync(MISSION_DAY));
    EXPECT_EQ(missions.missions(0).do_(), 2);
    const auto claim = Ask(Root().Mission().ReceiveMissionRewardAsync(MISSION_DAY, 1));
    EXPECT_EQ(claim.missions_size(), 1);
    EXPECT_EQ(claim.activity(), 20);
    EXPECT_EQ(Ask(Root().Mission().ReceiveMissionRewardAsync(MISSION_DAY, 1)).code(), MISS_DATA);
}

TEST_F(LocalServerTest, ShopsSellWhatOneCanPay) {
    const auto shops = Ask(Root().Shop().GetShopDataAsync(0));
    ASSERT_GT(shops.shops_size(), 3);
    const std::int64_t gold = items[GOLD];
    const auto racket = Ask(Root().Shop().BuyShopGoodWithGoodsIdAsync(3001, 1, ""));
    EXPECT_EQ(racket.code(), SUCCESS);
    EXPECT_EQ(racket.grid().buytimes(), 1);
    EXPECT_EQ(items[GOLD], gold - 1500);
    EXPECT_EQ(Ask(Root().Shop().BuyShopGoodWithGoodsIdAsync(3001, 1, "")).code(), UP_LIMIT);
    EXPECT_EQ(Ask(Root().Shop().BuyShopGoodWithGoodsIdAsync(3002, 1, "")).code(), ITEM_NOT_ENOUGH);
    EXPECT_EQ(Ask(Root().Equip().WearEquipAsync(30002)).code(), SUCCESS);
    EXPECT_EQ(Ask(Root().Equip().WearEquipAsync(30005)).code(), EQUIP_NOT_EXIST);

    EXPECT_EQ(Ask(Root().Shop().BuyShopGoodAsync(1, 1, "made up")).code(), AD_VERIFY_FAIL);
    const auto ad = Ask(Root().External().GetAdTokenAsync());
    EXPECT_EQ(Ask(Root().Shop().BuyShopGoodAsync(1, 1, ad.token())).code(), SUCCESS);
}

TEST_F(LocalServerTest, ChestsMailsCoachesAndRanks) {
    std::string way;
    Root().AddEventListener<Player::NotifyReward>(
        GetLife(), [&](const Player::NotifyReward& push) { way = push.way(); });
    const auto box = Ask(Root().Box().OpenBoxAsync(BOX, 2));
    EXPECT_EQ(box.code(), SUCCESS);
    EXPECT_EQ(box.data().score(), 20);
    EXPECT_EQ(way, "open_box");
    EXPECT_EQ(items[BOX], 0);
    EXPECT_EQ(Ask(Root().Box().OpenBoxAsync(BOX, 1)).code(), ITEM_NOT_ENOUGH);

    EXPECT_EQ(Ask(Root().Mail().ReceiveMailAsync(1)).change(0).changenum(), 500);
    EXPECT_EQ(Ask(Root().Mail().ReceiveMailAsync(1)).code(), MISS_DATA);
    EXPECT_EQ(Ask(Root().Mail().DeleteAllReadMailAsync()).code(), SUCCESS);
    EXPECT_EQ(Ask(Root().Mail().MailListAsync()).mailpreview_size(), 2);

    EXPECT_EQ(Ask(Root().Guide().SelectCoachAsync(1001)).code(), SUCCESS);
    EXPECT_EQ(Ask(Root().Coach().UseCoachAsync(1001, 1)).slots(0).coachlv(), 1);
    const auto coach = Ask(Root().Coach().UpgradeCoachLevelAsync(1, {{71001, 2}}));
    EXPECT_EQ(coach.slot().coachlv(), 2);

    EXPECT_EQ(Ask(Root().Battle().StartBattleAsync(3)).code(), SUCCESS);
    const auto duel =
        Ask(Root().Battle().ReportBattle3Async(0, 60, 5, 0, 0, 4, 1, 0, 8, 1, 0, 0, 0, 0, 20));
    EXPECT_EQ(duel.rankscore(), 20);
    EXPECT_EQ(duel.battlescore(), static_cast<int>((100 + 50 + 12 + 16) * 1.7f));
    EXPECT_EQ(Ask(Root().Rank().ClaimRankRewardAsync(1)).code(), SUCCESS);
    EXPECT_EQ(Ask(Root().Rank().ClaimRankRewardAsync(1)).code(), MISS_DATA);
    EXPECT_EQ(Ask(Root().Rank().GetRankListAsync(CommonProtocol::Commonshare::RANK_CUPS, 1, 5))
                  .self()
                  .rank(),
              11);
}

// Whatever the numbers in a request: nobody is left without an answer, and no rule stumbles.
TEST(GameServer, AnswersEveryRequestOfEveryService) {
    struct Client : server::GameServer::Peer {
        void Send(std::string message) override { messages.push_back(std::move(message)); }
        std::vector<std::string> messages;
    } client;
    std::string log;
    server::GameServer game(server::PlayerAccount("content/server/game", ""), "token",
                            [&](const std::string& line) { log += line + "\n"; });
    Account::LoginReq login;
    login.set_reqid(1);
    login.set_token("token");
    login.set_login(true);
    ASSERT_TRUE(game.Receive(client, std::string("\0\1", 2) + login.SerializeAsString()));
    int requests = 1;
    for (const char* numbers :
         {"", "\x10\x02\x18\x02\x20\x02", "\x10\xFF\xFF\x03\x18\xFF\xFF\x03"}) {
        for (const Protocol::Service* service : Protocol::Stubs::SERVICES) {
            for (const Protocol::Service::Row& row : service->rows) {
                if (!row.newRequest || service->number == 0) continue;
                const auto request = row.newRequest();
                request->Body().ParseFromString(numbers);
                request->SetReqId(++requests);
                const std::string head{static_cast<char>(service->number),
                                       static_cast<char>(row.messageID)};
                client.messages.clear();
                ASSERT_TRUE(game.Receive(client, head + request->Body().SerializeAsString()));
                ASSERT_FALSE(client.messages.empty()) << request->Name();
                EXPECT_EQ(client.messages.front().substr(0, 2), head);
            }
        }
    }
    EXPECT_EQ(log.find("ServerError"), std::string::npos)
        << log.substr(log.find("ServerError") - 300, 320);
    EXPECT_FALSE(game.Receive(client, "\2\1"));
    EXPECT_FALSE(game.Receive(client, "x"));
}

}  // namespace
