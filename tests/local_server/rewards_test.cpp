// Tests the rewards from chests, mails, ranks and the daily sign-in.
#include "config/tables/box.h"
#include "config/tables/drop.h"
#include "config/tables/item_conf.h"
#include "config/tables/pool.h"
#include "config/tables/rank_score.h"
#include "gameserver/activity.pb.h"
#include "gameserver/bag.pb.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "gameserver/box.h"
#include "gameserver/box.pb.h"
#include "gameserver/mail.h"
#include "gameserver/mail.pb.h"
#include "gameserver/player.pb.h"
#include "gameserver/rank.h"
#include "gameserver/rank.pb.h"
#include "local_server/connected_player_test.h"
#include "local_server/rules_test.h"
#include "local_server/tables.h"

using namespace CommonProtocol::Commonerror;

namespace {

using RewardTest = ConnectedPlayerTest;
using RewardRulesTest = RulesTest;

// Opens all chests of one kind that a new player owns, so that the number left is exactly 0 and
// one more chest must be refused.
TEST_F(RewardTest, OpenedChestsGiveAReward) {
    // The listener notes where the reward came from, which the response itself is not asked for.
    std::string way;
    Root().AddEventListener<Player::NotifyReward>(
        GetLife(), [&](const Player::NotifyReward& notification) { way = notification.way(); });
    const int chest = server::Rows<BoxManager>()[0]->Id;
    const int count = static_cast<int>(items[chest]);
    const auto box = Ask(Root().Box().OpenBoxAsync(chest, count));
    EXPECT_EQ(box.code(), SUCCESS);
    EXPECT_GT(box.data().score(), 0);
    EXPECT_EQ(way, "open_box");
    EXPECT_EQ(items[chest], 0);
    EXPECT_EQ(Ask(Root().Box().OpenBoxAsync(chest, 1)).code(), ITEM_NOT_ENOUGH);
}

TEST_F(RewardTest, ItemsOfAMailCanBeClaimedOnce) {
    EXPECT_EQ(Ask(Root().Mail().ReceiveMailAsync(1)).change(0).changenum(), 500);
    EXPECT_EQ(Ask(Root().Mail().ReceiveMailAsync(1)).code(), USED);
    // The second mail has not been read or claimed, so it can't be deleted.
    EXPECT_EQ(Ask(Root().Mail().DeleteMailListAsync(2)).code(), DELETE_MAIL_FAILED);
    EXPECT_EQ(Ask(Root().Mail().DeleteAllReadMailAsync()).code(), SUCCESS);
    // Of the three first mails only the claimed one was deleted, which leaves two.
    EXPECT_EQ(Ask(Root().Mail().MailListAsync()).mailpreview_size(), 2);
}

TEST_F(RewardTest, WonDuelRaisesTheRank) {
    EXPECT_EQ(Ask(Root().Battle().StartBattleAsync(3)).code(), SUCCESS);
    Battle::ReportBattle3Req victory;
    victory.set_result(Battle::Win);
    victory.set_selfmatchscore(5);
    const auto duel = Ask(Root().Battle().ReportBattle3Async(victory));
    EXPECT_EQ(duel.rankscore(), server::Row<RankScoreManager>(1)->WinScore);
    EXPECT_GT(duel.battlescore(), 100);
    // The won duel is what makes the first rank reward available. A second claim finds nothing to
    // give.
    EXPECT_EQ(Ask(Root().Rank().ClaimRankRewardAsync(1)).code(), SUCCESS);
    EXPECT_EQ(Ask(Root().Rank().ClaimRankRewardAsync(1)).code(), MISS_DATA);
    const auto places =
        Ask(Root().Rank().GetRankListAsync(CommonProtocol::Commonshare::RANK_CUPS, 1, 5));
    // Only the places 1 to 5 were requested, but the response also contains the player's own place
    // outside of this range.
    EXPECT_GT(places.self().rank(), 5);
    EXPECT_LT(places.self().rank(), 1000) << "the duel has not improved the rank";
    constexpr int MANY = std::numeric_limits<int>::max();
    // The range starts at the second place and ends far behind the last one, so it must be cut to
    // the existing places. With 200 players, 199 would be listed.
    const auto allButTheBest =
        Ask(Root().Rank().GetRankListAsync(CommonProtocol::Commonshare::RANK_CUPS, 2, MANY));
    EXPECT_EQ(allButTheBest.ranks_size(), allButTheBest.total() - 1);

    // The first duel ended with its report, so the second report needs a duel of its own.
    Ask(Root().Battle().StartBattleAsync(3));
    // If the score overflowed with these numbers, it could become negative or lower than the first
    // one. It has to be higher.
    victory.set_smash(MANY);
    victory.set_skykill(MANY);
    EXPECT_GT(Ask(Root().Battle().ReportBattle3Async(victory)).battlescore(), duel.battlescore());
}

TEST_F(RewardRulesTest, BallBagsContainItemsOfTheirPool) {
    constexpr int FIRST = 60006, LAST = 60011, BAGS = 10;
    for (int bag = FIRST; bag <= LAST; ++bag) {
        account.Give({bag}, {BAGS});
        Box::OpenBoxReq request;
        request.set_boxid(bag);
        request.set_num(BAGS);
        const auto opened = Ask(request);
        // Each bag contains one item, and the bags are not combined in the response.
        EXPECT_EQ(opened.reward_size(), BAGS);
        const std::string name = server::Row<ItemConfManager>(bag)->Name;
        // The tables have no common id for a bag and its content. The description of the drop has
        // to equal the name of the bag.
        const auto* drop =
            server::First<DropManager>([&](const Configs::Drop& row) { return row.Desc == name; });
        ASSERT_TRUE(drop) << name;
        for (const auto& item : opened.reward())
            EXPECT_TRUE(server::First<Configs::PoolManager>([&](const Configs::Pool& row) {
                // The item must be in the pool that the drop refers to, with a number from ItemNum
                // to ItemMax, both included.
                return row.PoolId == drop->PoolId && row.ItemId == item.id() &&
                       row.ItemNum <= item.num() && item.num() <= row.ItemMax;
            })) << name
                << " with " << item.id();
    }
}

TEST_F(RewardRulesTest, RewardListsEachItemOnce) {
    constexpr int HAT = 50002, OUTFIT_COIN = 10017;
    // Five entries become three rewards, in the order in which the items first appear. The second
    // hat is turned into coins, which are added to the 20, and the gold is 3 + 4 = 7.
    account.Give({HAT, HAT, OUTFIT_COIN, GOLD, GOLD}, {1, 1, 20, 3, 4}, "shop_buy");
    const auto rewards = LastReward().rewards();
    ASSERT_EQ(rewards.size(), 3);
    EXPECT_EQ(rewards[0].id(), HAT);
    EXPECT_GT(rewards[1].num(), 20) << "includes the coins for the second outfit";
    EXPECT_EQ(rewards[2].num(), 7);
}

TEST_F(RewardRulesTest, SignInShowsTheRacketOnlyIfItIsNew) {
    // The reference leads into the state of the account, so changes made here apply to the next
    // request.
    Share::SignData& sign = *account.State<Activity::OpenSignRsp>().mutable_data();
    const auto signOnSecondDay = [&] {
        sign.set_total(2);
        // No day counts as claimed any more, so the same day can be claimed a second time. By then
        // the player already owns the racket, and the reward is reported in a different way.
        sign.set_receive(0);
        EXPECT_EQ(Ask(Activity::SignReq()).code(), SUCCESS);
        return LastReward().way();
    };
    EXPECT_EQ(signOnSecondDay(), "seven_sign");
    EXPECT_NE(signOnSecondDay(), "seven_sign");
}

TEST_F(RewardRulesTest, AdvertisementDoublesTheSignInRewardOnce) {
    Share::SignData& sign = *account.State<Activity::OpenSignRsp>().mutable_data();
    sign.set_total(1);
    EXPECT_EQ(Ask(Activity::SignReq()).code(), SUCCESS);
    sign.set_total(2);  // the page also offers this before the second day is claimed
    Activity::DoubleSignRewardReq again;
    again.set_adtoken(account.CreateAdToken());
    EXPECT_TRUE(Ask(again).data().isgetdouble()) << "the page would still offer it";
    // A new token makes sure that the request is refused because of the repeated reward and not
    // because of a used token.
    again.set_adtoken(account.CreateAdToken());
    EXPECT_EQ(Ask(again).code(), OPERATE_REPEAT);
}

TEST_F(RewardRulesTest, FirstMailsHaveTheDateOfTheRegistration) {
    const std::int64_t yesterday = server::ServerTime() - 86400;
    account.Snapshot().set_registtime(yesterday);
    EXPECT_EQ(Ask(Mail::MailListReq()).mailpreview(0).send_time(), yesterday);
}

TEST_F(RewardRulesTest, DeletedMailsLeaveNoItemsInTheAccount) {
    server::SendMail(account, "claimed", {GOLD}, {5});
    Ask(Mail::ReceiveAllMailReq());
    // This mail arrives after everything was claimed, so it is the only one that must survive the
    // deletion together with its items.
    server::SendMail(account, "new", {GOLD}, {7});
    Ask(Mail::DeleteAllReadMailReq());
    ASSERT_EQ(account.progress.mailItems.size(), 1u);
    EXPECT_EQ(account.progress.mailItems.begin()->second[0].count, 7);
}

TEST_F(RewardRulesTest, BestPlayersOfAWeekGetATitleForTheNextWeek) {
    Player::EnterMainViewRsp& player = account.Snapshot();
    // The request brings the power up to date, so it has to come before the value is noted for the
    // comparisons below.
    Ask(Player::EnterMainViewReq());
    const std::int64_t power = player.power();
    // With this score the player is the first in all three leaderboards.
    player.mutable_playerdata()->set_rankscore(5000);
    EXPECT_NE(player.regiondata().province(), player.regiondata().city())
        << "the client would show only one leaderboard for both";
    // The first week is long ago, so the next new day also begins a new week and the ranks are
    // rewarded.
    account.progress.lastWeek = 1;
    for (int day = 1; day <= 2; ++day) {
        // This makes the day new in both rounds, but the week changes only in the first one. The
        // second round must find the same six mails and not nine.
        account.progress.lastDay = 0;
        EXPECT_TRUE(server::BeginDayIfNew(account));
        // The three first mails, and one each for the rank in the country, the province and the
        // city.
        EXPECT_EQ(Ask(Mail::MailListReq()).mailpreview_size(), 3 + 3);
    }
    Ask(Mail::ReceiveAllMailReq());
    // The titles came with the mails, and owning them adds to the power.
    EXPECT_GT(player.power(), power);
    const auto hasNewTitle = [&] {
        return std::ranges::any_of(account.State<Bag::GetTitlesRsp>().titles(),
                                   [](const auto& title) { return title.isnew(); });
    };
    EXPECT_TRUE(hasNewTitle());
    // Looking at the titles once is enough to mark them as seen.
    Ask(Bag::GetTitlesReq());
    EXPECT_FALSE(hasNewTitle()) << "its red dot would never disappear";

    const auto wear = [&](int title) {
        Player::SetTitleReq request;
        request.set_titleid(title);
        return Ask(request);
    };
    // The title lasts for a week of seven days. The tolerance of 5 seconds covers the time that
    // passes between the two clock readings.
    EXPECT_NEAR(wear(5).title().expireat(), server::ServerTime() + 7 * 86400, 5);
    EXPECT_EQ(Ask(Player::EnterMainViewReq()).title().title(), 5);
    // Titles without an expiry time are permanent and stay as they are. The others are set to a
    // time long past.
    for (auto& title : *account.State<Bag::GetTitlesRsp>().mutable_titles())
        if (title.expireat() > 0) title.set_expireat(1);
    // The worn title has expired, so the player is back at title 1. The expired one can't be worn
    // again, and its share of the power is gone.
    EXPECT_EQ(Ask(Player::EnterMainViewReq()).title().title(), 1);
    EXPECT_EQ(wear(5).code(), MISS_DATA);
    EXPECT_EQ(player.power(), power);

    const auto place = [&] { return Ask(Rank::GetRankListReq()).self().rank(); };
    EXPECT_EQ(place(), 1);
    // The player's score stays the same. Only the scores of the others depend on the number of
    // days played.
    account.progress.daysPlayed = 30;
    EXPECT_GT(place(), 10) << "the others get more trophies with each day";
}

// Some cities are provinces too. The game shows one leaderboard and one list of rewards for both.
TEST_F(RewardRulesTest, CitiesThatAreProvincesHaveOneLeaderboardAndOneReward) {
    Player::EnterMainViewRsp& player = account.Snapshot();
    player.mutable_playerdata()->set_rankscore(1000);
    player.mutable_regiondata()->set_province("上海市");
    player.mutable_regiondata()->set_city("上海市");
    const auto place = [&](auto leaderboard) {
        Rank::GetRankListReq request;
        request.set_ranktype(leaderboard);
        return Ask(request).self().rank();
    };
    // The place must be equal whichever of the two leaderboards the client asks for.
    EXPECT_EQ(place(CommonProtocol::Commonshare::RANK_CUPS_PROVINCE),
              place(CommonProtocol::Commonshare::RANK_CUPS_CITY));
    // A week and a day from the distant past make the server hand out the weekly rewards at once.
    account.progress.lastWeek = 1;
    account.progress.lastDay = 0;
    EXPECT_TRUE(server::BeginDayIfNew(account));
    EXPECT_EQ(Ask(Mail::MailListReq()).mailpreview_size(), 3 + 2) << "for the country and the city";
}

}  // namespace
