// Measures whether players read the right reason after a defeat, and whether its advice helps.
#include <fmt/format.h>

#include <array>
#include <cmath>
#include <cstdio>
#include <map>

#include "advice_habits.h"
#include "command.h"
#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "data/growth/exercise_data.h"
#include "data/items_data.h"
#include "data/match/actor_data.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/engine.h"
#include "headless/headless_match.h"
#include "match/match_content.h"
#include "opponents.h"
#include "options.h"
#include "ui/match/results/defeat_texts.h"

namespace {

// Simulates a series of three matches for each kind of player and prints one table row per kind.
// MeasureFaults() runs PlayThree() four times per row, once for each Obedience, and PlayThree()
// counts only players who lose their first match. After each defeat, Read() collects the texts and
// Follow() turns them into changed habits or more power for the next match. Matches and texts
// communicate through the global Datas(), so the content has to be loaded and Datas() set up
// before the first match, and only one match can run at a time.
const char* DefeatsUsage =
    R"(./dev defeats [OPTIONS]: lets players with typical faults lose their first match. Then compares those
who ignore what they read after defeats with others who follow it: how many of 100 points, and of 100
matches, they win in their third match. "plays" and "upgrades" are the wins of those who only follow
the advice on how to play, or on how to get stronger. Also prints what they read on the score board,
and after how many of 100 defeats, if it is at least 15. In levels, players also read the hint on the
map again. They follow advice on how to play at once, as tools/dev/advice_habits.cpp describes it. They
make other mistakes half as often after each defeat, or get half of the power that they lack. Run this
command after each change of what players read after a defeat.
  --mode MODE   level (the default), tower, president or duel
  --matches N   number of players with each fault (100), who meet all opponents in turn
)";

// PlayThree() copies this for each opponent, and Follow() changes only the copy, so each series
// starts again with the full fault.
struct FaultyPlayer {
    const char* fault;
    Habits habits;
    PlayStyle style = PlayStyle::Follows;
    float power = 1;           // 1: as much as usual players have
    bool followsHint = false;  // plays as the map recommends against the opponent; only in levels
};

// A negative delay is early, a positive one late. The first row has no fault and serves as the
// yardstick for the others. Names should stay within 22 characters, the width of the first column.
const FaultyPlayer Players[] = {
    {"none", {}},
    {"swipes too early", {.delay = -0.6f}, PlayStyle::Varies},
    {"swipes too late", {.delay = 0.15f}, PlayStyle::Varies},
    {"swipes to the right", {.lean = 15}},
    {"serves badly", {.serveError = 25}},
    {"misses shuttles", {.missShare = 15}},
    {"never smashes", {.smashes = Habits::Smash::Never}},
    {"smashes too early", {.smashes = Habits::Smash::TooEarly}},
    {"swipes up at the ring", {.smashes = Habits::Smash::AsClear}},
    {"is too weak", {}, PlayStyle::Follows, 0.6f},
    {"hint, early", {.reaction = 0.2f}, PlayStyle::Follows, 1, true},
    {"weak, hint, early", {.reaction = 0.2f}, PlayStyle::Follows, 0.6f, true},
    {"hint, slow reactions", {.reaction = 0.55f}, PlayStyle::Follows, 1, true},
    {"hint, very slow", {.reaction = 0.7f}, PlayStyle::Follows, 1, true},
    {"quick swipes", {.swipeTime = SwipeTimeType::Short}},
    {"hint, long swipes", {.strength = 1}, PlayStyle::Follows, 1, true},
};

// What a player reads after a defeat.
struct Reading {
    // Decides in Follow() which mistake becomes rarer, independently of the wording of the texts.
    LostBy reason = LostBy::Nothing;
    DefeatTexts texts;
    std::string hint;  // on the map, next to the advice; only in levels
};

// Which advice a player follows.
struct Obedience {
    // Both false is a player who reads the texts but changes nothing.
    bool plays = true, upgrades = true;
};

// Returns what the score board shows after this match.
Reading Read(const HeadlessMatch& match, const dev::Opponent& opponent) {
    const LostBy reason = match.report.lostMostBy;
    // The functions that choose the texts get at most the reason as an argument, so what else they
    // need has to be in Datas() before they are called.
    Datas().userData->powerCount = std::lround(dev::PowerOf(match.player.attribute));
    if (match.plan.mode != MatchMode::Level) {
        Datas().actorData->curFakeInfo = match.robot;
        return {reason, DefeatTextsInMatch(reason), ""};
    }
    BattleLvData& levels = *Datas().battleLvData;
    // TakeResult() gets only the report, not the level, so the level is set first.
    levels.curLvId = opponent.id;
    levels.TakeResult(match.report);
    // Braces evaluate from left to right, so the texts are made before the hint.
    return {reason, DefeatTextsInLevel(), levels.Hint()};
}

// Lets the player play in this way from now on.
void Adopt(const Habits& advised, Habits& habits) {
    // A value that is Usual or unset means that the advice says nothing about it, and the player's
    // own habit stays. So several pieces of advice can be adopted one after the other, and the
    // last one wins where they disagree. Other habits, such as delay or lean, are never taken over
    // here.
    if (advised.aim != Habits::Aim::Usual) habits.aim = advised.aim;
    if (advised.smashes != Habits::Smash::Usual) habits.smashes = advised.smashes;
    if (advised.swipeTime) habits.swipeTime = advised.swipeTime;
    if (advised.strength) habits.strength = advised.strength;
    if (advised.dropShare) habits.dropShare = advised.dropShare;
}

// Lets the player do what they have read.
void Follow(const Reading& read, Obedience obedience, FaultyPlayer& player) {
    // A player with power 0.6 gets 0.8 and then 0.9. The minimum step of 0.05 lets a player who
    // lacks nothing still gain from an upgrade, from 1 to 1.05.
    if (obedience.upgrades && !read.texts.errand.empty())
        player.power += std::max(0.05f, (1 - player.power) / 2);
    if (!obedience.plays) return;
    Habits& habits = player.habits;
    // The hint comes first, so that the advice on the score board overrides it where both concern
    // the same habit.
    if (const dev::Advice* const hint = dev::AdviceIn(read.hint)) Adopt(hint->followers, habits);
    const dev::Advice* const advice = dev::AdviceIn(read.texts.advice);
    if (advice) Adopt(advice->followers, habits);
    // Halving never removes a fault completely: a serveError of 25 becomes 12.5 after one defeat
    // and 6.25 after two.
    switch (read.reason) {
        case LostBy::Serve:
            habits.serveError /= 2;
            break;
        case LostBy::NoSwipe:
            habits.missShare /= 2;
            break;
        case LostBy::Late:
            // The sign is checked because a player with a negative delay can also lose by being
            // late, and a smaller lead would only make that more frequent.
            if (habits.delay > 0) habits.delay /= 2;
            break;
        case LostBy::Early:
            if (habits.delay < 0) habits.delay /= 2;
            // Someone who swipes up at the ring gives up smashing instead of learning when to
            // smash.
            if (habits.smashes == Habits::Smash::AsClear) habits.smashes = Habits::Smash::Never;
            break;
        case LostBy::EarlySmash:
        case LostBy::LowSmash:
            // If the advice was recognised, Adopt() has already applied what it says about
            // smashes, and this must not overwrite it.
            if (!advice) habits.smashes = Habits::Smash::WhenLit;
            break;
        case LostBy::Aside:
            habits.lean /= 2;
            break;
        case LostBy::SlightlyEarly:
            // A fixed step, because many players here have a delay of 0, which halving would leave
            // unchanged.
            if (advice && advice->others.delay < 0) habits.delay += 0.15f;
            break;
        case LostBy::Nothing:
        case LostBy::Exhausted:
        case LostBy::MissedSmash:
        case LostBy::Long:
        case LostBy::Chance:
            break;  // Adopt() has changed how the player plays
    }
}

// Prints what players read most often, after how many of 100 defeats.
void PrintTexts(const std::map<std::string, int>& texts) {
    // The comparison below multiplies instead of dividing, so nothing is lost by rounding: 3 of 20
    // defeats give 300 >= 300 and are printed.
    constexpr int Percentage = 15;  // rarer texts are left out
    std::vector<std::pair<int, std::string>> sorted;
    int defeats = 0;
    for (const auto& [text, count] : texts) {
        sorted.emplace_back(count, text);
        defeats += count;
    }
    // Pairs compare by count first, so the most frequent text leads. Equal counts are ordered by
    // text, which keeps the output stable.
    std::ranges::sort(sorted, std::greater());
    for (const auto& [count, text] : sorted)
        if (100 * count >= Percentage * defeats)
            fmt::print("{:>4}% {}", 100 * count / defeats, text);
    fmt::print("\n");
}

// Texts are counted once per defeat, so a player who loses all three matches adds three. Points
// and wins come from the third match alone, which makes `players` the right divisor for wins.
struct DefeatResults {
    std::map<std::string, int> texts;          // how many players have read each text
    int points = 0, lostPoints = 0, wins = 0;  // in the third match
    int players = 0;
};

// Plays three matches against each opponent in turn, until this number of players have lost their
// first match. Only these count.
engine::Result<DefeatResults> PlayThree(MatchMode mode, const std::vector<dev::Opponent>& opponents,
                                        const FaultyPlayer& beginner, Obedience obedience,
                                        int players) {
    // `opponents` must not be empty, since the index is taken modulo its size.
    DefeatResults results;
    // Ends the search for players who hardly ever lose. Then fewer players than requested are
    // counted, possibly none.
    const int maxTries = 100 * players;
    for (int i = 0; i < maxTries && results.players < players; ++i) {
        const dev::Opponent& opponent = opponents[static_cast<std::size_t>(i) % opponents.size()];
        HeadlessMatch match;
        if (std::string error = dev::SetOpponent(match, mode, opponent); !error.empty())
            return {{}, error};
        FaultyPlayer player = beginner;
        Datas().battleLvData = std::make_shared<BattleLvData>();  // forgets the last player
        Datas().battleLvData->data.emplace().bestLv = opponent.id;
        // The map shows this hint before the first match, so these players already start with it.
        if (player.followsHint)
            if (const auto* hint = dev::AdviceIn(LevelConfManager::Get(opponent.id)->PreviewText))
                Adopt(hint->followers, player.habits);
        for (int attempt = 1; attempt <= 3; ++attempt) {
            match.style = player.style;
            match.habits = player.habits;
            match.player.attribute = dev::Multiply(opponent.player, player.power);
            // Each match of a run gets its own seed: 1, 2, 3 for the first opponent, 4, 5, 6 for
            // the next. All four kinds of Obedience get the same seeds, so their differences come
            // from the advice rather than from luck.
            match.seed = 3 * i + attempt;
            if (!match.Play()) return {{}, match.Failure()};
            // Whoever wins the first match has read nothing, so the whole series is dropped and
            // the next opponent is tried.
            if (attempt == 1 && match.isHomeWin) break;
            results.players += attempt == 1;
            if (attempt == 3) {
                results.points += match.result.homeCourtScore;
                results.lostPoints += match.result.awayCourtScore;
                results.wins += match.isHomeWin;
            }
            // After a win in the second match, the player goes into the third one unchanged.
            if (match.isHomeWin) continue;
            const Reading read = Read(match, opponent);
            // The advice and the mark for an upgrade are part of the key, so the same mistake with
            // different advice is counted separately.
            ++results.texts[fmt::format("{}: {}{}", read.texts.mistake, read.texts.advice,
                                        read.texts.errand.empty() ? "" : " + upgrade")];
            Follow(read, obedience, player);
        }
    }
    return {results, ""};
}

// Prints the table. Returns an error message, empty on success.
std::string MeasureFaults(MatchMode mode, int players) {
    if (std::string error = LoadContent(); !error.empty()) return error;
    Datas().Init();
    // All players can pay for exercise.
    Datas().userData->accountLevel = 20;
    Datas().exericeData->data.emplace().lv = 1;
    Datas().itemDatas->itemsMap[ItemConfManager::coinID].count = 1'000'000;
    engine::Result<std::vector<dev::Opponent>> opponents = dev::OpponentsOf(mode);
    if (!opponents) return opponents.error;
    // Keeps only the levels from FirstHardLevel on.
    if (mode == MatchMode::Level)
        std::erase_if(*opponents, [](const auto& each) { return each.id < dev::FirstHardLevel; });
    fmt::print(
        "{:22}  points: ignores, follows  wins: ignores, plays, upgrades, follows  "
        "reads after defeats\n",
        "fault");
    // The order has to match the columns of the table: ignores, plays, upgrades, follows. The code
    // below also takes the first as those who ignore everything and the last as those who follow
    // everything.
    constexpr Obedience Kinds[] = {{false, false}, {true, false}, {false, true}, {true, true}};
    for (const FaultyPlayer& player : Players) {
        if (player.followsHint && mode != MatchMode::Level) continue;  // only levels have hints
        std::vector<DefeatResults> results;
        for (const Obedience obedience : Kinds) {
            auto played = PlayThree(mode, *opponents, player, obedience, players);
            if (!played) return played.error;
            results.push_back(std::move(*played));
        }
        // Without a defeat no third match was played, and the shares below would divide by zero.
        if (results.front().players == 0) {
            fmt::print("{:22}  has never lost\n", player.fault);
            continue;
        }
        // The share of all points in the third matches, rounded down: 20 points won and 11 lost
        // give 2000 / 31 = 64.
        const auto share = [](const DefeatResults& result) {
            return 100 * result.points / (result.points + result.lostPoints);
        };
        fmt::print("{:22}  {:15}  {:7}", player.fault, share(results.front()),
                   share(results.back()));
        // The widths are those of the headings "wins: ignores", "plays", "upgrades" and "follows",
        // so each number ends below its heading.
        for (std::size_t i = 0; i < results.size(); ++i)
            fmt::print("  {:{}}", 100 * results[i].wins / results[i].players,
                       std::array{13, 5, 8, 7}.at(i));
        // Taken from those who ignore the advice, because their fault stays the same in all three
        // matches.
        PrintTexts(results.front().texts);
        // A row takes many matches, so it is shown at once even if the output goes to a pipe or a
        // file.
        std::fflush(stdout);
    }
    return "";
}

int Defeats(const std::vector<std::string>& arguments) {
    int players = 100;
    MatchMode mode = MatchMode::Level;
    std::string error =
        dev::ReadOptions(arguments, {{"--mode", dev::ReadMode(mode)}, {"--matches", &players}});
    // With 0 players, each fault would be reported as never having lost.
    if (error.empty() && players < 1) error = "--matches must be at least 1";
    if (!error.empty()) return dev::PrintUsage(error, DefeatsUsage);
    // Created only after the options are known to be valid, and kept alive until all matches are
    // over.
    engine::Engine engine;
    return dev::PrintError(MeasureFaults(mode, players));
}
DEV_COMMAND("defeats", "[OPTIONS]: measures whether the advice after a defeat is right, and helps",
            Defeats);

}  // namespace
