// Simulates a month of playing on the built-in server, to check prices and rewards.
#include <fmt/format.h>

#include <cstdio>

#include "command.h"
#include "config/power_of.h"
#include "config/tables/coach_upgrade1.h"
#include "config/tables/equip_1.h"
#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/shop_goods.h"
#include "engine/engine.h"
#include "gameserver/activity.pb.h"
#include "gameserver/battle.pb.h"
#include "gameserver/box.pb.h"
#include "gameserver/coach.pb.h"
#include "gameserver/equip.pb.h"
#include "gameserver/exercise.pb.h"
#include "gameserver/guide.pb.h"
#include "gameserver/mail.pb.h"
#include "gameserver/mission.pb.h"
#include "gameserver/rank.pb.h"
#include "gameserver/shop.pb.h"
#include "local_player.h"
#include "local_server/tables.h"
#include "options.h"

namespace {

using CommonProtocol::Commonshare::RankItem;
using server::PlayerAccount;

// Lets simulated players live through days on the built-in server and prints their average state
// after each day. A RegularPlayer acts through server requests (Do and Ask), so the server decides
// what is affordable, open or used up, and many loops simply repeat a request until it is refused.
// Only the outcome of matches is made up: Wins draws it from the player's power. Upgrades raise
// the power, which wins more levels, which brings rewards for further upgrades. Economy plays a
// day for all players, prints the line, and then moves them all to the next day with EndDay.
const char* EconomyUsage =
    R"(./dev economy [OPTIONS]: simulates a month of playing, to check prices and rewards. Matches are
not played: the player's power decides how likely a victory is. Prints for each day how far the
players have got, how strong they are and what they own. Run it after each change of prices or
rewards.
  --days N       number of days (30)
  --sessions N   how often the player plays each day (3); casual players: 1
  --players N    number of players; the output shows their average (10)
)";

// The first of three gifts with consecutive ids, 71001 to 71003. RaiseCoachLevel uses them up in
// this order.
constexpr int ThankYouCard = 71001;

// A player who uses all stamina and buys all upgrades that they can afford.
class RegularPlayer : public LocalPlayer {
  public:
    RegularPlayer() {
        // The age of the account is counted from this time, so it is set before the first day
        // starts.
        account.Snapshot().set_registtime(server::ServerTime());
        PassDay();
        Do<Guide::SelectCoachReq>([](auto& request) { request.set_coachid(1001); });
    }

    // The order matters: rewards are claimed before shopping so that they can be spent at once,
    // and upgrades come before matches because the power decides which level is tried and who
    // wins. After the tower, the new rewards and chests are used up in the same way.
    void PlaySession(bool isFirstToday) {
        account.Give({ItemConfManager::staminaID}, {MissingStamina()});
        ClaimRewards();
        BuyUpgrades();
        if (isFirstToday) Train();
        for (int duel = 0; duel < 3; ++duel) Duel();
        // Goes on until the server refuses to start a level. Upgrading after each match lets the
        // next one profit from its rewards.
        while (PlayLevel()) {
            ClaimRewards();
            BuyUpgrades();
        }
        Tower();
        ClaimRewards();
        OpenChests();
        BuyUpgrades();
    }
    void PlayDay(int sessions) {
        for (int session = 0; session < sessions; ++session) PlaySession(session == 0);
    }
    void EndDay() {
        // The server's clock stands still. Instead, the registration moves 86400 seconds, one day,
        // into the past, so the account grows older by a day.
        account.Snapshot().set_registtime(account.Snapshot().registtime() - 86400);
        // On every seventh day, this is set before PassDay, so that PassDay already finds the
        // changed week.
        if (account.DaysSinceRegistration() % 7 == 0) account.progress.lastWeek = 1;
        PassDay();
    }
    RankItem LeaderboardEntry() { return Ask<Rank::GetRankListReq>().self(); }
    int WonLevel() { return account.WonLevel(); }

  private:
    int MissingStamina() {
        // Fills up to 60 without taking anything away: a player with 45 gets 15, one with 70 gets
        // 0.
        return std::max(60 - static_cast<int>(account.CountOf(ItemConfManager::staminaID)), 0);
    }
    static bool Happens(double chance) {
        // Chances have a resolution of one in a thousand: 0.88 is compared as 880.
        return server::RandomNumber(1, 1000) <= static_cast<int>(chance * 1000);
    }
    // Returns whether the player wins. `usualPower` is the power with which players win 88 of 100
    // matches, as `./dev reactions` shows. With one per cent more, they win about one more.
    bool Wins(double usualPower) {
        // With 110 power against a usual 100, the advantage is 0.1 and the chance 0.98; with half
        // the usual power, it is 0.38. The limits keep even hopeless matches winnable and even
        // easy ones losable.
        const double advantage = static_cast<double>(Power()) / usualPower - 1;
        return Happens(std::clamp(0.88 + advantage, 0.02, 0.98));
    }
    bool Wins(const Share::RobotData& robot) {
        // The minimum of 1 avoids a division by zero for a robot without power.
        return Wins(std::max(Configs::PowerOf(robot.attribute()), 1.0f));
    }

    // Plays either the next level or, if that is too hard for now, the last one won. Returns false
    // when the server doesn't start the level, which ends the loop in PlaySession.
    bool PlayLevel() {
        // A reference into the account, so the check of hasnewchapter() below already sees the
        // effect of the request to unlock the chapter.
        const Share::PlayerLv& progress = account.Snapshot().playerlv();
        if (progress.hasnewchapter()) Do<Battle::UnlockNewChapterReq>();
        const Configs::LevelConf* next = server::Row<LevelConfManager>(progress.bestlv());
        // After two defeats in a row, or with less than the recommended power, the player repeats
        // a won level to earn rewards. A player who hasn't won any level gets level 1.
        const bool triesNextLevel =
            next && !progress.hasnewchapter() && losses_ < 2 && Power() >= next->RecommendFight;
        const int level = triesNextLevel ? next->LevelId : std::max(WonLevel(), 1);
        const auto start =
            Ask<Battle::StartLevelChallengeReq>([&](auto& request) { request.set_levelid(level); });
        if (start.code() != server::Code{}) {
            // The next session may try the new level again.
            losses_ = 0;
            return false;
        }
        // The recommended power is taken as a little less than the usual one. For a recommendation
        // of 900, the usual power is 1000, so a player with exactly 900 wins 78 of 100 matches.
        constexpr double RecommendedShare = 0.9;  // of the usual power
        const bool isWin =
            Wins(server::Row<LevelConfManager>(level)->RecommendFight / RecommendedShare);
        // Only tries at the next level count. Winning a repeated level doesn't reset the number,
        // so after two defeats the rest of the session consists of repeats.
        if (triesNextLevel) losses_ = isWin ? 0 : losses_ + 1;
        Do<Battle::EndLevelChallengeReq>([&](auto& request) {
            request.set_result(isWin ? Battle::Win : Battle::Lose);
            // No rally is played, so every match reports the same numbers of shots.
            request.set_smash(6);
            request.set_lobball(3);
        });
        Do<Battle::ReceiveChapterRewardReq>();
        return true;
    }
    // Does nothing until the function is open for the account, or if the server refuses the duel.
    // The opponent comes with the reply, and its attributes decide the chance.
    void Duel() {
        if (!server::IsOpen(account, Configs::FunctionMark::Masters)) return;
        const auto start = Ask<Battle::StartBattleReq>();
        if (start.code() != server::Code{}) return;
        const bool isWin = Wins(start.robot());
        Do<Battle::ReportBattle3Req>([&](auto& request) {
            request.set_result(isWin ? Battle::Win : Battle::Lose);
            request.set_selfmatchscore(5);
            request.set_smash(6);
            request.set_lobball(3);
        });
    }
    void Tower() {
        if (!server::IsOpen(account, Configs::FunctionMark::Tower)) return;
        // Climbs floor after floor until the first defeat or until the server refuses another try.
        for (bool isWin = true; isWin;) {
            const auto start = Ask<Battle::StartTowerChallengeReq>();
            if (start.code() != server::Code{}) return;
            isWin = Wins(start.robot());
            Do<Battle::EndTowerChallengeReq>(
                [&](auto& request) { request.set_result(isWin ? Battle::Win : Battle::Lose); });
        }
    }
    // Trains each of two kinds up to three times, at the highest level that the server accepts.
    // For the first kind it tries the ids 1006 down to 1001, for the second 2006 down to 2001, and
    // stops at the first that starts.
    void Train() {
        if (!server::IsOpen(account, Configs::FunctionMark::SpecializedTraining)) return;
        for (int kind = 0; kind < 2; ++kind)
            for (int time = 0; time < 3; ++time)
                for (int level = 6; level > 0; --level) {
                    const bool isOpen = Do<Guide::StartTutorialLevelReq>([&](auto& request) {
                        request.set_levelid(1000 * (kind + 1) + level);
                        request.set_typ(Share::CONSUMPTION_FREE);
                    });
                    if (!isOpen) continue;
                    Do<Guide::EndTutorialLevelReq>([](auto& request) { request.add_hits(10); });
                    break;
                }
    }

    // Asks for everything without checking what is available. Results are ignored, because a
    // refusal only means that there was nothing to claim.
    void ClaimRewards() {
        using namespace CommonProtocol::Commonshare;
        for (const auto type : {MISSION_MAIN, MISSION_DAY, MISSION_ACHIEVEMENT})
            Do<Mission::ReceiveMissionRewardReq>(
                [&](auto& request) { request.set_missiontype(type); });
        Do<Mission::ReceiveActivityRewardReq>(
            [](auto& request) { request.set_missiontype(MISSION_DAY); });
        Do<Rank::ClaimAllRankRewardReq>();
        Do<Mail::ReceiveAllMailReq>();
        Do<Activity::SignReq>();
        // A copy, because the requests in the loop can change the account's own list while it is
        // being read.
        const std::vector<int> plots(account.Snapshot().plots().begin(),
                                     account.Snapshot().plots().end());
        for (const int plot : plots)
            Do<Guide::PlotEndReq>([&](auto& request) { request.set_plotid(plot); });
    }
    void OpenChests() {
        while (Do<Box::OpenPointsBoxReq>()) {
        }
        // Opens one box at a time until the server refuses, then goes on to the next kind.
        for (int box = 60001; box <= 60011; ++box)
            while (Do<Box::OpenBoxReq>([&](auto& request) {
                request.set_boxid(box);
                request.set_num(1);
            })) {
            }
    }

    // Shopping and recruiting come first, because they provide the materials and coaches that the
    // upgrades below use.
    void BuyUpgrades() {
        Buy();
        Recruit();
        while (Do<Exercise::UpgradeLevelReq>()) {
        }
        for (const auto part : {Configs::EquipPart::Racket, Configs::EquipPart::Shoes})
            UpgradeEquipment(part);
        UpgradeCoaches();
    }
    bool BuyGoods(const Configs::ShopGoods& goods) {
        return Do<Shop::BuyShopGoodWithGoodsIdReq>([&](auto& request) {
            request.set_goodsid(goods.Id);
            request.set_num(1);
        });
    }
    // Buys goods, but keeps a reserve of gold and diamonds. Also buys the most expensive racket
    // that the player can afford.
    void Buy() {
        constexpr int DailyShop = 5, Materials = 6, Rackets = 10, Supplies = 20;
        const Configs::ShopGoods* racket = nullptr;
        for (const Configs::ShopGoods* goods : server::Rows<ShopGoodsManager>()) {
            const std::int64_t price = goods->ConsumeItemCount;
            // What would remain after buying. It is computed anew for each row, because earlier
            // purchases in this loop have already cost something.
            const std::int64_t left = account.CountOf(goods->ConsumeItemId) - price;
            const bool isFree = price == 0;
            // The reserve must be exceeded: with 5000 gold, a price of 900 leaves 4100 and is
            // fine, but 1000 leaves exactly 4000 and is too much.
            const bool isGold = goods->ConsumeItemId == ItemConfManager::coinID && left > 4000;
            const bool isDiamond = goods->ConsumeItemId == ItemConfManager::diamondID && left > 100;
            if (goods->Shop == DailyShop && (isFree || isGold)) BuyGoods(*goods);
            if (goods->Shop == Materials && (isGold || isDiamond)) BuyGoods(*goods);
            if (goods->Shop == Supplies && isDiamond) BuyGoods(*goods);
            if (goods->ConsumeItemId == ItemConfManager::dressBuyCoin && left >= 0)
                BuyGoods(*goods);
            // Only remembered here and bought after the loop, so that a cheaper racket earlier in
            // the table doesn't use up the money for a better one.
            if (goods->Shop == Rackets && goods->BuyTimesLimit == 1 && left >= 0 &&
                (!racket || price > racket->ConsumeItemCount))
                racket = goods;
        }
        if (racket) BuyGoods(*racket);
    }
    void Recruit() {
        if (!server::IsOpen(account, Configs::FunctionMark::Coach)) return;
        // Free draws come first. Paid ones go on until the server refuses, without keeping a
        // reserve.
        for (const auto type : {Share::CONSUMPTION_FREE, Share::CONSUMPTION_PAY})
            while (Do<Coach::LotteryCoachReq>([&](auto& request) {
                request.set_n(1);
                request.set_typ(type);
            })) {
            }
    }
    // Upgrades all equipment of one kind, the best quality first, and wears what gives the most
    // power.
    void UpgradeEquipment(Configs::EquipPart part) {
        // Puts the equipment on and returns the player's power with it, so wearing is also the way
        // to compare pieces.
        const auto wear = [&](int id) {
            Do<Equip::WearEquipReq>([&](auto& request) { request.set_equipid(id); });
            return Power();
        };
        std::vector<const Configs::Equip1*> owned;
        for (const Configs::Equip1* row : server::Rows<Equip1Manager>())
            if (row->Part == part && server::FindById(account.Snapshot().mutable_equips(), row->Id))
                owned.push_back(row);
        // Upgrades draw on the same supplies, so the best quality gets them first. Pieces of equal
        // quality keep the order of the table.
        std::ranges::stable_sort(owned, std::greater(), &Configs::Equip1::Quality);
        // Pairs compare by power first and then by id, so on equal power the higher id wins. An id
        // of 0 means that the player owns nothing of this kind.
        std::pair<std::int64_t, int> best;
        for (const Configs::Equip1* row : owned) {
            while (Do<Equip::UpgradeEquipLevelReq>(
                [&](auto& request) { request.set_equipid(row->Id); })) {
            }
            best = std::max(best, {wear(row->Id), row->Id});
        }
        // The loop leaves the last piece on, which is the one of the lowest quality, so the best
        // one has to be put on again.
        if (best.second != 0) wear(best.second);
    }
    void UpgradeCoaches() {
        const auto& coaches = account.Snapshot().coachs();
        // Sorted as a copy, which also stays unchanged while the requests below change the coaches
        // in the account.
        std::vector<Share::CoachData> best(coaches.begin(), coaches.end());
        std::ranges::stable_sort(best, std::greater(), &Share::CoachData::star);
        // The coaches with the most stars fill up to three slots, fewer if the player has fewer
        // coaches. Each is put into its slot first, because level and training are raised by slot,
        // while stars are raised by coach.
        for (int slotId = 1; slotId <= std::min<int>(3, static_cast<int>(best.size())); ++slotId) {
            const Share::CoachData& coach = best[static_cast<std::size_t>(slotId - 1)];
            Do<Coach::UseCoachReq>([&](auto& request) {
                request.set_coachid(coach.id());
                request.set_slotid(slotId);
            });
            while (Do<Coach::UpgradeCoachStarReq>(
                [&](auto& request) { request.set_coachid(coach.id()); })) {
            }
            while (RaiseCoachLevel(slotId)) {
            }
            while (Do<Coach::UpgradeCoachTrainingReq>(
                [&](auto& request) { request.set_slotid(slotId); })) {
            }
        }
    }
    // Gives a coach as many gifts as the next level requires. Returns whether the coach has reached
    // this level.
    bool RaiseCoachLevel(int slotId) {
        // Points into the account, so coachlv() shows the new level after a request, while `level`
        // keeps the old one for comparison. The slot must exist, which UpgradeCoaches ensures by
        // filling it first.
        const Share::CoachSlotData* const slot =
            server::FindById(account.Snapshot().mutable_slots(), slotId);
        const int level = slot->coachlv();
        const auto* const row = server::LevelRow<CoachUpgrade1Manager>(slot->coachid(), level);
        if (!row) return false;
        std::map<int, int> gifts;
        // Can be 0 or less if the progress is already complete. Then no gifts are chosen, and the
        // requests below go out without any.
        int missing = row->UpgradeProgress - slot->coachlvexp();
        for (int gift = ThankYouCard; gift < ThankYouCard + 3 && missing > 0; ++gift) {
            const int value = server::Row<ItemConfManager>(gift)->Value;
            // Rounds up: if 25 are missing and a gift is worth 10, (25 + 9) / 10 gives 3 gifts,
            // unless the player owns fewer. The surplus makes `missing` negative, which ends the
            // loop.
            gifts[gift] = std::min<int>(static_cast<int>(account.CountOf(gift)),
                                        (missing + value - 1) / value);
            missing -= gifts[gift] * value;
        }
        // Not enough gifts for a whole level, so none are given and they stay for a later session.
        if (missing > 0) return false;
        // If the next level costs material, the first request only gives the gifts, and the second
        // one pays for the level.
        for (const bool withGifts : {true, false})
            if (slot->coachlv() == level)
                Do<Coach::UpgradeCoachLevelReq>([&](auto& request) {
                    request.set_slotid(slotId);
                    if (withGifts) request.mutable_resource()->insert(gifts.begin(), gifts.end());
                });
        return slot->coachlv() > level;
    }

    int losses_ = 0;  // number of levels that the player has lost in a row
};

int Economy(const std::vector<std::string>& arguments) {
    int days = 30, sessions = 3, players = 10;
    const std::string error = dev::ReadOptions(
        arguments, {{"--days", &days}, {"--sessions", &sessions}, {"--players", &players}});
    // A number below 1 shows the usage as well. Without players, the averages would divide by
    // zero.
    if (!error.empty() || days < 1 || sessions < 1 || players < 1)
        return dev::PrintUsage(error, EconomyUsage);
    const engine::Engine engine;
    std::vector<RegularPlayer> all(static_cast<std::size_t>(players));
    fmt::print(
        "day  level  power  account    gold  diamonds  racket coins  recruits  trophies   rank\n");
    for (int day = 1; day <= days; ++day) {
        for (RegularPlayer& player : all) player.PlayDay(sessions);
        // Asks each player for a value and returns the mean as a double, so that whole numbers
        // such as levels show fractions.
        const auto average = [&](auto valueOf) {
            double sum = 0;
            for (RegularPlayer& player : all) sum += static_cast<double>(valueOf(player));
            return sum / players;
        };
        const auto count = [&](int item) {
            return average([item](RegularPlayer& player) { return player.account.CountOf(item); });
        };
        fmt::print(
            "{:3}  {:5.1f}  {:5.0f}  {:7.1f}  {:6.0f}  {:8.0f}  {:12.0f}  {:8.0f}  {:8.0f}  "
            "{:5.0f}\n",
            day, average([](RegularPlayer& player) { return player.WonLevel(); }),
            average([](RegularPlayer& player) { return player.Power(); }),
            average([](RegularPlayer& player) { return player.account.Level(); }),
            count(ItemConfManager::coinID), count(ItemConfManager::diamondID),
            count(ItemConfManager::racketBuyCoin), count(ItemConfManager::recruitID),
            average([](RegularPlayer& player) { return player.LeaderboardEntry().score(); }),
            average([](RegularPlayer& player) { return player.LeaderboardEntry().rank(); }));
        // Shows each day as soon as it is ready, even if the output goes into a file or a pipe.
        std::fflush(stdout);
        // Comes after printing, so that the line shows the players at the end of the day and not
        // after the change to the next one.
        for (RegularPlayer& player : all) player.EndDay();
    }
    return 0;
}
DEV_COMMAND("economy", "[OPTIONS]: simulates a month of playing, to check prices and rewards",
            Economy);

}  // namespace
