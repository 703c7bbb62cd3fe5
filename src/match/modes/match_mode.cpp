/*
 * Turns a mode and an ID into the plan of a match, and a finished match into its report.
 * PlanMatch() finds the mode's row in Modes and calls its planner, which adds the data from the
 * config table of that mode. If a planner returns false, the plan is dropped and an error is
 * logged. MakeReport() later needs the same plan together with the logic that ran it, because
 * drills are reported differently.
 */
#include "match/modes/match_mode.h"

#include "config/tables/challenge_clubchairman_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/rank_score.h"
#include "config/tables/specialized_training_conf.h"
#include "config/tables/tower_conf.h"
#include "config/tables/tutorial_level.h"
#include "engine/tasks/log.h"
#include "match/modes/guide_config.h"
#include "match/modes/specialized_training_logic.h"

namespace {

// The functions below read the table of one mode and add its data to the plan. They return false if
// the table contains no row with this ID.
template <class Manager, auto... RobotId>
bool Plan(MatchPlan& plan) {
    const auto* const row = Manager::Get(plan.id);
    if (!row) return false;
    // RobotId is a list of pointers to members and may be empty. For duels it is, so the next line
    // does nothing, and robotId keeps its default.
    plan.victoryScore = row->VictoryScore;
    ((plan.robotId = row->*RobotId), ...);
    return true;
}

bool PlanLevel(MatchPlan& plan) {
    if (!Plan<LevelConfManager, &Configs::LevelConf::RobotId>(plan)) return false;
    // Get() can't return null here, because Plan() has already found this row. The advice is
    // recognised by the Chinese word for a clear in the preview text, so rewording that text in
    // the table can change the flag.
    const std::string& hint = LevelConfManager::Get(plan.id)->PreviewText;
    plan.areClearsAdvised = hint.find("高远球") != hint.npos;
    return true;
}

bool PlanPresident(MatchPlan& plan) {
    using Row = Configs::ChallengeClubchairmanConf;
    if (!Plan<ChallengeClubchairmanConfManager, &Row::Robotid>(plan)) return false;
    plan.map = ChallengeClubchairmanConfManager::Get(plan.id)->BackgroundMap;
    return true;
}

bool PlanFloor(MatchPlan& plan) {
    if (!Plan<TowerConfManager, &Configs::TowerConf::RobotId>(plan)) return false;
    const Configs::TowerConf& floor = *TowerConfManager::Get(plan.id);
    // BotType decides what the floor is. With 0 it is a normal match, with the score and map of
    // its row. With 3, for example, it is a lesson that uses row 3 of TutorialLevel, and the score
    // from the row is replaced by 5.
    const int trainId = static_cast<int>(floor.BotType);
    if (trainId == 0) {
        plan.map = floor.Map;
        return true;
    }
    plan.lesson = TutorialLevelManager::Get(trainId);
    plan.victoryScore = 5;
    // Names the missing lesson. PlanMatch() then logs a second error, which names the floor.
    if (!plan.lesson) engine::Log::Error("Match", "trainConfig is null for guideId: {}", trainId);
    return plan.lesson;
}

bool PlanTraining(MatchPlan& plan) {
    // This pointer is also the mark of a drill: MakeOpponent() and MakeReport() check it. If it is
    // null, there is no such drill, and planning fails.
    plan.training = SpecializedTrainingConfManager::Get(plan.id);
    plan.victoryScore = 999;  // no limit, because a drill ends by time
    return plan.training;
}

// In the tutorial, the coach looks like the opponent of the first level.
bool PlanTutorial(MatchPlan& plan) {
    const Configs::LevelConf* const first = LevelConfManager::Get(1);
    if (first) plan.robotId = first->RobotId;
    plan.victoryScore = 5;
    // Fails if level 1 is missing, or if the ID isn't a guide of the type GuideGame. GetGuideCfg()
    // returns the type None for unknown IDs, so these are refused too.
    return first && RVGuideConfig::GetGuideCfg(plan.id).guideType == GuideType::GuideGame;
}

struct Mode {
    std::string_view name;
    bool (*plan)(MatchPlan&);
    bool isChallenge = false;
};
// The rows must have the same order as the values of MatchMode, because RowOf() uses the value as
// an index, and FindMode() converts the index back. A new mode needs a row at the matching
// position.
constexpr Mode Modes[] = {
    {"level", PlanLevel},       {"duel", Plan<RankScoreManager>},
    {"tower", PlanFloor, true}, {"president", PlanPresident, true},
    {"training", PlanTraining}, {"tutorial", PlanTutorial},
};

const Mode& RowOf(MatchMode mode) {
    return Modes[static_cast<int>(mode)];
}

}  // namespace

std::string_view NameOf(MatchMode mode) {
    return RowOf(mode).name;
}

std::optional<MatchMode> FindMode(std::string_view name) {
    const auto found = std::ranges::find(Modes, name, &Mode::name);
    if (found == std::end(Modes)) return {};
    // The distance from the first row is the value of the mode: "tower" is found at index 2 and
    // becomes the MatchMode with the value 2.
    return static_cast<MatchMode>(found - Modes);
}

std::optional<MatchPlan> PlanMatch(MatchMode mode, int id) {
    MatchPlan plan{.mode = mode, .id = id, .isChallenge = RowOf(mode).isChallenge};
    if (RowOf(mode).plan(plan)) return plan;
    engine::Log::Error("Match", "there is no {} with ID {} in the config tables", NameOf(mode), id);
    return {};
}

MatchReport MakeReport(const MatchPlan& plan, const RVGameLogic& logic) {
    const RVGameStatistics& statistics = logic.statisticsMgr;
    const Actor *home = logic.actorMgr.GetHomeFieldActor(),
                *away = logic.actorMgr.GetAwayFieldActor();
    MatchReport report;
    report.mode = plan.mode;
    // A drill that isn't won counts as a draw. In other modes, a match that isn't won keeps the
    // default result of MatchReport.
    if (statistics.isHomeWin)
        report.result = MatchResult::Win;
    else if (plan.training)
        report.result = MatchResult::Draw;
    const auto interval = static_cast<float>(GameConfig::GetInstance().gameLogicInterval);
    // The cast drops the fraction: with an interval of 0.05, 110 frames would give 5.5, which is
    // stored as 5.
    report.duration = static_cast<int>(interval * static_cast<float>(logic.gameFrame));
    report.selfMatchScore = statistics.homeCourtScore;
    report.rivalMatchScore = statistics.awayCourtScore;
    if (plan.mode == MatchMode::Duel && away) report.bossId = away->actorInfo.bossId;
    report.smash = statistics.playerSmashCount;
    report.keepSmash = statistics.maxSmashCombo;
    report.errorNum = statistics.playerMissCount;
    report.keepReturn = statistics.maxPlayerKeepReturnCount;
    // Avoids a division by zero. The result is a fraction: 30 of 120 HP gives 0.25.
    if (home && home->GetMaxHP() > 0)
        report.leftHp = static_cast<float>(home->GetHP() / home->GetMaxHP());
    report.juice = statistics.playerJuiceCount;
    report.hightBall = statistics.dropFarCount;
    report.lobBall = statistics.dropNearCount;
    report.skyKill = statistics.flySmashCount;
    report.hitNum = statistics.playerHitCount;
    report.lostMostBy = statistics.LostMostBy();
    report.returns = statistics.CountReturns();
    // Has to come last, because it replaces the duration and lostMostBy that were set above.
    if (plan.training) {
        report.duration = plan.training->LimitedTime;
        // The logic must be an RVSpecializedTrainingLogic if the plan has a drill. Otherwise this
        // cast throws std::bad_cast.
        const auto& drill = dynamic_cast<const RVSpecializedTrainingLogic&>(logic);
        // Adds one entry with the value 1 for each hit, so three hits give 1, 1, 1.
        report.hits.assign(static_cast<std::size_t>(drill.hitNum), 1);
        report.lostMostBy = drill.MissedMostBy();
    }
    return report;
}
