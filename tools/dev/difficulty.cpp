// Measures how hard the levels are for players with different styles of play.
#include <fmt/format.h>

#include <cstdio>
#include <map>
#include <optional>

#include "command.h"
#include "config/csv.h"
#include "config/power_of.h"
#include "config/tables/level_conf.h"
#include "config/tables/open_function.h"
#include "config/tables/specialized_training_conf.h"
#include "core/texts/language_client_manager.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "headless/headless_match.h"
#include "match/match_content.h"
#include "match/rally/game_logic.h"
#include "options.h"

namespace {

const char* Usage =
    R"(./dev difficulty [OPTIONS]: prints how hard each level is: how often different automatic players
win, and how many minutes a match takes, without the guides of the first levels. The column "pace"
contains the average seconds from hit to hit in the matches of "varies". Run this command after each
change of rules or tuning. The players:
  blind, flicks   swipe without looking: up after each hit of the opponent, or up and down in turn
  steady          the same as blind, but swipes when a quick clear of the opponent would arrive
  runs, rushes    run to the net after each hit of the opponent, then swipe blindly: up, or down
  clears, drops   wait for the shuttle, but play only this shot
  aims            plays clears to where the opponent is not
  varies          also plays drops and smashes
  follows         only follows the marks at the shuttle: swipes up or down when they say so
  lags            the same, but reacts later and less regularly
tools/dev/difficulty.csv contains how strong players are when they reach each level.
  --level N     only this level
  --matches N   number of matches for each level and player (100)
  --more N      raises all attributes of the player by N per cent (0)
)";

constexpr const char* PlayersFile = "tools/dev/difficulty.csv";

using Players = std::map<int, ActorInfoProp>;  // level -> attributes of a typical player

engine::Result<Players> ReadPlayers() {
    using enum Configs::Attribute;
    constexpr Configs::Attribute Columns[] = {
        AttributePower, AttributeEndurance, AttributeStamina,  AttributeMove,     AttributeReaction,
        AttributeRepel, AttributeHighBall,  AttributeDropBall, AttributeSmashBall};
    const auto text = engine::ReadFile(PlayersFile);
    if (!text) return {{}, text.error};
    Players players;
    Configs::CsvReader reader(*text);
    std::vector<std::string_view> cells;
    reader.Next(cells);  // skips the header
    while (reader.Next(cells)) {
        int level = 0;
        bool isValid = cells.size() == std::size(Columns) + 1 && dev::ReadNumber(cells[0], level);
        for (std::size_t i = 0; isValid && i < std::size(Columns); ++i)
            isValid = dev::ReadNumber(cells[i + 1], players[level][Columns[i]]);
        if (!isValid)
            return {{},
                    fmt::format("{}:{}: expected {} whole numbers", PlayersFile, reader.Line(),
                                std::size(Columns) + 1)};
    }
    return {players, ""};
}

float PowerOf(const ActorInfoProp& attributes) {
    std::map<int, float> values;
    for (int id = 1; id < static_cast<int>(Configs::Attribute::AttributeSpeed); ++id)
        values[id] = static_cast<float>(attributes[static_cast<Configs::Attribute>(id)]);
    return Configs::PowerOf(values);
}

constexpr std::pair<PlayStyle, const char*> Styles[] = {
    {PlayStyle::Blind, "blind"},     {PlayStyle::Steady, "steady"}, {PlayStyle::Flicks, "flicks"},
    {PlayStyle::Runs, "runs"},       {PlayStyle::Rushes, "rushes"}, {PlayStyle::Clears, "clears"},
    {PlayStyle::Drops, "drops"},     {PlayStyle::Aims, "aims"},     {PlayStyle::Varies, "varies"},
    {PlayStyle::Follows, "follows"}, {PlayStyle::Lags, "lags"}};

std::string UnlockedBy(int level) {
    const LanguageClientManager& texts = LanguageClientManager::GetInstance();
    std::string unlocked;
    const auto add = [&](std::string_view name) {
        unlocked += fmt::format("{}{}", unlocked.empty() ? "" : ", ", name);
    };
    const Configs::LevelConf* const next = LevelConfManager::Get(level + 1);
    if (next && next->ChapterId != LevelConfManager::Get(level)->ChapterId)
        add(fmt::format("chapter {}", next->ChapterId));
    for (const Configs::OpenFunction* function : OpenFunctionManager::ManyByUnlockLevels(level))
        add(texts.GetText(function->FunctionName));
    SpecializedTrainingConfManager::ForEach([&](const Configs::SpecializedTrainingConf* drill) {
        if (drill->UnlockLevels == level) add(drill->LevelName);
    });
    return unlocked;
}

// Measures the time between the hits of a rally.
class TimedMatch : public HeadlessMatch {
  public:
    void OnShuttleHit(const HitInfo&) override {
        const int frame = BattleManager::GetInstance().Logic()->gameFrame;
        if (lastHitFrame_ > 0) {
            flightFrames += frame - lastHitFrame_;
            ++flights;
        }
        lastHitFrame_ = frame;
    }
    void OnShuttleFinish(const FinishState&) override { lastHitFrame_ = 0; }

    // The number of shots that were returned, and their logic frames from hit to hit.
    int flights = 0, flightFrames = 0;

  private:
    int lastHitFrame_ = 0;  // 0: the next hit is a serve
};

struct Results {
    int won = 0;
    int frames = 0;   // logic frames of all matches
    double pace = 0;  // seconds from hit to hit
};

// Plays several matches, each with the next seed. Returns nothing if one of them does not end.
std::optional<Results> PlayMatches(TimedMatch& match, int matches) {
    Results results;
    match.flights = match.flightFrames = 0;
    for (match.seed = 1; match.seed <= matches; ++match.seed) {
        if (!match.Play()) return {};
        results.won += match.isHomeWin;
        results.frames += match.frames;
    }
    if (match.flights > 0) results.pace = match.flightFrames * 0.02 / match.flights;
    return results;
}

int Difficulty(const std::vector<std::string>& arguments) {
    int onlyLevel = 0, matches = 100, morePercent = 0;
    std::string error = dev::ReadOptions(
        arguments, {{"--level", &onlyLevel}, {"--matches", &matches}, {"--more", &morePercent}});
    if (!error.empty() || matches < 1) return dev::PrintUsage(error, Usage);
    engine::Engine engine;
    error = LoadContent();
    if (!error.empty()) {
        fmt::print(stderr, "{}\n", error);
        return 2;
    }

    const engine::Result<Players> players = ReadPlayers();
    if (!players) {
        fmt::print(stderr, "{}\n", players.error);
        return 2;
    }
    if (onlyLevel && !players->contains(onlyLevel)) {
        fmt::print(stderr, "difficulty.csv contains no level {}\n", onlyLevel);
        return 2;
    }
    fmt::print("level  power  player");
    for (const auto& [style, name] : Styles) fmt::print("{:>11}", name);
    fmt::print("  pace  opponent: what the level unlocks\n");
    for (const auto& [level, attributes] : *players) {
        const Configs::LevelConf* const row = LevelConfManager::Get(level);
        if (!row || (onlyLevel && level != onlyLevel)) continue;
        TimedMatch match;
        if (!match.SetMatch(MatchMode::Level, level, row->RobotId)) return 2;
        // SetMatch() has given the player a robot's attributes and skills. This player has the
        // attributes from the file and no skills.
        match.player = {.attribute = attributes, .id = 100};
        for (int id = 1; id < static_cast<int>(Configs::Attribute::AttributeSpeed); ++id) {
            int& value = match.player.attribute[static_cast<Configs::Attribute>(id)];
            value += value * morePercent / 100;
        }
        fmt::print("{:5}  {:5}  {:6.0f}", level, row->RecommendFight,
                   PowerOf(match.player.attribute));
        double pace = 0;
        for (const auto& [style, name] : Styles) {
            match.style = style;
            const std::optional<Results> results = PlayMatches(match, matches);
            if (!results) {
                fmt::print(stderr, "a match of level {} does not end\n", level);
                return 2;
            }
            fmt::print("  {:4.0f}%{:4.1f}", 100.0 * results->won / matches,
                       results->frames * 0.02 / 60 / matches);
            if (style == PlayStyle::Varies) pace = results->pace;
        }
        fmt::print("  {:4.2f}  {}: {}\n", pace, match.robot.nickName, UnlockedBy(level));
        std::fflush(stdout);
    }
    return 0;
}
DEV_COMMAND("difficulty", "[OPTIONS]: prints how often players of different styles win each level",
            Difficulty);

}  // namespace
