// Plays story levels without a window.
#include <fmt/format.h>

#include <fstream>
#include <iterator>
#include <sstream>

#include "command.h"
#include "engine/engine.h"
#include "match/headless/headless_match.h"
#include "match/headless/story_level.h"
#include "match/rally/game_logic.h"

namespace {

const char* Usage =
    "./dev match [OPTIONS]: plays a story level without a window\n"
    "  --level N        the level, 1 if not given\n"
    "  --player ROBOT   the player has the attributes of that RobotNumericConf row (1002)\n"
    "  --script FILE    the player does what the file says; otherwise the built-in player plays\n"
    "  --seed N         of the built-in player's moods (1)\n"
    "  --record FILE    writes what the player did, as a script\n"
    "  --matches N      so many matches, one after another\n"
    "  --step SECONDS   length of a physics step (0.02); the match does not depend on it\n"
    "  --quiet          only the statistics\n"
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

std::string_view NameOf(EndReasonType reason) {
    switch (reason) {
        case EndReasonType::NormalScore:
            return "in";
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
    }
    void OnShuttleFinish(const FinishState& state) override {
        const RVGameStatistics& score = BattleManager::GetInstance().Logic()->statisticsMgr;
        if (!quiet)
            fmt::print("{}:{}  {} scores after {} shots: {}; {}\n", score.homeCourtScore,
                       score.awayCourtScore, state.isHomeFieldWin ? "player" : "robot ", count_,
                       shots_, NameOf(state.endReason));
        shots_.clear();
        count_ = 0;
        ++rallies;
    }

    int rallies = 0;

  private:
    std::string shots_;
    int count_ = 0;
};

void PrintStatistics(const PrintedMatch& match) {
    const RVGameCounters& result = match.result;
    fmt::print(
        "{} {}:{} after {} rallies, {} frames, {:.0f} s\n"
        "player: {} hits, {} clears, {} drops, {} smashes ({} jumping, {} in a row), {} faults, "
        "longest rally {}, stamina left {:.0f} %\n",
        match.isHomeWin ? "The player wins" : "The robot wins", result.homeCourtScore,
        result.awayCourtScore, match.rallies, match.frames, match.frames * 0.02,
        result.playerHitCount, result.dropFarCount, result.dropNearCount, result.playerSmashCount,
        result.flySmashCount, result.maxSmashCombo, result.playerMissCount,
        result.maxPlayerKeepReturnCount, match.leftHp * 100);
}

int Fail(std::string_view what) {
    fmt::print(stderr, "{}\n", what);
    return 2;
}

int Match(const std::vector<std::string>& arguments) {
    engine::Engine engine;
    if (const std::string error = StoryLevel::LoadContent(); !error.empty()) return Fail(error);
    PrintedMatch match;
    StateHash hash;
    int levelId = 1, playerId = 1002, matches = 1;
    std::string record;

    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string& option = arguments[i];
        if (option == "--hash") {
            match.withHash = true;
            continue;
        }
        if (option == "--quiet") {
            match.quiet = true;
            continue;
        }
        if (i + 1 == arguments.size()) return Fail(Usage);
        const std::string& value = arguments[++i];
        std::istringstream number(value);
        if (option == "--script") {
            std::ifstream file(value);
            if (!file) return Fail(value + ": cannot be read");
            match.script =
                MatchScript::Parse(std::string(std::istreambuf_iterator<char>(file), {}));
            if (!match.script->error.empty()) return Fail(value + ": " + match.script->error);
        } else if (option == "--record") {
            record = value;
        } else if (option == "--step") {
            if (!(number >> match.physicsStep) || match.physicsStep <= 0) return Fail(Usage);
        } else {
            int* const target = option == "--level"     ? &levelId
                                : option == "--player"  ? &playerId
                                : option == "--matches" ? &matches
                                : option == "--seed"    ? &match.seed
                                                        : nullptr;
            if (!target || !(number >> *target)) return Fail(Usage);
        }
    }

    StoryLevel level;
    if (!level.Load(levelId)) return Fail(fmt::format("there is no level {}", levelId));
    match.robot = level.robot;
    match.victoryScore = level.victoryScore;
    match.player = StoryLevel::MakePlayer(playerId);

    int won = 0;
    for (int i = 0; i < matches; ++i) {
        match.rallies = 0;
        if (!match.Play()) return Fail("the match does not end");
        if (!match.quiet || matches == 1) PrintStatistics(match);
        won += match.isHomeWin;
        hash.Add(match.hash.Value());
        ++match.seed;
    }
    if (matches > 1) fmt::print("The player won {} of {} matches\n", won, matches);
    if (!record.empty()) {
        std::ofstream file(record);
        for (const MatchCommand& command : match.played) file << command.ToString() << '\n';
        if (!file.flush()) return Fail(record + ": cannot be written");
    }
    if (match.withHash) fmt::print("{:016x}\n", hash.Value());
    return 0;
}
DEV_COMMAND("match", "[OPTIONS]: plays a story level without a window; --help lists them", Match);

}  // namespace
