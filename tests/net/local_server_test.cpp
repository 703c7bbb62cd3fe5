// A new player's first steps with the local server, and the rules by which it changes the account.
#include <unistd.h>

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <filesystem>
#include <fstream>
#include <ranges>
#include <set>

#include "config/tables/badminton_consumption.h"
#include "config/tables/box.h"
#include "config/tables/coach_advance.h"
#include "config/tables/drop.h"
#include "config/tables/equip_1.h"
#include "config/tables/fashion.h"
#include "config/tables/guide_step.h"
#include "config/tables/guide_step_group.h"
#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/pool.h"
#include "config/tables/rank_score.h"
#include "config/tables/shop.h"
#include "config/tables/shop_goods.h"
#include "config/tables/skill.h"
#include "config/tables/task.h"
#include "gameserver/activity.pb.h"
#include "gameserver/bag.h"
#include "gameserver/bag.pb.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "gameserver/box.h"
#include "gameserver/box.pb.h"
#include "gameserver/coach.h"
#include "gameserver/coach.pb.h"
#include "gameserver/equip.h"
#include "gameserver/equip.pb.h"
#include "gameserver/exercise.h"
#include "gameserver/exercise.pb.h"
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
#include "local_server/account_service.h"
#include "local_server/game_server.h"
#include "local_server/rules.h"
#include "local_server/tables.h"
#include "net/support/network_test.h"
#include "support/temporary_folder.h"

using namespace CommonProtocol::Commonerror;
using CommonProtocol::Commonshare::MISSION_ACHIEVEMENT;
using CommonProtocol::Commonshare::MISSION_DAY;
using CommonProtocol::Commonshare::MISSION_MAIN;

namespace {

// Ids of items. ADVERTISEMENT is a special price: what costs it is paid with a token from
// GetAdTokenAsync, not from the bag.
constexpr int GOLD = 10001, ADVERTISEMENT = 10005, STAMINA = 10008;

// Logs in to a real server over the network code and keeps two views of the account: snapshot, the
// state at the login, and items, the counts as they stand after the latest push.
class LocalServerTest : public NetworkTest {
  protected:
    LocalServerTest() {
        Connect(server.Address());
        EXPECT_TRUE(LoggedIn());
        // The listener is there before the first request of the test, so none of its pushes is
        // missed. A push carries the new total of an item, not the difference, hence the plain
        // assignment.
        Root().AddEventListener<Player::NotifyItems>(GetLife(),
                                                     [this](const Player::NotifyItems& push) {
                                                         for (const auto& item : push.items())
                                                             items[item.id()] = item.num();
                                                     });
        snapshot = Ask(Root().Player().EnterMainViewAsync());
        for (const auto& item : snapshot.items()) items[item.id()] = item.num();
    }

    template <class Answer>
    Answer Wait(engine::Task<Protocol::AsyncResult<Answer>> asking) {
        // Runs the network until the answer is there, within the limit given to Live. IsSuccess is
        // about the transport: a refusal by the rules comes as a successful result with an error
        // code in it.
        EXPECT_TRUE(Live(10, [&] { return asking.Done(); }));
        Protocol::AsyncResult<Answer> result = asking.Promise().Result();
        EXPECT_TRUE(result.IsSuccess) << result.Error;
        return std::move(result.Result);
    }
    // Returns the answer after all pushes of the request: they arrive before the next answer.
    template <class Answer>
    Answer Ask(engine::Task<Protocol::AsyncResult<Answer>> asking) {
        Answer answer = Wait(std::move(asking));
        // Guide 0 only serves to get another answer; its code is not looked at.
        Wait(Root().Guide().StartGuideAsync(0));
        return answer;
    }
    // Reports a finished match with fixed statistics, so that the calls differ only in who won. A
    // level has to be started before.
    Battle::EndLevelChallengeRsp FinishLevel(Battle::BattleResult result) {
        return Ask(Root().Battle().EndLevelChallengeAsync(result, 60, 5, 2, 12, 3, 1, 9, 0.5f, 0, 4,
                                                          6, 1, 40));
    }

    Player::EnterMainViewRsp snapshot;
    std::map<int, std::int64_t> items;
};

// Returns the total count of an item in two parallel lists of a table.
int CountIn(const std::vector<int>& ids, const std::vector<int>& counts, int id) {
    // An id may stand in the list more than once, so all its counts add up. counts needs to be at
    // least as long as ids.
    int sum = 0;
    for (std::size_t i = 0; i < ids.size(); ++i)
        if (ids[i] == id) sum += counts[i];
    return sum;
}

TEST_F(LocalServerTest, LevelsCostStaminaAndOpenTheNext) {
    const Configs::LevelConf& level = *server::Row<LevelConfManager>(1);
    // bestlv is the level that may be played next, so a new player stands at 1 and level 2 is
    // locked.
    EXPECT_EQ(snapshot.playerlv().bestlv(), 1);
    EXPECT_GT(snapshot.power(), 0);
    auto& battle = Root().Battle();
    EXPECT_EQ(Ask(battle.StartLevelChallengeAsync(2, Share::MAIN_LEVEL)).code(), UNLOCK_LV);
    EXPECT_EQ(FinishLevel(Battle::Win).code(), MISS_DATA);  // no level was started

    // Taken before the level starts, since the pushes change items during the requests below.
    const std::int64_t stamina = items[STAMINA], gold = items[GOLD];
    const auto start = Ask(battle.StartLevelChallengeAsync(1, Share::MAIN_LEVEL));
    EXPECT_EQ(start.code(), SUCCESS);
    EXPECT_EQ(start.robot().id(), level.RobotId);
    EXPECT_EQ(start.robot().behaviors_size(), 3);
    EXPECT_EQ(items[STAMINA], stamina - level.Consumption);

    const auto end = FinishLevel(Battle::Win);
    EXPECT_EQ(end.playerlv().bestlv(), 2);
    // The first victory pays both lists of the table, the regular one and the one for the first
    // time.
    EXPECT_EQ(items[GOLD], gold + CountIn(level.ClearAwardId, level.ClearAwardCount, GOLD) +
                               CountIn(level.FirstAwardId, level.FirstAwardCount, GOLD));

    // A lost match changes nothing. Winning a level again gives the smaller reward.
    Ask(battle.StartLevelChallengeAsync(2, Share::MAIN_LEVEL));
    EXPECT_EQ(FinishLevel(Battle::Lose).playerlv().bestlv(), 2);
    Ask(battle.StartLevelChallengeAsync(1, Share::MAIN_LEVEL));
    EXPECT_EQ(FinishLevel(Battle::Win).reward_size(), static_cast<int>(level.ClearAwardId.size()));

    const auto missions = Ask(Root().Mission().GetMissionListAsync(MISSION_DAY));
    // Looks for a daily mission whose counter has reached its goal in the table, whichever that is
    // after these matches.
    const auto done = std::ranges::find_if(missions.missions(), [](const auto& mission) {
        return mission.do_() == server::Row<TaskManager>(mission.id())->StatisticsNum;
    });
    ASSERT_NE(done, missions.missions().end());
    const auto claim = [&] {
        return Ask(Root().Mission().ReceiveMissionRewardAsync(MISSION_DAY, done->id()));
    };
    // The first claim returns the changed mission. The second finds nothing left to claim.
    EXPECT_EQ(claim().missions_size(), 1);
    EXPECT_EQ(claim().code(), MISS_DATA);
}

TEST_F(LocalServerTest, ShopsSellWhatOneCanPay) {
    const auto shops = Ask(Root().Shop().GetShopDataAsync(0));
    EXPECT_EQ(shops.shops_size(), static_cast<int>(server::All<ShopManager>().size()));
    // Chooses goods that cost gold, have no discount and can be bought once, so that the price is
    // known exactly and the second purchase meets the limit.
    const Configs::ShopGoods* goods = server::First<ShopGoodsManager>([](const auto& row) {
        return row.ConsumeItemId == GOLD && row.BuyTimesLimit == 1 && row.DiscountRate.empty();
    });
    ASSERT_TRUE(goods);
    const auto buy = [&] {
        return Ask(Root().Shop().BuyShopGoodWithGoodsIdAsync(goods->Id, 1, ""));
    };
    // Empties the purse and then fills it with exactly the price: the purchase fails first,
    // succeeds next and leaves 0.
    Ask(Root().Bag().TestCostItemAsync(GOLD, static_cast<int>(items[GOLD])));
    EXPECT_EQ(buy().code(), ITEM_NOT_ENOUGH);
    Ask(Root().Bag().TestAddItemAsync(GOLD, goods->ConsumeItemCount));
    EXPECT_EQ(buy().grid().buytimes(), 1);
    EXPECT_EQ(items[GOLD], 0);
    EXPECT_EQ(buy().code(), UP_LIMIT);

    const Configs::ShopGoods* gift = server::First<ShopGoodsManager>(
        [](const auto& row) { return row.ConsumeItemId == ADVERTISEMENT; });
    const auto watch = [&](const std::string& token) {
        return Ask(Root().Shop().BuyShopGoodWithGoodsIdAsync(gift->Id, 1, token)).code();
    };
    // An invented token is refused; one that the server itself has handed out is accepted.
    EXPECT_EQ(watch("made up"), AD_VERIFY_FAIL);
    EXPECT_EQ(watch(Ask(Root().External().GetAdTokenAsync()).token()), SUCCESS);
}

TEST_F(LocalServerTest, ChestsMailsCoachesAndRanks) {
    std::string way;
    Root().AddEventListener<Player::NotifyReward>(
        GetLife(), [&](const Player::NotifyReward& push) { way = push.way(); });
    const int chest = server::All<BoxManager>()[0]->Id;
    // Opens all the chests of this kind at once, so that the next attempt finds none.
    const int count = static_cast<int>(items[chest]);
    const auto box = Ask(Root().Box().OpenBoxAsync(chest, count));
    EXPECT_EQ(box.code(), SUCCESS);
    EXPECT_GT(box.data().score(), 0);
    EXPECT_EQ(way, "open_box");
    EXPECT_EQ(items[chest], 0);
    EXPECT_EQ(Ask(Root().Box().OpenBoxAsync(chest, 1)).code(), ITEM_NOT_ENOUGH);

    EXPECT_EQ(Ask(Root().Mail().ReceiveMailAsync(1)).change(0).changenum(), 500);
    EXPECT_EQ(Ask(Root().Mail().ReceiveMailAsync(1)).code(), USED);
    // Mail 2 has not been opened, so deleting it is refused. Deleting all read mails removes mail
    // 1 alone, and two of the three remain.
    EXPECT_EQ(Ask(Root().Mail().DeleteMailListAsync(2)).code(), DELETE_MAIL_FAILED);
    EXPECT_EQ(Ask(Root().Mail().DeleteAllReadMailAsync()).code(), SUCCESS);
    EXPECT_EQ(Ask(Root().Mail().MailListAsync()).mailpreview_size(), 2);

    EXPECT_EQ(Ask(Root().Guide().SelectCoachAsync(1001)).code(), SUCCESS);
    EXPECT_EQ(Ask(Root().Coach().UseCoachAsync(1001, 1)).slots(0).coachlv(), 1);
    EXPECT_EQ(Ask(Root().Coach().UpgradeCoachLevelAsync(1, {{71001, 3}})).slot().coachlv(), 2);

    EXPECT_EQ(Ask(Root().Battle().StartBattleAsync(3)).code(), SUCCESS);
    const auto duel =
        Ask(Root().Battle().ReportBattle3Async(0, 60, 5, 0, 0, 4, 1, 0, 8, 1, 0, 0, 0, 0, 20));
    // The duel is won, so it brings the WinScore of the first row of the ranks.
    EXPECT_EQ(duel.rankscore(), server::Row<RankScoreManager>(1)->WinScore);
    EXPECT_GT(duel.battlescore(), 100);
    EXPECT_EQ(Ask(Root().Rank().ClaimRankRewardAsync(1)).code(), SUCCESS);
    EXPECT_EQ(Ask(Root().Rank().ClaimRankRewardAsync(1)).code(), MISS_DATA);
    const auto places =
        Ask(Root().Rank().GetRankListAsync(CommonProtocol::Commonshare::RANK_CUPS, 1, 5));
    // The request is for the first five places; the player's own place comes separately, even if
    // it is not among them.
    EXPECT_GT(places.self().rank(), 5);
    EXPECT_LT(places.self().rank(), 1000) << "his duel has brought him past somebody";
}

TEST_F(LocalServerTest, NamesAreJudgedAndRedDotsFollow) {
    // Stays 0 until a push about the red dots comes.
    int mail = 0;
    Root().AddEventListener<Player::NotifyRedPoint>(
        GetLife(), [&](const Player::NotifyRedPoint& push) { mail = push.mail(); });
    Ask(Root().Mail().ReadMailAsync(1));
    EXPECT_EQ(mail, 0);  // other mails are still unread, so the red dot does not change
    Ask(Root().Mail().ReadMailAsync(2));
    Ask(Root().Mail().ReadMailAsync(3));
    EXPECT_EQ(mail, Share::RED_NORED);

    // A name of one character and one of eight are refused for their length, the semicolon and the
    // masked word with codes of their own; < and > are allowed.
    for (const auto& [name, code] : {std::pair("羽", PARAM_INVALID),
                                     {"羽毛球羽毛球羽毛", PARAM_INVALID},
                                     {"羽;b", SPECIAL_CHAR},
                                     {"我是管理员", MASK_WORD},
                                     {"羽<b>", SUCCESS}})
        EXPECT_EQ(Ask(Root().Player().ModifyNickAsync(name)).code(), code) << name;
    EXPECT_EQ(Ask(Root().Player().SelectSexAsync(1)).code(), SUCCESS);
    // The choice can be made once. Even the other value is refused afterwards.
    EXPECT_EQ(Ask(Root().Player().SelectSexAsync(0)).code(), OPERATE_REPEAT);
}

TEST_F(LocalServerTest, EverythingOfANewPlayerStandsInTheTables) {
    for (const auto& item : snapshot.items()) {
        const Configs::ItemConf* row = server::Row<ItemConfManager>(item.id());
        // A missing row ends the test here, because the next line reads it. The type travels with
        // the item and must be the same as in the table.
        ASSERT_TRUE(row) << item.id();
        EXPECT_EQ(item.type(), static_cast<int>(row->ItemType)) << item.id();
    }
    for (const auto& equip : snapshot.equips())
        EXPECT_TRUE(server::Row<Equip1Manager>(equip.id())) << equip.id();
    for (const auto& fashion : snapshot.fashions())
        EXPECT_TRUE(server::Row<FashionManager>(fashion.id())) << fashion.id();
}

TEST_F(LocalServerTest, StoriesAndGuidesAreListedWhileTheirConditionHolds) {
    const auto has = [](const auto& ids, int id) { return std::ranges::count(ids, id) > 0; };
    std::vector<int> guides, plots;
    // Each push brings the whole list, so it replaces the old one. Until the first push both lists
    // are empty, and the snapshot tells what was listed at the login.
    Root().AddEventListener<Guide::NotifyGuides>(GetLife(), [&](const Guide::NotifyGuides& push) {
        guides.assign(push.guides().begin(), push.guides().end());
    });
    Root().AddEventListener<Guide::NotifyPlots>(GetLife(), [&](const Guide::NotifyPlots& push) {
        plots.assign(push.plots().begin(), push.plots().end());
    });
    // These stories are listed from the start, until the first win, and (the last two) after it.
    constexpr int WELCOME = 101, FIRST_RETURN = 103, SECOND_RETURN = 106, THANKS = 104;
    constexpr int UPGRADE = 1, CHEST = 2, STRINGS = 20006;
    EXPECT_TRUE(has(snapshot.plots(), WELCOME));
    EXPECT_TRUE(has(snapshot.plots(), FIRST_RETURN));
    EXPECT_FALSE(has(snapshot.plots(), SECOND_RETURN));
    EXPECT_TRUE(snapshot.guides().empty());

    const auto win = [&](int level) {
        Ask(Root().Battle().StartLevelChallengeAsync(level, Share::MAIN_LEVEL));
        FinishLevel(Battle::Win);
    };
    win(1);
    EXPECT_FALSE(has(plots, FIRST_RETURN));
    EXPECT_TRUE(has(plots, SECOND_RETURN));
    EXPECT_TRUE(has(guides, UPGRADE));

    const std::int64_t strings = items[STRINGS];
    // Ending the story takes it off the list and pays its gift of two strings; ending it again
    // pays nothing.
    EXPECT_FALSE(has(Ask(Root().Guide().PlotEndAsync(THANKS)).plots(), THANKS));
    EXPECT_EQ(items[STRINGS], strings + 2) << "what the story promised";
    Ask(Root().Guide().PlotEndAsync(THANKS));
    EXPECT_EQ(items[STRINGS], strings + 2);

    // Only the first of several forced guides is listed.
    win(2);
    EXPECT_FALSE(has(guides, CHEST));
    // Ending the first guide makes room for the next one whose condition holds.
    const auto left = Ask(Root().Guide().EndGuideAsync(UPGRADE)).guides();
    EXPECT_FALSE(has(left, UPGRADE));
    EXPECT_TRUE(has(left, CHEST));

    // A player who has already opened a chest does not need the guide for it.
    constexpr int COMMON_CHEST = 60001;
    Ask(Root().Box().OpenBoxAsync(COMMON_CHEST, 1));
    EXPECT_FALSE(has(guides, CHEST));
    // A guide whose aim is already reached cannot be started either.
    EXPECT_EQ(Ask(Root().Guide().StartGuideAsync(CHEST)).code(), OPERATE_REPEAT);
}

TEST_F(LocalServerTest, CoachesAndEquipmentGoByTheirTables) {
    constexpr int FIRST_COACH = 1001, BOTTLE = 32001, PARTS = 10020, FRAGMENT = 34001;
    constexpr int EXPERIENCE = 10004, HAIR = 1002, OUTFIT_COIN = 10017;
    Player::NotifyPower strength;
    // The push carries the new strength, which the test compares with the value before a step.
    Root().AddEventListener<Player::NotifyPower>(
        GetLife(), [&](const Player::NotifyPower& push) { strength = push; });
    const auto recruit = Ask(Root().Coach().LotteryCoachAsync(1, Share::CONSUMPTION_FREE, ""));
    ASSERT_EQ(recruit.reward_size(), 2) << "and the notes that come with each";
    EXPECT_TRUE(recruit.data().showjump());
    EXPECT_EQ(recruit.data().pool1count(), 1) << "it brings the next fine coach nearer";
    // The reward is a card, whose Value in the table names the coach. The first card of a coach
    // turns into the coach, so none stays in the bag; the ten added below pay for his next star.
    EXPECT_EQ(server::Row<ItemConfManager>(recruit.reward(0).id())->Value, FIRST_COACH);
    EXPECT_EQ(items[recruit.reward(0).id()], 0) << "the first card is the coach";
    Ask(Root().Coach().UseCoachAsync(FIRST_COACH, 1));
    EXPECT_GT(strength.power(), snapshot.power());
    const auto power = strength.power();
    Ask(Root().Bag().TestAddItemAsync(recruit.reward(0).id(), 10));
    EXPECT_EQ(Ask(Root().Coach().UpgradeCoachStarAsync(FIRST_COACH)).coach().star(), 2);
    EXPECT_GT(strength.power(), power) << "of the star";

    auto& equip = Root().Equip();
    Ask(Root().Bag().TestAddItemAsync(PARTS, 100));
    EXPECT_EQ(Ask(equip.UpgradeEquipLevelAsync(BOTTLE)).equip().lv(), 2);
    EXPECT_EQ(Ask(equip.WearEquipAsync(30002)).code(), EQUIP_NOT_EXIST);
    // Of three fragments the first becomes racket 30002 and two remain. Before that the racket
    // cannot be worn.
    Ask(Root().Bag().TestAddItemAsync(FRAGMENT, 3));
    EXPECT_EQ(items[FRAGMENT], 2) << "the first is the racket";
    EXPECT_EQ(Ask(equip.WearEquipAsync(30002)).code(), SUCCESS);

    // With gold but without experience the exercise is still locked, which shows that the refusal
    // is not about the price.
    Ask(Root().Bag().TestAddItemAsync(GOLD, 10000));
    EXPECT_EQ(Ask(Root().Exercise().UpgradeLevelAsync()).code(), UNLOCK_LV);
    Ask(Root().Bag().TestAddItemAsync(EXPERIENCE, 1000));
    EXPECT_EQ(Ask(Root().Exercise().UpgradeLevelAsync()).data().lv(), 2);

    // Finds the item that gives this outfit. The first copy unlocks it, and a second one is
    // exchanged for coins.
    const auto* hair = server::First<ItemConfManager>([](const Configs::ItemConf& row) {
        return row.ItemType == Configs::SysItemType::Appearance && row.Value == HAIR;
    });
    Ask(Root().Bag().TestAddItemAsync(hair->Id, 1));
    const std::int64_t coins = items[OUTFIT_COIN];
    Ask(Root().Bag().TestAddItemAsync(hair->Id, 1));
    EXPECT_GT(items[OUTFIT_COIN], coins) << "for a second one";
}

// Tests of the server's rules without a connection, also for what takes days of play.
class RulesTest : public testing::Test {
  protected:
    template <class Request>
    typename Request::Response Ask(Request request) {
        // Calls the rules directly and returns the answer. What they send besides stays in
        // account.pushes, which the two helpers below search; this function does not clear it, so
        // old pushes stay until a test removes them.
        ResponseOf<typename Request::Response> answer;
        rules.Answer(account, RequestOf<Request>(std::move(request)), answer);
        return answer.message;
    }
    template <class Push>
    int Pushed() {
        return static_cast<int>(std::ranges::count_if(
            account.pushes, [](const auto& push) { return push->Identity() == Push::IDENTITY; }));
    }
    // Returns the last notification about rewards: the rewards to show and their source.
    Player::NotifyReward LastReward() {
        // Later pushes overwrite earlier ones. Without such a push the result is an empty message.
        Player::NotifyReward last;
        for (const auto& push : account.pushes)
            if (push->Identity() == Player::NotifyReward::IDENTITY)
                last = push->As<Player::NotifyReward>();
        return last;
    }

    server::PlayerAccount account{"content/server/game", ""};
    const server::Rules rules;
};

TEST_F(RulesTest, ALessonIsOverOnceItsDeedIsDone) {
    // The notes hold progress that the rules go by. Setting them saves playing: here three levels
    // count as beaten.
    account.notes["beaten"] = 3;
    Player::EnterMainViewRsp& player = account.Snapshot();
    const auto begins = [&](int lesson) {
        Guide::StartGuideReq request;
        request.set_guideid(lesson);
        // A lesson begins if the answer says so and the list names it exactly once, so a duplicate
        // in the list would be noticed, too.
        return Ask(request).code() == SUCCESS && std::ranges::count(player.guides(), lesson) == 1;
    };
    constexpr int RACKET = 30001, BOTTLE = 32001, COACH = 1001;
    const auto upgrade = [&](int id) { server::With(player.mutable_equips(), id)->set_lv(2); };
    // The lesson is under way when the wrong piece is upgraded. The first round of the loop then
    // proves that it is still open.
    begins(1);
    upgrade(BOTTLE);  // does not complete the lesson about rackets
    // In the order of the lessons, so deed 0 ends lesson 1: an upgraded racket, experience of the
    // chest, a coach who is there, and a coach in a slot.
    const std::function<void()> deeds[] = {[&] { upgrade(RACKET); },
                                           [&] { player.mutable_playerbox()->set_exp(2); },
                                           [&] { player.add_coachs()->set_id(COACH); },
                                           [&] { player.mutable_slots(0)->set_coachid(COACH); }};
    for (int lesson = 1; const auto& deed : deeds) {
        EXPECT_TRUE(begins(lesson)) << lesson;
        deed();
        EXPECT_FALSE(begins(lesson)) << lesson;
        ++lesson;
    }
    constexpr int MASTERS = 56;
    account.notes["beaten"] = 9;
    EXPECT_TRUE(begins(MASTERS));
    // This lesson is judged by a counter of deeds and not by what the player owns.
    account.Count(server::Deed::Duel);
    EXPECT_FALSE(begins(MASTERS));
}

TEST_F(RulesTest, ExerciseIsTaughtToWhoeverLacksItAndCanPay) {
    constexpr int LESSON = 5, LEVEL = 7;
    // Six levels are beaten and the seventh is next. The four lessons before this one have ended,
    // as an open one among them might be listed in its place.
    account.notes["beaten"] = LEVEL - 1;
    account.notes["endedGuides"] = {1, 2, 3, 4};
    Player::EnterMainViewRsp& player = account.Snapshot();
    player.mutable_playerlv()->set_bestlv(LEVEL);
    const auto isTaught = [&] {
        Guide::StartGuideReq request;
        request.set_guideid(LESSON);
        const bool isStarted = Ask(request).code() == SUCCESS;
        // The code of the answer and the list must agree, whatever the result is.
        EXPECT_EQ(isStarted, std::ranges::count(player.guides(), LESSON) == 1);
        return isStarted;
    };
    // Gives the experience first. From here on each step changes one condition: a defeat, the
    // strength, the gold, and finally the knowledge itself.
    account.Give({ItemConfManager::expID}, {300});
    EXPECT_FALSE(isTaught()) << "he has not lost yet";
    // The level has to be started before its end can count as a defeat.
    Battle::StartLevelChallengeReq start;
    start.set_levelid(LEVEL);
    start.set_leveltype(Share::MAIN_LEVEL);
    EXPECT_EQ(Ask(start).code(), SUCCESS);
    Battle::EndLevelChallengeReq defeat;
    defeat.set_result(Battle::Lose);
    Ask(defeat);
    EXPECT_TRUE(isTaught());

    const std::int64_t power = player.power(), gold = account.CountOf(ItemConfManager::coinID);
    // Sets the strength that the level recommends: whoever has it does not need the lesson. The
    // old value comes back afterwards, so that the next check depends on the gold alone.
    player.set_power(server::Row<LevelConfManager>(LEVEL)->RecommendFight);
    EXPECT_FALSE(isTaught()) << "he is as strong";
    player.set_power(power);
    // Pays exactly all the gold, so the price is the one thing missing.
    EXPECT_TRUE(account.Pay({{ItemConfManager::coinID, gold}}));
    EXPECT_FALSE(isTaught()) << "he cannot pay";
    account.Give({ItemConfManager::coinID}, {1000});
    EXPECT_TRUE(isTaught());
    EXPECT_EQ(Ask(Exercise::UpgradeLevelReq()).code(), SUCCESS);
    EXPECT_FALSE(isTaught()) << "he knows it";
}

TEST_F(RulesTest, NoGuideLeadsToWhatIsStillLocked) {
    using enum Configs::FunctionMark;
    // Names of targets to which a guide can lead, each with the function that has to be open
    // there. A target that is not in the map needs no check.
    const std::map<std::string, Configs::FunctionMark> locked = {{"tagShop", Coach},
                                                                 {"tagCourse", Coach},
                                                                 {"tagRole", Equipment},
                                                                 {"tagStadium", Fashion},
                                                                 {"TreasureBoxBtn", TreasureChest},
                                                                 {"btnTask", DailyQuests},
                                                                 {"bagBtn", FunctionMarkRacketBag},
                                                                 {"practiceBtn", Tower},
                                                                 {"trainBtn", SpecializedTraining},
                                                                 {"BtnPvp", Masters},
                                                                 {"BtnConsumable", Bottle}};
    account.Give({ItemConfManager::expID}, {300});
    // In each pass, one guide is the only one that has not ended.
    std::vector<int> others;
    for (const auto* guide : server::All<GuideStepGroupManager>()) others.push_back(guide->Id);
    for (int& other : others) {
        // Takes this guide out of the ended ones by writing 0 in its place and keeps its id; the
        // end of the pass writes it back. Without that, later passes would have more than one open
        // guide.
        const int guide = std::exchange(other, 0);
        account.notes["endedGuides"] = others;
        bool isListed = false;
        for (int beaten = 0; beaten <= 20; ++beaten) {
            account.notes["beaten"] = beaten;
            // Records a defeat in the current level as well, because some guides, such as the one
            // for the exercise, wait for one.
            account.notes["lost"] = beaten + 1;
            account.Snapshot().mutable_playerlv()->set_bestlv(beaten + 1);
            // Sent without an id, just for the list in its answer.
            const auto listed = Ask(Guide::EndGuideReq()).guides();
            if (std::ranges::count(listed, guide) == 0) continue;
            isListed = true;
            for (const int step : server::Row<GuideStepGroupManager>(guide)->StepId) {
                const auto target = locked.find(server::Row<GuideStepManager>(step)->ConditionNum);
                EXPECT_TRUE(target == locked.end() || server::IsOpen(account, target->second))
                    << "guide " << guide << " after level " << beaten;
            }
        }
        // A guide that was not listed after any level would pass the checks above without being
        // looked at.
        EXPECT_TRUE(isListed) << guide;
        other = guide;
    }
}

// The first fragment is the racket itself. Further fragments are sold only to its owner.
TEST_F(RulesTest, RacketsThatOneHasAreSoldOut) {
    constexpr int RACKET = 3020, FRAGMENTS = 3015, FRAGMENT = 34004, COIN = 10018;
    const auto buy = [&](int goods) {
        Shop::BuyShopGoodWithGoodsIdReq request;
        request.set_goodsid(goods);
        request.set_num(1);
        return Ask(request).code();
    };
    account.Give({COIN}, {5000});
    // Without the racket its fragments are locked. One fragment is the racket, and from then on
    // the racket is sold out and the fragments can be bought.
    EXPECT_EQ(buy(FRAGMENTS), LOCK);
    account.Give({FRAGMENT}, {1});
    const std::int64_t coins = account.CountOf(COIN);
    EXPECT_EQ(buy(RACKET), UP_LIMIT);
    // A refused purchase must cost nothing.
    EXPECT_EQ(account.CountOf(COIN), coins);
    EXPECT_EQ(buy(FRAGMENTS), SUCCESS);
}

// Tasks send the player to the store, so purchases must not count before the store opens.
TEST_F(RulesTest, OnlyWhatIsBoughtInTheOpenStoreCounts) {
    constexpr int GOLD_FOR_DIAMONDS = 1701, DIAMONDS_FOR_AN_AD = 1301, DIAMOND = 10002;
    account.Give({DIAMOND}, {100});
    const auto countedAfter = [&](int goods) {
        Shop::BuyShopGoodWithGoodsIdReq request;
        request.set_goodsid(goods);
        request.set_num(1);
        EXPECT_EQ(Ask(request).code(), SUCCESS);
        // Reads the count since the account began, which stands under the number of the deed as
        // text; it is 0 if there was none yet.
        return account.notes["ever"].value(std::to_string(static_cast<int>(server::Deed::Buy)), 0);
    };
    // The first purchase comes too early, and the one for an advertisement does not count even
    // with five levels beaten. The last repeats the first, and its result of 1 shows that the
    // earlier ones were not added later.
    EXPECT_EQ(countedAfter(GOLD_FOR_DIAMONDS), 0);
    account.notes["beaten"] = 5;
    EXPECT_EQ(countedAfter(DIAMONDS_FOR_AN_AD), 0);
    EXPECT_EQ(countedAfter(GOLD_FOR_DIAMONDS), 1);
}

TEST_F(RulesTest, TheFirstGiftIsOfferedUntilAllOfItIsTaken) {
    const auto isOffered = [&] {
        // Forgets the old pushes, so that a result above 0 comes from this login.
        account.pushes.clear();
        Ask(Player::EnterMainViewReq());
        return Pushed<Shop::NotifyGift>() > 0;
    };
    constexpr int STORY = 2004;
    account.notes["beaten"] = 6;
    const auto isTold = [&] {
        return std::ranges::count(Ask(Player::EnterMainViewReq()).plots(), STORY) == 1;
    };
    EXPECT_TRUE(isTold());
    Shop::BuyShopGoodWithGoodsIdReq purchase;
    // The account keeps the offer of the gift. The goods that it names are what has to be bought,
    // with a token made by the same account.
    purchase.set_goodsid(account.The<Shop::OpenGiftRsp>().data().goodsid());
    purchase.set_num(1);
    purchase.set_adtoken(account.MakeAdToken());
    EXPECT_EQ(Ask(purchase).code(), SUCCESS);
    EXPECT_FALSE(isTold()) << "of what he has";
    // The gift comes in three parts, one a day, and is offered at each login until the third is
    // taken.
    for (int day = 1; day <= 3; ++day) {
        EXPECT_TRUE(isOffered());
        EXPECT_EQ(Ask(Shop::ReceiveGiftRewardReq()).code(), SUCCESS);
        EXPECT_EQ(Ask(Shop::ReceiveGiftRewardReq()).code(), MISS_DATA) << "it is for tomorrow";
        // Puts the noted day far into the past, so NewDay sees a change of date without waiting
        // for it.
        account.notes["day"] = 0;
        account.NewDay();
    }
    EXPECT_FALSE(isOffered());
}

TEST_F(RulesTest, AchievementsShowTheNextStepOfEachChain) {
    const auto steps = [&] {
        Mission::GetMissionListReq request;
        request.set_missiontype(MISSION_ACHIEVEMENT);
        const auto list = Ask(request);
        std::string ids;
        // Joins the ids in the order of the list, since the order matters here as much as the
        // choice.
        for (const auto& step : list.missions()) ids += fmt::format("{} ", step.id());
        return ids;
    };
    // Three duels reach the goal of 501, which moves to the front. After the claim 502 follows it
    // in the chain and waits at the end, while the other seven keep their order.
    account.Count(server::Deed::Duel, 3);
    EXPECT_EQ(steps(), "501 101 401 301 801 201 601 701 ") << "first what can be claimed";
    Mission::ReceiveMissionRewardReq claim;
    claim.set_missiontype(MISSION_ACHIEVEMENT);
    Ask(claim);
    EXPECT_EQ(steps(), "101 401 301 801 201 601 701 502 ");
}

TEST_F(RulesTest, DuelsHaveChangingOpponents) {
    // A low, a middle and a high score: there must be enough rivals at both ends of the ranking,
    // too.
    for (const int score : {0, 2000, 100'000}) {
        account.Snapshot().mutable_playerdata()->set_rankscore(score);
        std::set<std::int64_t> rivals;
        for (std::int64_t duel = 0, last = 0; duel < 100; ++duel) {
            const std::int64_t rival = Ask(Battle::StartBattleReq()).robot().id();
            // exchange stores the new rival and returns the one before, so two duels in a row must
            // differ. last starts at 0, as there is no rival before the first duel.
            EXPECT_NE(rival, std::exchange(last, rival)) << score;
            rivals.insert(rival);
        }
        EXPECT_GE(rivals.size(), 4u) << score;
    }
}

TEST_F(RulesTest, WhateverWaitsIsMarked) {
    const auto dots = [&] {
        // The request itself does not matter: after an answer the account holds the red dots in
        // serialized form, and these are read here as weekly, daily and tutorial.
        Ask(Mail::MailListReq());
        Player::NotifyRedPoint known;
        known.ParseFromString(account.redPoints);
        return std::vector{known.weekmission(), known.daymission(), known.tutorial()};
    };
    const auto claim = [&](int type, int mission) {
        Mission::ReceiveMissionRewardReq request;
        request.set_missiontype(static_cast<CommonProtocol::Commonshare::MissionType>(type));
        request.set_missionid(mission);
        return Ask(request).code();
    };
    using enum Share::RedType;
    account.notes["beaten"] = 8;
    EXPECT_EQ(dots(), (std::vector{RED_NORED, RED_NORED, RED_HASRED})) << "drills are free";
    // Each of the two drills is started three times, which uses up what is free, and the mark goes
    // out.
    for (const int level : {1001, 2001})
        for (int time = 0; time < 3; ++time) {
            Guide::StartTutorialLevelReq drill;
            drill.set_levelid(level);
            EXPECT_EQ(Ask(drill).code(), SUCCESS);
        }
    EXPECT_EQ(dots(), (std::vector{RED_NORED, RED_NORED, RED_NORED}));

    constexpr int WIN = 101, UPGRADE = 102, WIN_FIVE = 103;
    // Five victories complete WIN as well as WIN_FIVE. After WIN is claimed the other still waits,
    // which keeps the first mark on.
    account.Count(server::Deed::Win, 5);
    EXPECT_EQ(claim(MISSION_MAIN, WIN), SUCCESS);
    EXPECT_EQ(dots()[0], RED_HASRED);
    // A completed mission leads before an open one, even if its number is higher. Once WIN_FIVE is
    // claimed, UPGRADE leads.
    const auto lead = [&] {
        Mission::NotifyLeadMission known;
        known.ParseFromString(account.leadMission);
        return known.mission().id();
    };
    EXPECT_EQ(lead(), WIN_FIVE) << "it is done, unlike the one before it";
    EXPECT_EQ(claim(MISSION_MAIN, WIN_FIVE), SUCCESS);
    EXPECT_EQ(lead(), UPGRADE);
    // Claims for the daily missions without naming one. This makes the first chest of the day
    // available, so the daily mark is on until the chests are claimed as well.
    EXPECT_EQ(claim(MISSION_DAY, 0), SUCCESS);
    EXPECT_EQ(dots(), (std::vector{RED_NORED, RED_HASRED, RED_NORED})) << "the day's first chest";
    Mission::ReceiveActivityRewardReq chests;
    chests.set_missiontype(MISSION_DAY);
    EXPECT_EQ(Ask(chests).code(), SUCCESS);
    EXPECT_EQ(dots()[1], RED_NORED);
}

TEST_F(RulesTest, TheSignInPresentsOnlyANewRacket) {
    // A reference into the account, so the changes below take effect: setting the two counters
    // makes it the second day again with nothing received.
    Share::SignData& sign = *account.The<Activity::OpenSignRsp>().mutable_data();
    const auto signOnSecondDay = [&] {
        sign.set_total(2);
        sign.set_receive(0);
        EXPECT_EQ(Ask(Activity::SignReq()).code(), SUCCESS);
        return LastReward().way();
    };
    EXPECT_EQ(signOnSecondDay(), "seven_sign");
    // The racket of that day is there already, so the second time the reward is announced under
    // another source.
    EXPECT_NE(signOnSecondDay(), "seven_sign");
}

TEST_F(RulesTest, RewardsListEachKindOnce) {
    constexpr int HAT = 50002, OUTFIT_COIN = 10017;
    // Two hats, 20 coins and gold in two parts become three entries in the order of their first
    // appearance. The second hat is turned into coins, which join the 20, and the gold adds up to
    // 3 + 4 = 7.
    account.Give({HAT, HAT, OUTFIT_COIN, GOLD, GOLD}, {1, 1, 20, 3, 4}, "shop_buy");
    const auto rewards = LastReward().rewards();
    ASSERT_EQ(rewards.size(), 3);
    EXPECT_EQ(rewards[0].id(), HAT);
    EXPECT_GT(rewards[1].num(), 20) << "with those for the second outfit";
    EXPECT_EQ(rewards[2].num(), 7);
}

TEST_F(RulesTest, ADrawTellsWhenTheNextFineOneIsSure) {
    Shop::BuyShopGoodReq free;
    free.set_shopid(1);
    free.set_grid(1);
    // This answer is not looked at. The next one comes from the same account and has to reflect
    // both draws.
    Ask(free);
    EXPECT_EQ(Ask(free).records(2), 2);
}

TEST_F(RulesTest, EachBagHoldsWhatItsPoolSays) {
    constexpr int FIRST = 60006, LAST = 60011, BAGS = 10;
    for (int bag = FIRST; bag <= LAST; ++bag) {
        account.Give({bag}, {BAGS});
        Box::OpenBoxReq request;
        request.set_boxid(bag);
        request.set_num(BAGS);
        const auto opened = Ask(request);
        // Each bag gives one reward, so ten bags give ten.
        EXPECT_EQ(opened.reward_size(), BAGS);
        const std::string name = server::Row<ItemConfManager>(bag)->Name;
        // The tables are linked by text: the description of a drop is the name of its bag. The
        // drop names the pool, and each reward must match a row of that pool in its item and in
        // the range of its count.
        const auto* drop =
            server::First<DropManager>([&](const Configs::Drop& row) { return row.Desc == name; });
        ASSERT_TRUE(drop) << name;
        for (const auto& item : opened.reward())
            EXPECT_TRUE(server::First<Configs::PoolManager>([&](const Configs::Pool& row) {
                return row.PoolId == drop->PoolId && row.ItemId == item.id() &&
                       row.ItemNum <= item.num() && item.num() <= row.ItemMax;
            })) << name
                << " with " << item.id();
    }
}

TEST_F(RulesTest, EachStarOfACoachTeachesSomethingNew) {
    std::set<std::string> taught;
    for (const Configs::CoachAdvance* star : server::All<CoachAdvanceManager>()) {
        const auto* const skill = server::Row<SkillManager>(star->UnlockSkillId);
        ASSERT_NE(skill, nullptr) << star->Id;
        // insert reports false for a text that is there already, so no two stars, not even of
        // different coaches, may teach the same.
        EXPECT_TRUE(taught.insert(skill->Desc).second) << skill->Desc;
    }
}

TEST_F(RulesTest, ACoachLeavesAKeepsakeOnce) {
    constexpr int COACH = 1001, CARD = 70001, KEEPSAKE = 72001, MAX_STAMINA = 6;
    // Gives plenty of cards and gold. The loop below raises star after star until the keepsake
    // appears, and the test ends at once if a rise is refused.
    account.Give({CARD, GOLD}, {1000, 1000000});
    Coach::UpgradeCoachStarReq rise;
    rise.set_coachid(COACH);
    while (account.CountOf(KEEPSAKE) == 0) ASSERT_EQ(Ask(rise).code(), SUCCESS);
    // Taken while the keepsake is in the bag. Once it is gone and the attributes are measured
    // anew, the value is 50 lower, which is what the keepsake adds.
    const float stamina = account.Snapshot().attribute().at(MAX_STAMINA);
    EXPECT_EQ(account.Snapshot().coachs(0).star(), 12);
    // A further star must not bring a second keepsake.
    EXPECT_EQ(Ask(rise).code(), SUCCESS);
    EXPECT_EQ(account.CountOf(KEEPSAKE), 1);
    account.Pay({{KEEPSAKE, 1}});
    account.Measure();
    EXPECT_EQ(account.Snapshot().attribute().at(MAX_STAMINA), stamina - 50);
}

TEST_F(RulesTest, StaminaRecoversAsLongAsSomeIsMissing) {
    // musclecd is a time while stamina recovers, and 0 while nothing is missing.
    const auto isRecovering = [&] { return account.Snapshot().musclecd() != 0; };
    const int most = server::Row<BadmintonConsumptionManager>(1)->UpperLimit;
    // Fills up to five above the maximum. Paying five leaves exactly the maximum, paying one more
    // starts the recovery, and giving that one back stops it.
    account.Give({STAMINA}, {static_cast<int>(most + 5 - account.CountOf(STAMINA))});
    EXPECT_FALSE(isRecovering());
    account.Pay({{STAMINA, 5}});
    EXPECT_FALSE(isRecovering());  // the player still has the maximum
    account.Pay({{STAMINA, 1}});
    EXPECT_TRUE(isRecovering());
    account.Give({STAMINA}, {1});
    EXPECT_FALSE(isRecovering());
}

TEST_F(RulesTest, DrillsOpenInTurnAndRewardEachStarOnce) {
    constexpr int FIRST = 1001, SECOND = 1002;
    const auto start = [&](int level) {
        Guide::StartTutorialLevelReq request;
        request.set_levelid(level);
        return Ask(request).code();
    };
    const auto end = [&](int hits) {
        Guide::EndTutorialLevelReq request;
        request.add_hits(hits);
        return Ask(request).reward_size();
    };
    const auto sweep = [&] {
        Guide::SweepTutorialLevelReq request;
        request.set_levelid(FIRST);
        request.set_n(1);
        return Ask(request).code();
    };
    // Locked as long as no level is beaten. After the progress below, the second drill still waits
    // for the first.
    EXPECT_EQ(start(FIRST), UNLOCK_LV);
    account.notes["beaten"] = 35;
    account.Give({ItemConfManager::expID}, {100000});
    EXPECT_EQ(start(SECOND), UNLOCK_LV);
    EXPECT_EQ(start(FIRST), SUCCESS);
    // Two hits are worth one star. Each star is paid once: this end brings one extra reward, and
    // the later one with 20 hits brings those of the two stars that were missing.
    EXPECT_EQ(end(2), 2 + 1) << "one star";
    // One star is not enough for a sweep; it opens when all three are there.
    EXPECT_EQ(sweep(), UNLOCK_LV);
    EXPECT_EQ(start(FIRST), SUCCESS);
    EXPECT_EQ(end(20), 2 + 2) << "the other two";
    EXPECT_EQ(sweep(), SUCCESS);
    // Two starts and one sweep have used the three free attempts. The refused requests do not
    // count as attempts.
    EXPECT_EQ(start(SECOND), UP_LIMIT) << "the free ones are used";
    account.NewDay();
    EXPECT_EQ(start(SECOND), SUCCESS);
}

TEST_F(RulesTest, TheFirstMailsAreAsOldAsTheAccount) {
    // One day earlier, in seconds, so that a mail dated at the moment of the request would be
    // noticed.
    const std::int64_t yesterday = server::PlayerAccount::Now() - 86400;
    account.Snapshot().set_registtime(yesterday);
    EXPECT_EQ(Ask(Mail::MailListReq()).mailpreview(0).send_time(), yesterday);
}

TEST_F(RulesTest, TheBestOfAWeekWearTheirTitleForTheNext) {
    Player::EnterMainViewRsp& player = account.Snapshot();
    Ask(Player::EnterMainViewReq());
    const std::int64_t power = player.power();
    player.mutable_playerdata()->set_rankscore(5000);
    // Week 1 is long over, so the next day that begins also closes a week and judges the ranking.
    // The score set above is enough for a title in all three lists.
    account.notes["week"] = 1;
    // The second day begins in the same week and must not send the titles again: there are three
    // first mails and three with titles in both rounds.
    for (int day = 1; day <= 2; ++day) {
        account.notes["day"] = 0;
        EXPECT_TRUE(server::BeginDay(account));
        EXPECT_EQ(Ask(Mail::MailListReq()).mailpreview_size(), 3 + 3);  // country, province, city
    }
    Ask(Mail::ReceiveAllMailReq());
    // Receiving the mails is enough for the titles to add to the strength; none is worn yet.
    EXPECT_GT(player.power(), power);

    const auto wear = [&](int title) {
        Player::SetTitleReq request;
        request.set_titleid(title);
        return Ask(request);
    };
    // A title lasts seven days. The tolerance of 5 s is for the time that the test itself takes.
    EXPECT_NEAR(wear(5).title().expireat(), server::PlayerAccount::Now() + 7 * 86400, 5);
    EXPECT_EQ(Ask(Player::EnterMainViewReq()).title().title(), 5);
    // Moves the end of each title that expires into the past; the others have no end. At the next
    // login title 1 is worn instead, and the strength is what it was before the titles.
    for (auto& title : *account.The<Bag::GetTitlesRsp>().mutable_titles())
        if (title.expireat() > 0) title.set_expireat(1);
    EXPECT_EQ(Ask(Player::EnterMainViewReq()).title().title(), 1);
    EXPECT_EQ(wear(5).code(), MISS_DATA);
    EXPECT_EQ(player.power(), power);

    const auto place = [&] { return Ask(Rank::GetRankListReq()).self().rank(); };
    EXPECT_EQ(place(), 1);
    // The rivals' scores grow with the days played, so the same score now gives a lower place.
    account.notes["daysPlayed"] = 30;
    EXPECT_GT(place(), 10) << "the others have played, too";
}

TEST_F(RulesTest, TheLastLevelEndsItsChapterToo) {
    const Configs::LevelConf& last = *server::All<LevelConfManager>().back();
    // The last level is the next one to play, the ones before it are beaten, and the rewards of
    // the earlier chapters are taken.
    account.Snapshot().mutable_playerlv()->set_bestlv(last.LevelId);
    account.notes["beaten"] = last.LevelId - 1;
    account.notes["chapterRewards"] = last.ChapterId - 1;
    const auto reward = [&] { return Ask(Battle::ReceiveChapterRewardReq()).reward_size(); };
    EXPECT_EQ(reward(), 0);
    Battle::StartLevelChallengeReq start;
    start.set_levelid(last.LevelId);
    EXPECT_EQ(Ask(start).code(), SUCCESS);
    const Share::PlayerLv progress = Ask(Battle::EndLevelChallengeReq()).playerlv();  // a victory
    EXPECT_EQ(progress.bestlv(), last.LevelId + 1) << "by this the client knows that it was won";
    EXPECT_EQ(progress.curlv(), last.LevelId + 1);
    EXPECT_FALSE(progress.hasnewchapter());
    // The chapter is complete although no new one opens after it, and its reward is paid once.
    EXPECT_GT(reward(), 0);
    EXPECT_EQ(reward(), 0);
}

TEST_F(RulesTest, PresidentsChallengeWhoPlaysALot) {
    account.notes["beaten"] = 14;
    const auto challenge = [&] { return Ask(Battle::StartchairpersonChallengeReq()).code(); };
    // Each finished match in the tower brings the challenge nearer and sends its state once.
    // Before each of the ten it must still be locked.
    for (int i = 0; i < 10; ++i) {
        EXPECT_EQ(challenge(), LOCK);
        Ask(Battle::StartTowerChallengeReq());
        Ask(Battle::EndTowerChallengeReq());
    }
    EXPECT_EQ(Pushed<Battle::NotifychairpersonData>(), 10);
    EXPECT_EQ(challenge(), SUCCESS);

    // The time ran out during the match, but the match still counts.
    Share::Chairperson& state = *account.Snapshot().mutable_chairperson();
    // A time long past, so the deadline has run out between the start and the end of the match.
    state.set_end_at(1);
    // Remembers how many pushes there are, so that the loop looks at the later ones alone. They
    // must not show an older state than the answer, which already names number 2.
    const std::size_t pushed = account.pushes.size();
    const auto end = Ask(Battle::EndchairpersonChallengeReq());
    EXPECT_EQ(end.reward_size(), 1);
    EXPECT_EQ(end.chairperson().id(), 2);
    for (const auto& push : account.pushes | std::views::drop(pushed)) {
        if (push->Identity() != Battle::NotifychairpersonData::IDENTITY) continue;
        EXPECT_EQ(push->As<Battle::NotifychairpersonData>().data().id(), 2)
            << "it comes after the answer";
    }
}

TEST(LocalServer, StartsInAnyFolder) {
    const std::filesystem::path project = std::filesystem::current_path();
    // The server has to find its data without the help of the working directory. The directory is
    // set back afterwards, because other tests use relative paths.
    std::filesystem::current_path("/");
    EXPECT_NO_THROW(server::LocalServer());
    std::filesystem::current_path(project);
}

TEST(PlayerAccount, IsKeptInItsFile) {
    const TemporaryFolder folder;
    const std::string file = folder.path + "/account.json";
    // Each round opens the same file, as after a restart: the first ends with 3 items and one
    // victory, the second with 6 and two, hence expected / 3 for the victories.
    for (const int expected : {3, 6}) {
        server::PlayerAccount account("content/server/game", file);
        account.Give({71002}, {3});
        account.Count(server::Deed::Win);
        // Quotation marks and a character outside ASCII have to survive the way through the file.
        account.Snapshot().set_nick("\"羽\"");
        account.Save();
        EXPECT_EQ(account.CountOf(71002), expected);
        EXPECT_EQ(account.notes["ever"]["1"], expected / 3);
    }
    EXPECT_EQ(server::PlayerAccount("content/server/game", file).Snapshot().nick(), "\"羽\"");
}

// Otherwise timers would stop until the wrong date comes again, and days would be paid twice.
TEST(PlayerAccount, GoesOnWhenAWrongClockIsSetRight) {
    using server::PlayerAccount;
    const TemporaryFolder folder;
    const std::string file = folder.path + "/account.json";
    const std::int64_t ahead = PlayerAccount::DayOf(PlayerAccount::Now()) + 365;
    {
        // Stands for an earlier run under a clock that was a year ahead: it has noted that day,
        // and a recovery yet another day later.
        PlayerAccount account("content/server/game", file);
        account.notes["day"] = ahead;
        account.Snapshot().set_musclecd(PlayerAccount::Now() + 366 * 86400);
        account.Save();
    }
    PlayerAccount account("content/server/game", file);
    // Opening the account makes Now continue from the noted day instead of jumping back by a year.
    EXPECT_EQ(PlayerAccount::DayOf(PlayerAccount::Now()), ahead);
    EXPECT_FALSE(account.NewDay());
    EXPECT_LE(PlayerAccount::NextDay(), std::time(nullptr) + 25 * 3600) << "as his clock shows it";
    // The timer lies about a day beyond even the noted date. Recover brings it back to the
    // present, so the stamina does not wait for a time that came from the wrong clock.
    account.Recover();
    EXPECT_LE(account.Snapshot().musclecd(), PlayerAccount::Now());

    account.notes["day"] = ahead - 1;  // as if the account were last used yesterday
    account.Save();
    // Now still goes by the later date, so an account that was last used the day before sees a new
    // day.
    EXPECT_TRUE(PlayerAccount("content/server/game", file).NewDay());
    // This account has never seen the wrong date, so the real date counts again.
    account.notes["day"] = ahead - 365;
    // The noted day is the real one here. NewDay gives up the shift, and Now follows the clock
    // again.
    EXPECT_FALSE(account.NewDay());
    EXPECT_EQ(PlayerAccount::DayOf(PlayerAccount::Now()), ahead - 365);
}

// The player can always log in, with the saved progress if one copy of the file is intact.
TEST(PlayerAccount, SurvivesADamagedFileAndAFullDisk) {
    const TemporaryFolder folder;
    // Lies in folders that do not exist yet, so saving has to create them.
    const std::string file = folder.path + "/not/yet/there/account.json";
    std::vector<std::string> log;
    // Collects the log as long as the subscription lives. The checks below take the lines out with
    // exchange, so each of them counts only what is new.
    const engine::Subscription listening =
        engine::Log::Listen([&](const engine::LogLine& line) { log.emplace_back(line.text); });
    const auto open = [&] { return server::PlayerAccount("content/server/game", file); };
    // Opens, renames and saves, by which the previous file becomes the copy: after "first" and
    // "second" the file holds "second" and file.last holds "first".
    const auto play = [&](const char* name) {
        auto account = open();
        account.Snapshot().set_nick(name);
        account.Save();
    };
    const auto read = [](const std::string& path) {
        std::ifstream stream(path);
        return std::string{std::istreambuf_iterator<char>(stream), {}};
    };
    // The name of a new account, by which the test recognizes later that nothing was loaded.
    const std::string begun = open().Snapshot().nick();
    // Ranges from no text and cut text to valid JSON with missing parts or wrong types. A file
    // that can be parsed is not yet one that can be used.
    for (const std::string damage :
         {"", "{", "[]", "{}", R"({"notes": {}, "Player.EnterMainViewRsp": {"nick": []}})",
          R"({"notes": {"ever": 3}})", R"({"notes": {"beaten": "all"}})"}) {
        play("first");
        play("second");
        std::ofstream(file) << damage;
        // The copy takes over, so just the latest save is lost, and the damaged text is kept under
        // another name.
        EXPECT_EQ(open().Snapshot().nick(), "first") << damage;
        EXPECT_EQ(read(file + ".broken"), damage);
        EXPECT_EQ(open().Snapshot().nick(), "first") << "at the next start, too";
        // One line for two openings: after the first the file is in order again, and the second
        // has nothing to report.
        ASSERT_EQ(std::exchange(log, {}).size(), 1u) << damage;
        // Without an intact copy, a new account begins, and the server reports the damaged file.
        std::ofstream(file) << damage;
        // The added word makes the copy unreadable and also tells the two damaged texts apart in
        // the checks below.
        std::ofstream(file + ".last") << "copy" << damage;
        std::string lost;
        server::GameServer game(open(), "token", nullptr, nullptr,
                                [&](const std::string& damaged) { lost = damaged; });
        EXPECT_EQ(game.Player().Snapshot().nick(), begun) << damage;
        EXPECT_EQ(lost, file + ".broken");
        EXPECT_EQ(read(file + ".last.broken"), "copy" + damage);
        EXPECT_EQ(std::exchange(log, {}).size(), 1u) << damage;
    }

    play("first");
    auto account = open();
    // A folder under the name to which saving writes first. When that fails, the old file has not
    // been touched.
    std::filesystem::create_directories(file + ".new");  // so that saving fails
    account.Snapshot().set_nick("second");
    account.Save();
    EXPECT_EQ(open().Snapshot().nick(), "first");
    EXPECT_EQ(std::exchange(log, {}).size(), 1u);
    std::filesystem::remove(file + ".new");
    // The same object tries again: the failed attempt has not lost the new name.
    account.Save();
    EXPECT_EQ(open().Snapshot().nick(), "second");
    EXPECT_EQ(log.size(), 0u);
}

TEST(AccountService, SurviveADamagedFile) {
    const TemporaryFolder folder;
    const std::string file = folder.path + "/maker_accounts.json";
    const auto isNew = [&](const char* guest) {
        // A new service for each login, so the accounts come from the file and not from memory.
        // is_register tells whether the guest was unknown.
        server::AccountService accounts(file, nullptr);
        const auto answer = accounts.Serve({.method = "POST",
                                            .path = "/account/login_by_guest",
                                            .body = fmt::format(R"({{"guest_id":"{}"}})", guest)});
        return nlohmann::json::parse(answer->body).at("is_register").get<bool>();
    };
    // No text at all, and valid JSON in which the player has nothing but an id.
    for (const char* damage :
         {"", R"({"key": "k", "players": [{"id": 1}], "refreshTokens": {}})"}) {
        // Two logins, so that an intact copy with the first guest exists beside the file. With the
        // copy he is known; without it he is registered anew.
        isNew("first");
        isNew("second");
        std::ofstream(file) << damage;
        EXPECT_FALSE(isNew("first")) << damage;
        std::filesystem::remove(file + ".last");
        std::ofstream(file) << damage;
        EXPECT_TRUE(isNew("first")) << damage;
    }
}

TEST(GameServer, TellsThatNothingIsKeptAnyMoreOnceAndAfterEachMatch) {
    struct Client : server::GameServer::Peer {
        void Send(std::string) override {}
    } client;
    const TemporaryFolder folder;
    const std::string file = folder.path + "/account.json";
    int told = 0, plays = 0;
    server::GameServer game(server::PlayerAccount("content/server/game", file), "token", nullptr,
                            [&] { ++told; });
    const auto ask = [&]<class Request>(const Request& request) {
        // A message begins with two bytes that name the service and the message, followed by the
        // serialized request.
        game.Receive(client, std::string{Request::IDENTITY / 256, Request::IDENTITY % 256} +
                                 request.SerializeAsString());
    };
    const auto play = [&] {
        Account::LoginReq login;
        login.set_token("token");
        // A new name each time gives the login something to save.
        game.Player().Snapshot().set_nick(fmt::format("player {}", ++plays));
        ask(login);
    };
    play();
    EXPECT_EQ(told, 0);
    // Two failures in a row are told once. The successful save at the end of the round arms the
    // warning again, so the second round adds one more.
    for (const int times : {1, 2}) {
        std::filesystem::create_directories(file + ".new");  // so that saving fails
        play();
        play();
        EXPECT_EQ(told, times);
        std::filesystem::remove(file + ".new");
        play();
    }
    std::filesystem::create_directories(file + ".new");
    // Makes the ping find a new day, which it has to save while saving still fails.
    game.Player().notes["day"] = 0;
    game.OnPing();
    EXPECT_EQ(told, 3) << "a new day is kept, too";
    Battle::StartLevelChallengeReq match;
    match.set_levelid(1);
    // The start of a match stays silent although its cost cannot be saved. Its end tells, in both
    // rounds, without a successful save in between.
    for (const int times : {4, 5}) {
        ask(match);  // the match costs stamina
        EXPECT_EQ(told, times - 1);
        ask(Battle::EndLevelChallengeReq());
        EXPECT_EQ(told, times);
    }
}

TEST(GameServer, TellsOfANewDayWithoutBeingAsked) {
    struct Client : server::GameServer::Peer {
        void Send(std::string message) override {
            constexpr int Sign = Activity::NotifySignData::IDENTITY;
            // Compares the two leading bytes with the number of the sign-in push. The flag stays
            // set through other messages until the test takes it back.
            isTold |= message.starts_with(std::string{Sign / 256, static_cast<char>(Sign % 256)});
        }
        bool isTold = false;
    } client;
    server::GameServer game(server::PlayerAccount("content/server/game", ""), "token", nullptr);
    game.Player().notes["beaten"] = 5;  // high enough for the daily sign-in
    game.Player().notes["week"] = 1;
    game.Player().Snapshot().mutable_playerdata()->set_rankscore(5000);
    // The ping must not use up the new day while nobody is logged in, or the player would not hear
    // of it after the login.
    game.OnPing();
    EXPECT_FALSE(client.isTold) << "nobody is there";
    Account::LoginReq login;
    login.set_token("token");
    // The length is given because the first byte is zero, at which a plain literal would end.
    game.Receive(client, std::string("\0\1", 2) + login.SerializeAsString());
    for (const bool isNewDay : {true, false}) {
        game.OnPing();
        EXPECT_EQ(std::exchange(client.isTold, false), isNewDay);
        // The closed week is judged once, so the number of mails is the same after both pings.
        EXPECT_EQ(game.Player().The<Mail::MailListRsp>().mailpreview_size(), 3 + 3)
            << "the places of last week: country, province, city";
    }
}

TEST(GameServer, LeavesAnAccountAloneThatCannotBeReadForNow) {
    struct Client : server::GameServer::Peer {
        // Skips the two bytes that name the message and reads the rest.
        void Send(std::string message) override { answer.ParseFromString(message.substr(2)); }
        Account::LoginRsp answer;
    } client;
    const TemporaryFolder folder;
    const std::string file = folder.path + "/account_100001.json";
    {
        server::PlayerAccount kept("content/server/game", file);
        kept.Snapshot().set_nick("first");
        kept.Save();
    }
    int told = 0;
    server::GameServer game(
        server::PlayerAccount("content/server/game", folder.path + "/account.json"), "token",
        nullptr, [&] { ++told; });
    const auto logIn = [&] {
        Account::LoginReq login;
        // The number in the token leads to account_100001.json and not to the file with which the
        // server was started.
        login.set_token("token_100001");
        game.Receive(client, std::string("\0\1", 2) + login.SerializeAsString());
        return client.answer.code();
    };
    std::filesystem::rename(file, file + ".away");
    std::filesystem::create_directory(file);  // exists, but cannot be read
    // The login is refused instead of beginning a new account, which would later be saved over the
    // old one.
    EXPECT_NE(logIn(), SUCCESS);
    EXPECT_EQ(told, 1);
    std::filesystem::remove(file);
    std::filesystem::rename(file + ".away", file);
    // The same server reads the file once it is back, so the failed attempt leaves nothing behind
    // that stands in the way.
    EXPECT_EQ(logIn(), SUCCESS);
    EXPECT_EQ(game.Player().Snapshot().nick(), "first");
}

TEST(LocalServer, DoesNotStartWhileWhatItKeepsCannotBeRead) {
    for (const char* name : {"account.json", "maker_accounts.json"}) {
        const TemporaryFolder folder;
        const server::LocalServer::Options options{.save = folder.path + "/account.json"};
        std::filesystem::create_directories(folder.path + "/" + name);  // cannot be read
        // In turn, a folder stands in the place of each file. The constructor has to throw before
        // it writes anything: afterwards this folder is still the one entry.
        EXPECT_THROW(server::LocalServer{options}, std::runtime_error) << name;
        const std::filesystem::directory_iterator files(folder.path);
        EXPECT_EQ(std::distance(begin(files), end(files)), 1) << name;
        EXPECT_TRUE(std::filesystem::is_directory(folder.path + "/" + name)) << name;
    }
}

// Connections without the key must not keep out those that have it.
TEST(LocalServer, IsNotFullOfStrangers) {
    const server::LocalServer server;
    const std::string address = server.Address();
    // The address ends with a colon and the port, which the test needs as a number.
    const int port = std::stoi(address.substr(address.find(':') + 1));
    boost::asio::io_context io;
    std::vector<boost::asio::ip::tcp::socket> strangers;
    for (int i = 0; i < 100; ++i)
        strangers.emplace_back(io).connect({boost::asio::ip::address_v4::loopback(),
                                            static_cast<boost::asio::ip::port_type>(port)});
    // Lets the server deal with the hundred connections before the test looks at them.
    server.Settle();
    boost::system::error_code error;
    char byte = 0;
    for (auto* const stranger : {&strangers.front(), &strangers.back()}) {
        // Otherwise reading from the connection that is still open would wait for data that does
        // not come.
        stranger->non_blocking(true);
        stranger->read_some(boost::asio::buffer(&byte, 1), error);
        // End of file means that the server has closed the connection: the oldest had to make
        // room, the newest is kept.
        EXPECT_EQ(error == boost::asio::error::eof, stranger == &strangers.front());
    }
}

// Whatever the numbers in a request are, the server sends an answer and no rule fails.
TEST(GameServer, AnswersEveryRequestOfEveryService) {
    struct Client : server::GameServer::Peer {
        void Send(std::string message) override { messages.push_back(std::move(message)); }
        std::vector<std::string> messages;
    } client;
    // Collects what the server logs. A rule that fails leaves ServerError in it, for which the end
    // of the test searches.
    std::string log;
    server::GameServer game(server::PlayerAccount("content/server/game", ""), "token",
                            [&](const std::string& line) { log += line + "\n"; });
    Account::LoginReq login;
    login.set_reqid(1);
    login.set_token("token");
    login.set_login(true);
    ASSERT_TRUE(game.Receive(client, std::string("\0\1", 2) + login.SerializeAsString()));
    // The login has used id 1, and each further request gets the next one.
    int requests = 1;
    // The bodies are raw bytes that each request reads as its own fields. The empty one leaves all
    // fields at their defaults.
    for (const char* numbers :
         {"", "\x10\x02\x18\x02\x20\x02", "\x10\xFF\xFF\x03\x18\xFF\xFF\x03"}) {
        for (const Protocol::Service* service : Protocol::Stubs::SERVICES) {
            for (const Protocol::Service::Row& row : service->rows) {
                // Rows without a request cannot be asked, and service 0 is the one of the login,
                // which has been done above.
                if (!row.newRequest || service->number == 0) continue;
                const auto request = row.newRequest();
                request->Body().ParseFromString(numbers);
                request->SetReqId(++requests);
                const std::string head{static_cast<char>(service->number),
                                       static_cast<char>(row.messageID)};
                client.messages.clear();
                ASSERT_TRUE(game.Receive(client, head + request->Body().SerializeAsString()));
                // Pushes may come along with the answer, so it is enough that one of the messages
                // has the two leading bytes of the request.
                EXPECT_TRUE(std::ranges::any_of(client.messages, [&](const std::string& message) {
                    return message.starts_with(head);
                })) << request->Name();
            }
        }
    }
    EXPECT_EQ(log.find("ServerError"), std::string::npos)
        << log.substr(log.find("ServerError") - 300, 320);
    // Receive returns false for a head with nothing behind it and for a message too short to have
    // a head.
    EXPECT_FALSE(game.Receive(client, "\2\1"));
    EXPECT_FALSE(game.Receive(client, "x"));
}

}  // namespace
