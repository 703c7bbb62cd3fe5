// Measures whether players read the right reason after a defeat, and whether its advice helps.
#include <fmt/format.h>

#include <cmath>
#include <cstdio>
#include <map>

#include "advice_habits.h"
#include "command.h"
#include "config/tables/level_conf.h"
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

const char* DefeatsUsage =
    R"(./dev defeats [OPTIONS]: lets players with typical faults lose their first match. Then compares those
who ignore what they read after defeats with others who follow it: how many of 100 points, and of 100
matches, they win in their third match. Also prints what they read on the score board, and after how
many of 100 defeats, if it is at least 15. Players follow advice on how to play at once, as
tools/dev/advice_habits.cpp describes it. They make other mistakes half as often after each defeat, or
get half of the power that they lack. Run this command after each change of what players read after a
defeat.
  --mode MODE   level (the default), tower, president or duel
  --matches N   number of players with each fault (100), who meet all opponents in turn
)";

struct FaultyPlayer {
    const char* fault;
    Habits habits;
    PlayStyle style = PlayStyle::Follows;
    float power = 1;           // 1: as much as usual players have
    bool followsHint = false;  // plays as the map recommends against the opponent; only in levels
};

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
    {"hint, slow reactions", {.reaction = 0.55f}, PlayStyle::Follows, 1, true},
    {"hint, very slow", {.reaction = 0.7f}, PlayStyle::Follows, 1, true},
    {"quick swipes", {.swipeTime = SwipeTimeType::Short}},
    {"hint, long swipes", {.strength = 1}, PlayStyle::Follows, 1, true},
};

const char* const Upgrade = "去装备页，点锻炼";  // all players can pay for it

// What a player reads after a defeat.
struct Reading {
    LostBy reason = LostBy::Nothing;
    DefeatTexts texts;
};

// Returns what the score board shows after this match.
Reading Read(const HeadlessMatch& match, const dev::Opponent& opponent) {
    const LostBy reason = match.report.lostMostBy;
    const auto power = std::lround(dev::PowerOf(match.player.attribute));
    if (match.plan.mode != MatchMode::Level)
        return {reason, DefeatTextsFor(reason, Upgrade, power < opponent.power)};
    BattleLvData& levels = *Datas().battleLvData;
    levels.curLvId = opponent.id;
    levels.TakeResult(match.report);
    Datas().userData->powerCount = power;
    return {reason, DefeatTextsFor(levels.LostMostBy(), Upgrade, levels.IsPlayerTooWeak(),
                                   levels.WayToWin())};
}

// Lets the player play in this way from now on.
void Adopt(const Habits& advised, Habits& habits) {
    if (advised.aim != Habits::Aim::Usual) habits.aim = advised.aim;
    if (advised.smashes != Habits::Smash::Usual) habits.smashes = advised.smashes;
    if (advised.swipeTime) habits.swipeTime = advised.swipeTime;
    if (advised.strength) habits.strength = advised.strength;
    if (advised.dropShare) habits.dropShare = advised.dropShare;
}

// Lets the player do what they have read.
void Follow(const Reading& read, FaultyPlayer& player) {
    Habits& habits = player.habits;
    const dev::Advice* const advice = dev::AdviceIn(read.texts.detail + read.texts.advice);
    if (advice) Adopt(advice->followers, habits);
    if (read.texts.advice == Upgrade) player.power += std::max(0.05f, (1 - player.power) / 2);
    switch (read.reason) {
        case LostBy::Serve:
            habits.serveError /= 2;
            break;
        case LostBy::NoSwipe:
            habits.missShare /= 2;
            break;
        case LostBy::Late:
            if (habits.delay > 0) habits.delay /= 2;
            break;
        case LostBy::Early:
            if (habits.delay < 0) habits.delay /= 2;
            if (habits.smashes == Habits::Smash::AsClear) habits.smashes = Habits::Smash::Never;
            break;
        case LostBy::EarlySmash:
            if (!advice) habits.smashes = Habits::Smash::WhenLit;
            break;
        case LostBy::Aside:
            habits.lean /= 2;
            break;
        case LostBy::Close:
            if (advice && advice->others.delay < 0) habits.delay += 0.05f;
            break;
        case LostBy::Nothing:
        case LostBy::Exhausted:
        case LostBy::MissedSmash:
        case LostBy::Long:
            break;  // Adopt() has changed how the player plays
    }
}

// Prints what players read most often, after how many of 100 defeats.
void PrintTexts(const std::map<std::string, int>& texts) {
    constexpr int Percentage = 15;  // rarer texts are left out
    std::vector<std::pair<int, std::string>> sorted;
    int defeats = 0;
    for (const auto& [text, count] : texts) {
        sorted.emplace_back(count, text);
        defeats += count;
    }
    std::ranges::sort(sorted, std::greater());
    for (const auto& [count, text] : sorted)
        if (100 * count >= Percentage * defeats)
            fmt::print("{:>4}% {}", 100 * count / defeats, text);
    fmt::print("\n");
}

struct DefeatResults {
    std::map<std::string, int> texts;          // how many players have read each text
    int points = 0, lostPoints = 0, wins = 0;  // in the third match
    int players = 0;
};

// Plays three matches against each opponent in turn, until this number of players have lost their
// first match. Only these count.
engine::Result<DefeatResults> PlayThree(MatchMode mode, const std::vector<dev::Opponent>& opponents,
                                        const FaultyPlayer& beginner, bool followsAdvice,
                                        int players) {
    DefeatResults results;
    const int maxTries = 100 * players;
    for (int i = 0; i < maxTries && results.players < players; ++i) {
        const dev::Opponent& opponent = opponents[static_cast<std::size_t>(i) % opponents.size()];
        HeadlessMatch match;
        if (std::string error = dev::SetOpponent(match, mode, opponent); !error.empty())
            return {{}, error};
        FaultyPlayer player = beginner;
        Datas().battleLvData = std::make_shared<BattleLvData>();  // forgets the last player
        if (player.followsHint)
            if (const auto* hint = dev::AdviceIn(LevelConfManager::Get(opponent.id)->PreviewText))
                Adopt(hint->followers, player.habits);
        for (int attempt = 1; attempt <= 3; ++attempt) {
            match.style = player.style;
            match.habits = player.habits;
            match.player.attribute = dev::Multiply(opponent.player, player.power);
            match.seed = 3 * i + attempt;
            if (!match.Play()) return {{}, match.Failure()};
            if (attempt == 1 && match.isHomeWin) break;
            results.players += attempt == 1;
            if (attempt == 3) {
                results.points += match.result.homeCourtScore;
                results.lostPoints += match.result.awayCourtScore;
                results.wins += match.isHomeWin;
            }
            if (match.isHomeWin) continue;
            const Reading read = Read(match, opponent);
            ++results.texts[fmt::format("{}: {}", read.texts.Reason(""), read.texts.advice)];
            if (followsAdvice) Follow(read, player);
        }
    }
    return {results, ""};
}

// Prints the table. Returns an error message, empty on success.
std::string MeasureFaults(MatchMode mode, int players) {
    if (std::string error = LoadContent(); !error.empty()) return error;
    Datas().userData = std::make_shared<UserDatas>();
    engine::Result<std::vector<dev::Opponent>> opponents = dev::OpponentsOf(mode);
    if (!opponents) return opponents.error;
    if (mode == MatchMode::Level)
        std::erase_if(*opponents, [](const auto& each) { return each.id < dev::FirstHardLevel; });
    fmt::print("{:22}  points: ignores, follows  wins: ignores, follows  reads after defeats\n",
               "fault");
    for (const FaultyPlayer& player : Players) {
        if (player.followsHint && mode != MatchMode::Level) continue;  // only levels have hints
        const auto ignores = PlayThree(mode, *opponents, player, false, players);
        const auto follows = PlayThree(mode, *opponents, player, true, players);
        if (!ignores) return ignores.error;
        if (!follows) return follows.error;
        if (ignores->players == 0) {
            fmt::print("{:22}  has never lost\n", player.fault);
            continue;
        }
        const auto share = [](const DefeatResults& results) {
            return 100 * results.points / (results.points + results.lostPoints);
        };
        fmt::print("{:22}  {:15}  {:7}  {:13}  {:7}", player.fault, share(*ignores),
                   share(*follows), 100 * ignores->wins / ignores->players,
                   100 * follows->wins / follows->players);
        PrintTexts(ignores->texts);
        std::fflush(stdout);
    }
    return "";
}

int Defeats(const std::vector<std::string>& arguments) {
    int players = 100;
    MatchMode mode = MatchMode::Level;
    std::string error =
        dev::ReadOptions(arguments, {{"--mode", dev::ReadMode(mode)}, {"--matches", &players}});
    if (error.empty() && players < 1) error = "--matches must be at least 1";
    if (!error.empty()) return dev::PrintUsage(error, DefeatsUsage);
    engine::Engine engine;
    return dev::PrintError(MeasureFaults(mode, players));
}
DEV_COMMAND("defeats", "[OPTIONS]: measures whether the advice after a defeat is right, and helps",
            Defeats);

}  // namespace
