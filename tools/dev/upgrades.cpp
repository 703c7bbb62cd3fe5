// Measures what upgrades, skills and drinks bring in matches.
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "command.h"
#include "config/tables/attributes_1.h"
#include "config/tables/bottle_upgrade_conf.h"
#include "config/tables/coach.h"
#include "config/tables/coach_advance.h"
#include "config/tables/coach_train.h"
#include "config/tables/coach_train_upgrade.h"
#include "config/tables/coach_upgrade1.h"
#include "config/tables/consumable.h"
#include "config/tables/consumable_upgrade.h"
#include "config/tables/equip_1.h"
#include "config/tables/equip_upgrade_1.h"
#include "config/tables/exercise.h"
#include "config/tables/protein_powder_upgrade_conf.h"
#include "config/tables/skill.h"
#include "engine/engine.h"
#include "headless/headless_match.h"
#include "match/match_content.h"
#include "opponents.h"
#include "options.h"

namespace {

const char* UpgradesUsage =
    R"(./dev upgrades [OPTIONS]: prints how many more points of 100 players win with each upgrade, skill and
drink than without it. Run this command after each change of skills, or of what upgrades give. The
players are as strong as in tools/dev/difficulty.csv, and their skills and drinks as good as players
usually have them at that level. There are two players:
  good       waits for the shuttle, and plays all shots ("varies" in ./dev difficulty)
  beginner   only follows the marks at the shuttle ("follows")
A "!" marks an upgrade with which a player wins clearly fewer points.
  --level N     only against the opponent of this level: 7, 9, 14, 25, 28 or 35
  --only WORD   only upgrades whose name contains this
  --matches N   number of matches for each player and upgrade (1000)
)";

// What players usually have when they reach a level.
struct Stage {
    int level;
    int exercise, equipment, coach, stars, training, bottle, drink;  // levels of these upgrades
};
// The values follow the order of the fields: the first row is a player at level 7 with exercise 5,
// equipment 4, coach grade 5, 2 stars, training 1, bottle 2 and drink 1. A new row needs an
// opponent with the same id, because MeasureUpgrades stops with an error without one, and
// UpgradesUsage lists the levels by hand.
constexpr Stage Stages[] = {{7, 5, 4, 5, 2, 1, 2, 1},    {9, 7, 5, 8, 3, 1, 3, 1},
                            {14, 9, 6, 8, 4, 1, 3, 2},   {25, 15, 5, 11, 4, 6, 4, 3},
                            {28, 17, 5, 12, 5, 7, 4, 3}, {35, 21, 5, 15, 6, 8, 5, 4}};

// One line of the printed table. An empty Benefit stands for the player without upgrades, so the
// baseline is played by the same code as the upgrades.
struct Benefit {
    std::string name;
    ActorInfoProp attributes;  // what the upgrade adds to the player's attributes
    std::vector<int> skills{};
};

// Adds the attributes of a table row to the sum, or subtracts them if `sign` is -1, so two calls
// give the difference between two levels. A null row changes nothing, so lookups can be passed on
// unchecked. Types and amounts are paired by index, so AttributeNum must be at least as long as
// AttributeType.
template <class Row>
void Add(ActorInfoProp& sum, const Row* row, int sign = 1) {
    for (std::size_t i = 0; row && i < row->AttributeType.size(); ++i)
        sum.Add(static_cast<Configs::Attribute>(row->AttributeType[i]),
                sign * row->AttributeNum[i]);
}

// Returns 10 points of each attribute that matters in matches, but 100 of stamina, because only a
// tenth of the stamina counts in the player's power.
std::vector<Benefit> AttributeBenefits() {
    using enum Configs::Attribute;
    std::vector<Benefit> benefits;
    for (const auto attribute :
         {AttributePower, AttributeEndurance, AttributeStamina, AttributeMove, AttributeReaction,
          AttributeRepel, AttributeHighBall, AttributeDropBall, AttributeSmashBall}) {
        const int value = attribute == AttributeStamina ? 100 : 10;
        const auto* const row = Attributes1Manager::Get(static_cast<int>(attribute));
        // The name comes straight from the attribute's row, so an attribute added to this list
        // needs a row in the table.
        benefits.push_back({fmt::format("{} +{}", row->Des, value), {}});
        benefits.back().attributes.Add(attribute, value);
    }
    return benefits;
}

// Returns what five more levels of exercise, racket and shoes give, and what coaches give.
std::vector<Benefit> UpgradeBenefits(const Stage& stage) {
    using enum Configs::Attribute;
    constexpr int Levels = 5;
    std::vector<Benefit> benefits{{"锻炼 +5", {}}};
    // Subtracts the row of the current level, then adds the row five levels higher. For the stage
    // of level 7, that is row 10 minus row 5.
    for (const int sign : {-1, 1})
        if (const auto* row = ExerciseManager::Get(stage.exercise + (sign > 0 ? Levels : 0))) {
            // This reference into the vector is valid only until the next push_back, which may
            // move the elements. That is why each benefit is filled completely before the next one
            // is appended.
            ActorInfoProp& sum = benefits.back().attributes;
            sum.Add(AttributePower, sign * row->Power);
            sum.Add(AttributeStamina, sign * row->Stamina);
            sum.Add(AttributeEndurance, sign * row->Endurance);
        }
    for (const int equipment : {30003, 31004}) {
        const auto* const row = Equip1Manager::Get(equipment);
        benefits.push_back({fmt::format("{} +5", row->Name), {}});
        ActorInfoProp& sum = benefits.back().attributes;
        // Only the gain counts, not the whole value of the equipment: at equipment level 4, this
        // is level 9 minus level 4.
        Add(sum, EquipUpgrade1Manager::GetByEidLv(equipment, stage.equipment + Levels));
        Add(sum, EquipUpgrade1Manager::GetByEidLv(equipment, stage.equipment), -1);
    }
    constexpr int FirstCoach = 1001;
    // Unlike exercise and equipment, the coach is measured as a whole, not as a step between
    // levels: the rows for grade and stars are added up in one benefit, and nothing is subtracted.
    benefits.push_back({"教练好感和进阶", {}});
    ActorInfoProp& coach = benefits.back().attributes;
    Add(coach, CoachUpgrade1Manager::GetByCoachIdGrade(FirstCoach, stage.coach));
    Add(coach, CoachAdvanceManager::GetByCoachIdQuality(FirstCoach, stage.stars));
    // Each training becomes a benefit of its own, with all that it gives at the stage's training
    // level.
    CoachTrainManager::ForEach([&](const Configs::CoachTrain* training) {
        benefits.push_back({"教练特训 " + training->TrainName, {}});
        Add(benefits.back().attributes,
            CoachTrainUpgradeManager::GetByTrainIdTrainLv(training->Id, stage.training));
    });
    return benefits;
}

// Returns the skills of coaches, rackets, drinks, bottles and protein powders.
std::vector<Benefit> SkillBenefits(const Stage& stage) {
    std::vector<Benefit> benefits;
    const auto add = [&](const std::string& owner, int id) {
        // Ids without a row in the skill table are left out, so the callers below need not check
        // them.
        if (const Configs::Skill* const skill = SkillManager::Get(id))
            benefits.push_back({fmt::format("{} {}", owner, skill->Name), {}, {id}});
    };
    CoachManager::ForEach([&](const Configs::Coach* coach) {
        if (const auto* row = CoachAdvanceManager::GetByCoachIdQuality(coach->Id, stage.stars))
            add(coach->Name, row->UnlockSkillId);
    });
    // One loop serves all kinds of equipment: each item is looked up in three tables, and those
    // without a row for it add nothing. Protein powders use the stage's bottle level too.
    Equip1Manager::ForEach([&](const Configs::Equip1* equip) {
        if (const auto* row = BottleUpgradeConfManager::GetByEquipIdGrade(equip->Id, stage.bottle))
            add(equip->Name, row->Effect);
        if (const auto* row =
                ProteinPowderUpgradeConfManager::GetByEquipIdGrade(equip->Id, stage.bottle))
            add(equip->Name, row->Effect.front());
        const auto* const row = EquipUpgrade1Manager::GetByEidLv(equip->Id, stage.equipment);
        // Equipment may have no skill at this level, so the list is checked before its first entry
        // is read. Further skills of the same item are not measured.
        if (row && !row->SkillId.empty()) add(equip->Name, row->SkillId.front());
    });
    ConsumableManager::ForEach([&](const auto* drink) {
        if (const auto* row = ConsumableUpgradeManager::GetByConsumableIdLv(drink->Id, stage.drink))
            add(drink->Name, row->SkillId());
    });
    return benefits;
}

// Plays the matches of one player kind with one benefit. A new match is set up for each call, so
// nothing of an earlier benefit remains in it.
engine::Result<dev::Points> PlayWith(const dev::Opponent& opponent, const Benefit& benefit,
                                     PlayStyle style, int matches) {
    HeadlessMatch match;
    if (std::string error = dev::SetOpponent(match, MatchMode::Level, opponent); !error.empty())
        return {{}, error};
    // The benefit is added to the attributes that the match already has after SetOpponent, so it
    // must come after that call. The loop covers the ids from 1 to AttributeSpeed; an attribute
    // with a higher id would be ignored here.
    for (int id = 1; id <= static_cast<int>(Configs::Attribute::AttributeSpeed); ++id) {
        const auto attribute = static_cast<Configs::Attribute>(id);
        match.player.attribute.Add(attribute, benefit.attributes[attribute]);
    }
    match.player.InitSkill(benefit.skills);
    match.style = style;
    return dev::PlayMatches(match, 1, matches);
}

// Prints the table of a level. Returns an error message, empty on success.
std::string Measure(const dev::Opponent& opponent, const Stage& stage, const std::string& only,
                    int matches) {
    fmt::print("level {}: without upgrades,", stage.level);
    // The share of points without upgrades, by index in PlayerKinds. The columns "good" and
    // "beginner" below depend on the same order.
    double before[2];
    for (int i = 0; i < 2; ++i) {
        const auto points = PlayWith(opponent, {}, dev::PlayerKinds[i].first, matches);
        if (!points) return points.error;
        before[i] = points->Share();
        fmt::print(" {} wins {:.1f}", dev::PlayerKinds[i].second, before[i]);
    }
    fmt::print("\n    good  beginner\n");
    for (const auto& benefits : {AttributeBenefits(), UpgradeBenefits(stage), SkillBenefits(stage)})
        for (const Benefit& benefit : benefits) {
            // An empty `only` is found in every name, so without the option nothing is skipped.
            if (benefit.name.find(only) == std::string::npos) continue;
            bool isHarmful = false;
            for (int i = 0; i < 2; ++i) {
                const auto points = PlayWith(opponent, benefit, dev::PlayerKinds[i].first, matches);
                if (!points) return points.error;
                const double gain = points->Share() - before[i];
                // A loss counts as clear only beyond two standard errors: with an error of 0.8, a
                // gain of -1.7 is marked, but -1.5 is not. The mark stays if either of the two
                // players loses.
                isHarmful |= gain < -2 * points->StandardError();
                fmt::print("{:+8.1f}  ", gain);
            }
            // The name comes last because the mark is known only after both players have played.
            fmt::print("{}{}\n", isHarmful ? "! " : "  ", benefit.name);
            // A row takes many matches, so it is flushed at once. Otherwise, output to a file or
            // pipe would stay in the buffer for long.
            std::fflush(stdout);
        }
    return "";
}

// Prints the tables of one level, or of all if `onlyLevel` is 0. Returns an error message, empty on
// success.
std::string MeasureUpgrades(int onlyLevel, const std::string& only, int matches) {
    // The tables must be loaded before Measure builds its benefits from them.
    if (std::string error = LoadContent(); !error.empty()) return error;
    const engine::Result<std::vector<dev::Opponent>> opponents = dev::OpponentsOf(MatchMode::Level);
    if (!opponents) return opponents.error;
    for (const Stage& stage : Stages) {
        if (onlyLevel != 0 && onlyLevel != stage.level) continue;
        const auto opponent = std::ranges::find(*opponents, stage.level, &dev::Opponent::id);
        if (opponent == opponents->end())
            return fmt::format("{} contains no level {}", dev::PlayersFile, stage.level);
        // The first error ends the whole run; tables printed before it remain.
        if (std::string error = Measure(*opponent, stage, only, matches); !error.empty())
            return error;
    }
    return "";
}

int Upgrades(const std::vector<std::string>& arguments) {
    int onlyLevel = 0, matches = 1000;
    std::string only;
    std::string error = dev::ReadOptions(
        arguments, {{"--level", &onlyLevel}, {"--only", &only}, {"--matches", &matches}});
    // Each check runs only while there is no error, so the first message is the one that gets
    // printed.
    if (error.empty() && matches < 1) error = "--matches must be at least 1";
    if (error.empty() && onlyLevel != 0 && !std::ranges::count(Stages, onlyLevel, &Stage::level))
        error = "unknown --level";
    if (!error.empty()) return dev::PrintUsage(error, UpgradesUsage);
    // Created only when the options are valid, and alive until all matches are over.
    const engine::Engine engine;
    return dev::PrintError(MeasureUpgrades(onlyLevel, only, matches));
}
DEV_COMMAND("upgrades", "[OPTIONS]: measures what upgrades, skills and drinks bring in matches",
            Upgrades);

}  // namespace
