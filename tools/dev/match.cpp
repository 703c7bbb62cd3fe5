// Plays matches of all modes without a window.
#include <fmt/format.h>
#include <google/protobuf/message.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <map>

#include "command.h"
#include "config/tables/robot_numeric_conf.h"
#include "data/match/match_records.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "headless/headless_match.h"
#include "match/match_content.h"
#include "match/match_log.h"
#include "match/rally/game_logic.h"
#include "net/messages/json.h"
#include "options.h"

namespace {

const char* MatchUsage = R"(./dev match [OPTIONS] [SCRIPT...]: plays matches without a window
  SCRIPT           a file with the player's commands; without it, the built-in player plays.
                   If it is a recorded match that ends in another hash than the file says,
                   the command fails. To check all recorded matches in the optimised build:
                   ./dev match --quiet tests/match/recordings/*
  --mode MODE      level (the default), duel, tower, president or training; also prints the
                   result as it would be sent to the server
  --level N        the level, or the rank, floor, challenge or drill of the mode (the first)
  --player ROBOT   the player has the attributes of that RobotNumericConf row (1002)
  --seed N         the seed of all random numbers (1)
  --matches N      plays N matches, each with the next seed
  --record FILE    records the match: writes settings, commands and hash to a script.
                   With --matches, the files are numbered
  --step SECONDS   length of a physics step (0.02); the match does not depend on it
  --quiet          prints only the statistics
  --log            also prints what the rules log about each hit
  --hash           prints a hash of the states in all logic frames
If --mode, --level, --player, --seed or --matches changes a recorded match, or --record
records it again, its hash is not compared.
)";

// The returned views point to string literals, which last for the whole run, so PrintedMatch can
// use them as map keys without copying the text. Shot types without a case of their own are
// counted together as "bad shot".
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
std::string_view LandingArea(const FinishState& state) {
    // On a normal score, the two flags agree if the side that hit the shuttle also won the rally,
    // so the shot was in. If they differ, the hitter lost although the shuttle was not out of
    // bounds, which is reported as a miss of the service box.
    switch (state.endReason) {
        case EndReasonType::NormalScore:
            return state.isHomeFieldHit == state.isHomeFieldWin ? "in" : "outside the service box";
        case EndReasonType::OutOfBounds:
            return "out";
        default:
            return "on the hitter's own side";
    }
}

// Gathers a line of text for the current rally, and counters for the totals. The text and its shot
// count start again after each rally. Play() resets the number of rallies before each match, while
// lengths and shotsPlayed go on counting over all matches played with this object.
class PrintedMatch : public HeadlessMatch {
  public:
    bool quiet = false;

    void OnShuttleHit(const HitInfo& info) override {
        const bool isPlayer =
            BattleManager::GetInstance().Logic()->actorMgr.IsHomeField(info.hitActorID);
        // The separator depends on whether the text is still empty, so a rally reads like "serve,
        // robot's clear, smash". Only the robot's shots are marked.
        shots_ += fmt::format("{}{}{}", shots_.empty() ? "" : ", ", isPlayer ? "" : "robot's ",
                              NameOf(info.shotType));
        if (info.IsBadShot()) shots_ += " (bad)";
        ++count_;
        // The bool is the index: false gives 0, the opponent, and true gives 1, the player. A kind
        // of shot that is not in the map yet starts at 0.
        ++shotsPlayed[isPlayer][NameOf(info.shotType)];
    }
    void OnShuttleFinish(const FinishState& state) override {
        const RVGameStatistics& score = BattleManager::GetInstance().Logic()->statisticsMgr;
        // Must come before the reset below, because it prints the text and count of the rally that
        // has just ended. The space after "robot" makes both names equally long, so that the
        // columns line up.
        if (!quiet)
            fmt::print("{}:{}  {} scores after {} shot{}: {}; {}\n", score.homeCourtScore,
                       score.awayCourtScore, state.isHomeFieldWin ? "player" : "robot ", count_,
                       count_ == 1 ? "" : "s", shots_, LandingArea(state));
        ++rallies;
        // Rallies with 20 or more shots share one entry: one with 27 shots is counted under 20,
        // one with 19 under 19. This keeps the printed list short.
        ++lengths[std::min(count_, 20)];
        std::fflush(stdout);  // prints each rally as soon as it ends
        shots_.clear();
        count_ = 0;
    }

    int rallies = 0;
    std::map<int, int> lengths;  // number of shots -> number of rallies
    // For the opponent (0) and the player (1): kind of shot -> how often it was played.
    std::array<std::map<std::string_view, int>, 2> shotsPlayed;

  private:
    std::string shots_;
    int count_ = 0;
};

// A lesson is checked before a training, so a plan that has both is reported as a lesson. Neither
// of them has a score to print.
std::string Outcome(const PrintedMatch& match) {
    if (match.plan.lesson) return "The lesson is over";
    if (match.plan.training)
        return fmt::format("The time is up (targets met: {})", match.report.hits.size());
    return fmt::format("{} {}:{}", match.isHomeWin ? "The player wins" : "The robot wins",
                       match.result.homeCourtScore, match.result.awayCourtScore);
}

// The seconds come from the number of logic frames, which last 0.02 s each whatever --step says:
// 3000 frames are 60 s. The remaining stamina is a fraction, so 0.25 is printed as 25 %.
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

// Prints pairs of key and count. For example, " 3:12" after "rallies by their shots" means that 12
// rallies had 3 shots. The maps are sorted, so the lengths ascend and the kinds of shots are in
// alphabetical order.
void PrintTotals(const PrintedMatch& match, int won, int matches) {
    fmt::print("The player won {} of {} matches\nrallies by their shots:", won, matches);
    for (const auto& [length, count] : match.lengths) fmt::print(" {}:{}", length, count);
    for (const bool isPlayer : {true, false}) {
        fmt::print("\nthe {}'s shots:", isPlayer ? "player" : "robot");
        for (const auto& [name, count] : match.shotsPlayed[isPlayer])
            fmt::print(" {}:{}", name, count);
    }
    fmt::print("\n");
}

// A level, player or seed of 0 means that the option was not given. This is unambiguous because
// Read() accepts only numbers above 0. Play() then takes the value of the script, or a default.
struct MatchOptions {
    std::optional<MatchMode> mode;
    int level = 0, player = 0, seed = 0, matches = 1;
    float physicsStep = 0.02f;
    bool quiet = false, printsHash = false;
    std::string record;
    std::vector<std::string> scripts;  // paths of recorded matches

    // Returns whether a recorded match must end with the recorded hash: only if no option changes
    // the match.
    bool ComparesHash() const {
        // The options --step, --quiet, --log and --hash are left out on purpose: with them, a
        // recorded match must still end in the same hash.
        return !mode && !level && !player && !seed && matches == 1 && record.empty();
    }
};

// Returns an error message, empty on success.
std::string Read(const std::vector<std::string>& arguments, MatchOptions& options) {
    // Makes a parser for an int or a float that stores the number directly in the given option. It
    // holds a reference, so the option must outlive the call of ReadOptions. The check for a
    // positive value runs after the number was stored, so after an error the options must not be
    // used.
    const auto positive = [](auto& target) {
        return [&target](const std::string& value) {
            return dev::ReadNumber(value, target) && target > 0;
        };
    };
    // Stores the result of the search even if there is no such mode. The optional is then empty,
    // and returning false reports the value as wrong.
    const auto takeMode = [&](const std::string& name) {
        return (options.mode = FindMode(name)).has_value();
    };
    const std::string error = dev::ReadOptions(arguments,
                                               {{"--level", positive(options.level)},
                                                {"--player", positive(options.player)},
                                                {"--matches", positive(options.matches)},
                                                {"--seed", positive(options.seed)},
                                                {"--step", positive(options.physicsStep)},
                                                {"--mode", takeMode},
                                                {"--record", &options.record},
                                                {"--hash", &options.printsHash},
                                                {"--quiet", &options.quiet},
                                                {"--log", &RVGameLog::showGameLog}},
                                               &options.scripts);
    if (!error.empty()) return error;
    // Each script is played by its own call of Play(), which would write to the same file names,
    // so a second script would overwrite the recording of the first.
    if (!options.record.empty() && options.scripts.size() > 1)
        return "--record works with one script at most";
    return "";
}

// Plays the matches of a script, or of the built-in player. Returns an error message, empty on
// success.
std::string Play(const MatchOptions& options, const std::optional<MatchScript>& script) {
    // Starts with the settings of the script and lets the options replace them. The result both
    // sets up the match and is written by --record. The script itself stays unchanged, because its
    // commands and hash are still needed below.
    MatchScript record = script.value_or(MatchScript());
    if (options.mode) record.mode = *options.mode;
    if (options.level) record.id = options.level;
    // The default depends on the mode, so the mode must be final before this line. Training begins
    // with 1001, the other modes with 1.
    if (!record.id) record.id = record.mode == MatchMode::Training ? 1001 : 1;
    // The option comes first, then the player of the script, then 1002.
    if (options.player || !record.player) record.player = options.player ? options.player : 1002;
    if (options.seed) record.seed = options.seed;
    if (!RobotNumericConfManager::Get(record.player))
        return fmt::format("there is no robot {} for the player", record.player);

    PrintedMatch match;
    if (!match.SetMatch(record.mode, record.id, record.player))
        return "the match cannot be set up";  // the log contains the reason
    match.script = script;
    match.physicsStep = options.physicsStep;
    match.quiet = options.quiet;
    // The hash is switched on only if something uses it: --hash, a recording, or a script that
    // contains a hash to compare with.
    match.withHash = options.printsHash || !options.record.empty() || (script && script->hash);
    int won = 0;
    StateHash hashes;
    // The seed advances together with the counter, also when the body continues early. With --seed
    // 5 --matches 3, the seeds are 5, 6 and 7, and each recording contains the seed of its own
    // match.
    for (int i = 1; i <= options.matches; ++i, ++record.seed) {
        match.rallies = 0;
        match.seed = record.seed;
        // A match that does not end stops the whole series. Recordings of earlier matches have
        // already been written and remain.
        if (!match.Play())
            return fmt::format(
                "the match with seed {} did not end within {} frames; a script needs commands for "
                "all serves",
                match.seed, match.maxFrames);
        // With --quiet, a series prints only its totals. A single match has no totals, so its
        // statistics are printed in any case.
        if (!match.quiet || options.matches == 1) PrintStatistics(match);
        won += match.isHomeWin;
        hashes.Add(match.hash.Value());
        if (options.record.empty()) continue;
        // Mode, id and player are the same for the whole series. Only the seed, the hash and the
        // commands differ between the files.
        record.hash = match.hash.Value();
        record.commands = match.played;
        const std::string file =
            options.matches > 1 ? dev::Numbered(options.record, i) : options.record;
        if (std::string error = engine::WriteFile(file, record.ToString()); !error.empty())
            return error;
    }
    if (options.matches > 1) PrintTotals(match, won, options.matches);
    // The report belongs to the match played last, so a series prints a single request. Nothing is
    // printed if MakeEndRequest returns none for this report.
    if (options.mode) {
        if (const auto request = MakeEndRequest(match.report))
            fmt::print("{} {}\n", request->GetTypeName(), ToJson(*request));
    }
    // A series prints one hash made from the hashes of all its matches in order, so a change in
    // any of them shows. A single match prints its own hash, which is also the one in its
    // recording.
    if (options.printsHash || !options.record.empty())
        fmt::print("{:016x}\n", options.matches > 1 ? hashes.Value() : match.hash.Value());
    // Without a hash in the script there is nothing to compare, and with options that change the
    // match a difference would be expected. Both count as success.
    if (!script || !script->hash || !options.ComparesHash()) return "";
    std::string error = match.CheckHash();
    if (error.empty()) fmt::print("The match ended as it was recorded\n");
    return error;
}

int Match(const std::vector<std::string>& arguments) {
    // Flushes the normal output first, so that the error appears after the rallies that led to it
    // if both streams go to the same place.
    const auto fail = [](std::string_view what) {
        std::fflush(stdout);
        fmt::print(stderr, "{}\n", what);
        return 2;
    };
    MatchOptions options;
    // Wrong options are reported before the engine starts and the content is loaded.
    if (const std::string error = Read(arguments, options); !error.empty())
        return dev::PrintUsage(error, MatchUsage);
    engine::Engine engine;
    if (const std::string error = LoadContent(); !error.empty()) return fail(error);
    if (options.scripts.empty()) {
        const std::string error = Play(options, {});
        return error.empty() ? 0 : fail(error);
    }
    // Once a script has failed, the status stays at 2, even if later scripts succeed. The
    // remaining scripts are still played, so one run reports all failures.
    int status = 0;
    for (const std::string& file : options.scripts) {
        const MatchScript script = MatchScript::Load(file);
        if (!script.error.empty()) {
            status = fail(script.error);
            continue;
        }
        if (options.scripts.size() > 1) fmt::print("{}\n", file);
        if (const std::string error = Play(options, script); !error.empty())
            status = fail(file + ": " + error);
    }
    return status;
}
DEV_COMMAND("match",
            "[OPTIONS] [SCRIPT...]: plays matches without a window and checks recorded ones",
            Match);

}  // namespace
