// Measures whether players read the right reason after a defeat, and whether its advice helps.
#include <fmt/format.h>

#include <cstdio>
#include <numeric>
#include <optional>

#include "command.h"
#include "engine/engine.h"
#include "headless/headless_match.h"
#include "match/match_content.h"
#include "opponents.h"
#include "options.h"
#include "ui/match/results/defeat_texts.h"

namespace {

const char* DefeatsUsage =
    R"(./dev defeats [OPTIONS]: lets players with typical faults lose, and prints what most of them read on
the score board, and in how many of 100 defeats. Then compares players who ignore the advice with
others who follow it: how many of 100 points, and of 100 matches, they win in their third match.
Those who follow it make the mistake half as often after each defeat, or get half of the power that
they lack. Run this command after each change of what players read after a defeat. In levels, most
players read the hint on the map instead of 体力不足 and 早了一点: see ./dev advice.
  --mode MODE   level (the default), tower, president or duel
  --matches N   number of players with each fault (100), who meet all opponents in turn
)";

struct FaultyPlayer {
    const char* fault;
    Habits habits;
    PlayStyle style = PlayStyle::Follows;
    float power = 1;  // 1: as much as usual players have
};

const FaultyPlayer Players[] = {
    {"none", {}},
    {"swipes too early", {.delay = -0.35f}, PlayStyle::Varies},
    {"swipes too late", {.delay = 0.15f}, PlayStyle::Varies},
    {"swipes to the right", {.lean = 15}},
    {"serves badly", {.serveError = 25}},
    {"misses shuttles", {.missShare = 15}},
    {"never smashes", {.smashes = Habits::Smash::Never}},
    {"smashes too early", {.smashes = Habits::Smash::TooEarly}},
    {"swipes up at the ring", {.smashes = Habits::Smash::AsClear}},
    {"is too weak", {}, PlayStyle::Follows, 0.7f},
};

// Lets the player do what they have read.
void Follow(LostBy reason, FaultyPlayer& player) {
    Habits& habits = player.habits;
    switch (reason) {
        case LostBy::Nothing:
            break;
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
        case LostBy::MissedSmash:
            habits.smashes = Habits::Smash::WhenLit;
            break;
        case LostBy::Aside:
            habits.lean /= 2;
            habits.aim = Habits::Aim::Middle;
            break;
        case LostBy::Exhausted:
        case LostBy::Weak:
            player.power += std::max(0.05f, (1 - player.power) / 2);
            break;
        case LostBy::Close:
            habits.delay += 0.03f;
            habits.aim = Habits::Aim::Middle;
            break;
    }
}

struct DefeatResults {
    decltype(RVGameCounters::lostPoints) defeats{};  // the index is the LostBy that was read
    int points = 0, lostPoints = 0, wins = 0;        // in the third match
};

// Plays three matches against each opponent in turn.
engine::Result<DefeatResults> PlayThree(MatchMode mode, const std::vector<dev::Opponent>& opponents,
                                        const FaultyPlayer& beginner, bool followsAdvice,
                                        int players) {
    DefeatResults results;
    for (int i = 0; i < players; ++i) {
        const dev::Opponent& opponent = opponents[static_cast<std::size_t>(i) % opponents.size()];
        HeadlessMatch match;
        if (std::string error = dev::SetOpponent(match, mode, opponent); !error.empty())
            return {{}, error};
        FaultyPlayer player = beginner;
        for (int attempt = 1; attempt <= 3; ++attempt) {
            match.style = player.style;
            match.habits = player.habits;
            match.player.attribute = dev::Multiply(opponent.player, player.power);
            match.seed = 3 * i + attempt;
            if (!match.Play()) return {{}, match.Failure()};
            if (attempt == 3) {
                results.points += match.result.homeCourtScore;
                results.lostPoints += match.result.awayCourtScore;
                results.wins += match.isHomeWin;
            }
            if (match.isHomeWin) continue;
            const LostBy reason = match.report.lostMostBy;
            if (!followsAdvice) ++results.defeats[static_cast<std::size_t>(reason)];
            if (followsAdvice) Follow(reason, player);
        }
    }
    return {results, ""};
}

// Prints the table. Returns an error message, empty on success.
std::string MeasureFaults(MatchMode mode, int players) {
    if (std::string error = LoadContent(); !error.empty()) return error;
    engine::Result<std::vector<dev::Opponent>> opponents = dev::OpponentsOf(mode);
    if (!opponents) return opponents.error;
    if (mode == MatchMode::Level)
        std::erase_if(*opponents, [](const auto& each) { return each.id < dev::FirstHardLevel; });
    fmt::print("{:22}  defeats  points: ignores, follows  wins: ignores, follows  reads\n",
               "fault");
    for (const FaultyPlayer& player : Players) {
        const auto ignores = PlayThree(mode, *opponents, player, false, players);
        const auto follows = PlayThree(mode, *opponents, player, true, players);
        if (!ignores) return ignores.error;
        if (!follows) return follows.error;
        const auto most = std::ranges::max_element(ignores->defeats);
        const int defeats = std::accumulate(ignores->defeats.begin(), ignores->defeats.end(), 0);
        const DefeatTexts texts =
            DefeatTextsFor(static_cast<LostBy>(most - ignores->defeats.begin()));
        const auto share = [](const DefeatResults& results) {
            return 100 * results.points / (results.points + results.lostPoints);
        };
        fmt::print("{:22}  {:6}%  {:15}  {:7}  {:13}  {:7}  {}: {}\n", player.fault,
                   100 * *most / std::max(defeats, 1), share(*ignores), share(*follows),
                   100 * ignores->wins / players, 100 * follows->wins / players, texts.mistake,
                   texts.advice);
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
