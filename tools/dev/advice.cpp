// Measures whether the game's advice on how to play is true: players who follow it must win more
// points than players who don't.
#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "advice_habits.h"
#include "command.h"
#include "config/tables/level_conf.h"
#include "config/tables/plot_content.h"
#include "config/tables/random_text.h"
#include "engine/engine.h"
#include "headless/headless_match.h"
#include "match/match_content.h"
#include "opponents.h"
#include "options.h"
#include "processes.h"

namespace {

const char* AdviceUsage =
    R"(./dev advice [OPTIONS]: prints how many points of 100 players win who follow the game's advice on
how to play, and how many those win who do the opposite or don't care ("others"). Run this command
after each change of the balance, of opponents or of these texts. It finds advice in the texts of
levels, stories, loading tips and signs, by the phrases in tools/dev/advice_habits.cpp: add a phrase
there for new advice. Two players follow the advice:
  good       waits for the shuttle, and plays all shots
  beginner   follows the marks at the shuttle
The advice of a level is tried against its own opponent, all other advice against those of six
levels. A "!" marks advice with which a player wins fewer points. From level 7 on, "in 3" is how many
of 100 players beat the opponent in one of three matches if they follow the advice after a defeat.
  --text WORD   only lines that contain this, such as 别扣, level or "level 14"
  --power N     percentage of the usual power that the players have (100)
  --matches N   number of matches for each player and text (300)
)";

constexpr int SampleLevels[] = {8, 13, 18, 22, 28, 34};

// One text of the game and where it comes from. ReadTexts leaves advice at null; FindAdvice sets
// it and drops texts without any, so Measure can rely on it.
struct Text {
    std::string place, text;
    std::vector<int> levels;  // the levels whose opponents are played
    const dev::Advice* advice = nullptr;
};

// Needs the loaded tables. The text of a level gets just that level, while stories, tips and signs
// belong to no level and get the sample.
std::vector<Text> ReadTexts() {
    std::vector<Text> texts;
    const std::vector<int> sample(std::begin(SampleLevels), std::end(SampleLevels));
    LevelConfManager::ForEach([&](const Configs::LevelConf* level) {
        std::string text = level->PreviewText;
        if (const std::size_t end = text.find("\\n"); end != text.npos) text.replace(end, 2, " ");
        texts.push_back({fmt::format("level {}", level->LevelId), text, {level->LevelId}});
    });
    PlotContentManager::ForEach([&](const Configs::PlotContent* line) {
        texts.push_back({fmt::format("story {}", line->Id), line->TalkContent, sample});
    });
    RandomTextManager::ForEach([&](const Configs::RandomText* tip) {
        texts.push_back({fmt::format("tip {}", tip->Id), tip->Text, sample});
    });
    // These texts are listed here and not read from a table. FindAdvice filters them like the
    // others.
    for (const char* sign : {"太早了", "早了一点", "太晚了", "该往下划", "打偏了", "划长了"})
        texts.push_back({"sign", sign, sample});
    return texts;
}

// Plays against the opponents of these levels.
engine::Result<dev::Points> PlayLevels(const std::vector<dev::Opponent>& opponents,
                                       const std::vector<int>& levels, PlayStyle style,
                                       const Habits& habits, int matches) {
    // One match serves all levels: the player is set once, and only the opponent changes.
    HeadlessMatch match;
    dev::SetPlayer(match, style, habits);
    dev::Points points;
    for (const int level : levels) {
        const auto opponent = std::ranges::find(opponents, level, &dev::Opponent::id);
        if (opponent == opponents.end())
            return {{}, fmt::format("{} contains no level {}", dev::PlayersFile, level)};
        if (std::string error = dev::SetOpponent(match, MatchMode::Level, *opponent);
            !error.empty())
            return {{}, error};
        // Splits the matches evenly: 300 for six levels are 50 each, and for a single level all
        // 300. The minimum of 1 matters for small numbers: 4 / 6 is 0, but each level must be
        // played.
        const int count = std::max(1, matches / static_cast<int>(levels.size()));
        const engine::Result<dev::Points> added = dev::PlayMatches(match, 1, count);
        if (!added) return added;
        points.Add(*added);
    }
    return {points, ""};
}

// The results of those who follow an advice, and of others.
struct AdviceResult {
    dev::Points followers, others;
};
using AdviceResults = std::array<AdviceResult, std::size(dev::PlayerKinds)>;

// Lets both players play with and without this advice. Returns an error message, empty on success.
std::string Measure(const Text& text, int matches, const std::vector<dev::Opponent>& opponents,
                    AdviceResults& results) {
    // The results keep the order of PlayerKinds, which the table's headings also follow.
    for (std::size_t i = 0; i < std::size(dev::PlayerKinds); ++i) {
        const PlayStyle player = dev::PlayerKinds[i].first;
        // Followers and others differ only in their habits. Opponents, style and number of matches
        // are the same, so the comparison shows the effect of the advice.
        const auto followers =
            PlayLevels(opponents, text.levels, player, text.advice->followers, matches);
        if (!followers) return followers.error;
        const auto others =
            PlayLevels(opponents, text.levels, player, text.advice->others, matches);
        if (!others) return others.error;
        results[i] = {*followers, *others};
    }
    return "";
}

void PrintAdvice(const Text& text, const AdviceResults& results) {
    // Advice for the sample has six levels and therefore leaves the column "in 3" empty, even
    // though some of those levels are hard.
    const bool isForHardLevel =
        text.levels.size() == 1 && text.levels.front() >= dev::FirstHardLevel;
    fmt::print("{:10}", text.place);
    for (const auto& [followers, others] : results) {
        // The chance to win at least one of three matches is 1 minus the chance to lose all three.
        // With 40 % of the matches won, 0.6 * 0.6 * 0.6 = 0.216 are lost, which prints 78.
        const double lost = 1 - followers.MatchShare() / 100;
        const std::string inThree =
            isForHardLevel ? fmt::format("{:.0f}", 100 * (1 - lost * lost * lost)) : "";
        // The mark compares the exact shares, while the columns are rounded: 49.6 against 50.4
        // prints 50 and 50 with a "!".
        fmt::print("{:11.0f} {:6.0f} {}{:>5}", followers.Share(), others.Share(),
                   followers.Share() < others.Share() ? '!' : ' ', inThree);
    }
    fmt::print("  {}\n", text.text);
}

// Returns the texts with advice whose lines in the table contain this word.
std::vector<Text> FindAdvice(const std::string& word) {
    // The engine is needed only while the tables are read. It is gone before MeasureAll starts its
    // processes.
    const engine::Engine engine;
    std::vector<Text> texts;
    if (!LoadContent().empty()) return texts;
    for (Text& text : ReadTexts()) {
        text.advice = dev::AdviceIn(text.text);
        // Place and text are searched as one string, so both "level 14" and a word of the advice
        // match. "level 1" also finds level 14.
        if (text.advice && (text.place + " " + text.text).find(word) != std::string::npos)
            texts.push_back(text);
    }
    return texts;
}

std::string MeasureAll(const std::string& word, int power, int matches) {
    engine::Result<std::vector<dev::Opponent>> opponents = dev::LoadOpponents(MatchMode::Level, 0);
    if (!opponents) return opponents.error;
    // Scales the players once, before the work is divided, so that all measurements use the same
    // power: 80 gives a factor of 0.8.
    for (dev::Opponent& opponent : *opponents)
        opponent.player = dev::Multiply(opponent.player, static_cast<float>(power) / 100);
    const std::vector<Text> texts = FindAdvice(word);
    if (texts.empty()) return "no advice contains " + word;
    // Ordinary memory that another process writes stays unchanged here, so the results need shared
    // memory. Each text has its own element, and no two tasks write to the same one.
    const dev::SharedArray<AdviceResults> results(texts.size());
    std::string error = dev::MeasureInProcesses(texts.size(), [&](std::size_t i) {
        return Measure(texts[i], matches, *opponents, results[i]);
    });
    if (!error.empty()) return error;
    // Each kind of player takes 25 columns: 2 spaces and 23 characters here, and 11 + 1 + 6 + 1 +
    // 1 + 5 in PrintAdvice. Change both together.
    fmt::print("{0:10}  {1:23}  {2:23}\n{0:10}  {3}  {3}  advice\n", "", dev::PlayerKinds[0].second,
               dev::PlayerKinds[1].second, "followers others   in 3");
    // Prints only after all measurements have succeeded, so the lines keep the order of the texts,
    // whichever finished first.
    for (std::size_t i = 0; i < texts.size(); ++i) PrintAdvice(texts[i], results[i]);
    return "";
}

int Advise(const std::vector<std::string>& arguments) {
    std::string word;
    int power = 100, matches = 300;
    std::string error = dev::ReadOptions(
        arguments, {{"--text", &word}, {"--power", &power}, {"--matches", &matches}});
    // Checks the numbers only if the options could be read, so the first error is the one shown.
    if (error.empty() && (power < 1 || matches < 1))
        error = "--power and --matches must be at least 1";
    if (!error.empty()) return dev::PrintUsage(error, AdviceUsage);
    return dev::PrintError(MeasureAll(word, power, matches));
}
DEV_COMMAND("advice", "[OPTIONS]: measures whether the game's advice on how to play is true",
            Advise);

}  // namespace
