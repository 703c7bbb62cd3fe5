// Plays matches of all modes without a window.
#include <fmt/format.h>
#include <google/protobuf/message.h>

#include <algorithm>
#include <cstdio>
#include <map>

#include "command.h"
#include "config/tables/robot_numeric_conf.h"
#include "data/match/match_records.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "match/headless/headless_match.h"
#include "match/match_content.h"
#include "match/match_log.h"
#include "match/rally/game_logic.h"
#include "net/messages/text.h"
#include "options.h"

namespace {

const char* Usage =
    "./dev match [OPTIONS]: plays a match without a window\n"
    "  --mode MODE      level (the default), duel, tower, president or training; at the end it "
    "tells\n"
    "                   what the server would hear\n"
    "  --level N        the level, or the rank, floor, challenge or drill of the mode (the first)\n"
    "  --player ROBOT   the player has the attributes of that RobotNumericConf row (1002)\n"
    "  --script FILE    the player does what the file says; otherwise the built-in player plays\n"
    "  --seed N         of all chance in the match (1)\n"
    "  --record FILE    writes what the player did, as a script that knows its hash; of several\n"
    "                   matches each goes to a file of its own\n"
    "  --matches N      so many matches, one after another\n"
    "  --step SECONDS   length of a physics step (0.02); the match does not depend on it\n"
    "  --quiet          only the statistics\n"
    "  --log            also what the rules have to say about each hit\n"
    "  --hash           ends with one hash over the state of every logic frame\n";

std::string_view NameOf(ShotType type) {
    switch (type) {
        case ShotType::Serve:
            return "serve";
        case ShotType::Drop_Far:
            return "clear";
        case ShotType::Drop_Near:
            return "drop";
        case ShotType::Stand_Smash:
            return "smash";
        case ShotType::Fly_Smash:
            return "jump smash";
        default:
            return "bad shot";
    }
}

// Returns where the last shot landed.
std::string_view PlaceOf(const FinishState& state) {
    switch (state.endReason) {
        case EndReasonType::NormalScore:
            return state.isHomeFieldHit == state.isHomeFieldWin ? "in" : "outside the service box";
        case EndReasonType::OutOfBounds:
            return "out";
        default:
            return "on the hitter's own side";
    }
}

class PrintedMatch : public HeadlessMatch {
  public:
    bool quiet = false;

    void OnShuttleHit(const HitInfo& info) override {
        const bool isPlayer =
            BattleManager::GetInstance().Logic()->actorMgr.IsHomeField(info.hitActorID);
        shots_ += fmt::format("{}{}{}", shots_.empty() ? "" : ", ", isPlayer ? "" : "robot's ",
                              NameOf(info.shotType));
        if (info.IsBadShot()) shots_ += " (bad)";
        ++count_;
        ++shotsPlayed[isPlayer][NameOf(info.shotType)];
    }
    void OnShuttleFinish(const FinishState& state) override {
        const RVGameStatistics& score = BattleManager::GetInstance().Logic()->statisticsMgr;
        if (!quiet)
            fmt::print("{}:{}  {} scores after {} shot{}: {}; {}\n", score.homeCourtScore,
                       score.awayCourtScore, state.isHomeFieldWin ? "player" : "robot ", count_,
                       count_ == 1 ? "" : "s", shots_, PlaceOf(state));
        ++rallies;
        ++lengths[std::min(count_, 20)];
        std::fflush(stdout);  // shows each rally at once
        shots_.clear();
        count_ = 0;
    }

    int rallies = 0;
    std::map<int, int> lengths;                                   // shots -> number of rallies
    std::map<bool, std::map<std::string_view, int>> shotsPlayed;  // by player

  private:
    std::string shots_;
    int count_ = 0;
};

std::string Outcome(const PrintedMatch& match) {
    if (match.plan.lesson) return "The lesson is over";
    if (match.plan.training)
        return fmt::format("The time is up (targets met: {})", match.report.hits.size());
    return fmt::format("{} {}:{}", match.isHomeWin ? "The player wins" : "The robot wins",
                       match.result.homeCourtScore, match.result.awayCourtScore);
}

void PrintStatistics(const PrintedMatch& match) {
    const RVGameCounters& result = match.result;
    fmt::print(
        "{} after {} rallies, {} frames, {:.0f} s\n"
        "player: {} hits, {} clears, {} drops, {} smashes ({} jumping, {} in a row), {} faults, "
        "longest rally {}, stamina left {:.0f} %\n",
        Outcome(match), match.rallies, match.frames, match.frames * 0.02, result.playerHitCount,
        result.dropFarCount, result.dropNearCount, result.playerSmashCount, result.flySmashCount,
        result.maxSmashCombo, result.playerMissCount, result.maxPlayerKeepReturnCount,
        match.report.leftHp * 100);
}

void PrintTotals(const PrintedMatch& match, int won, int matches) {
    fmt::print("The player won {} of {} matches\nrallies by their shots:", won, matches);
    for (const auto& [length, count] : match.lengths) fmt::print(" {}:{}", length, count);
    for (const bool isPlayer : {true, false}) {
        fmt::print("\nthe {}'s shots:", isPlayer ? "player" : "robot");
        for (const auto& [name, count] : match.shotsPlayed.at(isPlayer))
            fmt::print(" {}:{}", name, count);
    }
    fmt::print("\n");
}

struct Options {
    std::optional<MatchMode> mode;
    int level = 0, player = 0, matches = 1;
    std::string record;
};

// Returns an error message, empty on success.
std::string Read(const std::vector<std::string>& arguments, Options& options, PrintedMatch& match) {
    const auto positive = [](auto& target) {
        return [&target](const std::string& value) {
            return dev::ReadNumber(value, target) && target > 0;
        };
    };
    const auto takeMode = [&](const std::string& name) {
        return (options.mode = FindMode(name)).has_value();
    };
    const auto takeScript = [&](const std::string& file) {
        match.script = MatchScript::Load(file);
        return true;
    };
    const std::string mistake =
        dev::ReadOptions(arguments, {{"--level", positive(options.level)},
                                     {"--player", positive(options.player)},
                                     {"--matches", positive(options.matches)},
                                     {"--seed", positive(match.seed)},
                                     {"--step", positive(match.physicsStep)},
                                     {"--mode", takeMode},
                                     {"--record", &options.record},
                                     {"--script", takeScript},
                                     {"--hash", &match.withHash},
                                     {"--quiet", &match.quiet},
                                     {"--log", &RVGameLog::showGameLog}});
    if (!mistake.empty()) return mistake + "; see ./dev match --help";
    return match.script ? match.script->error : "";
}

int Match(const std::vector<std::string>& arguments) {
    const auto fail = [](std::string_view what) {
        fmt::print(stderr, "{}\n", what);
        return 2;
    };
    if (std::ranges::find(arguments, "--help") != arguments.end())
        return fmt::print("{}", Usage), 0;
    engine::Engine engine;
    if (const std::string error = LoadContent(); !error.empty()) return fail(error);
    PrintedMatch match;
    Options options;
    if (const std::string error = Read(arguments, options, match); !error.empty())
        return fail(error);

    // The options override the settings that a recorded match contains.
    MatchScript record = match.script.value_or(MatchScript());
    if (options.mode) record.mode = *options.mode;
    if (options.level) record.id = options.level;
    if (!record.id) record.id = record.mode == MatchMode::Training ? 1001 : 1;
    if (options.player || !record.player) record.player = options.player ? options.player : 1002;
    if (!RobotNumericConfManager::Get(record.player))
        return fail(fmt::format("--player: there is no robot {}", record.player));
    if (!match.SetMatch(record.mode, record.id, record.player)) return 2;
    match.withHash |= !options.record.empty();

    int won = 0;
    StateHash hashes;
    for (int i = 0; i < options.matches; ++i, ++match.seed) {
        match.rallies = 0;
        if (!match.Play())
            return fail(
                fmt::format("not over after {} frames: does nobody serve?", match.mostFrames));
        if (!match.quiet || options.matches == 1) PrintStatistics(match);
        won += match.isHomeWin;
        hashes.Add(match.hash.Value());
        if (options.record.empty()) continue;
        record.hash = match.hash.Value();
        record.commands = match.played;
        const std::string file =
            options.matches > 1 ? dev::Numbered(options.record, i + 1) : options.record;
        if (const std::string error = engine::WriteFile(file, record.ToString()); !error.empty())
            return fail(error);
    }
    if (options.matches > 1) PrintTotals(match, won, options.matches);
    if (options.mode) {
        if (const auto request = MakeEndRequest(match.report))
            fmt::print("{} {}\n", request->GetTypeName(), ToJson(*request));
    }
    if (match.withHash)
        fmt::print("{:016x}\n", options.matches > 1 ? hashes.Value() : match.hash.Value());
    return 0;
}
DEV_COMMAND("match", "[OPTIONS]: plays a match without a window; --help lists them", Match);

}  // namespace
