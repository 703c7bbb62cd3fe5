/*
 * Runs a drill as a base match with a target area: OnReady picks the target cell, and TargetArea
 * turns it into the rectangle that WantedLanding, CorrectDepth and FinishSingle all use. While a
 * rally runs, Tick adjusts the player's smashes in a smash drill so that their depth can fit.
 * FinishSingle then judges the landing, counts hits in hitNum and misses in
 * statisticsMgr.lostPoints, and is the place where expired time ends the match. MissedMostBy sums
 * up those misses.
 */
#include "match/modes/specialized_training_logic.h"

#include "config/tables/specialized_training_conf.h"
#include "core/events/match_events.h"
#include "engine/tasks/random.h"
#include "match/flight/flight_prediction.h"
#include "match/match_log.h"

namespace {

constexpr int FramesPerSecond = 50;
// The distance between the net and the place where most smashes land, in metres.
constexpr float UsualDepth = 4.5f;

}  // namespace

// The base call comes first because the away actor is fetched right after it. hitNum is cleared
// before the event is sent, so a listener that reads it sees 0.
void RVSpecializedTrainingLogic::EnterGame(const ActorInfo& home, const ActorInfo& away,
                                           int maxScore) {
    RVGameLogic::EnterGame(home, away, maxScore);
    actorMgr.GetAwayFieldActor()->isCoach = true;
    gameData.SetServePlayer(false, true);
    hitNum = 0;
    Dispatcher().Dispatch(EventsDef::ON_SPECIALTY_SCORE_CHANGE);
}

int RVSpecializedTrainingLogic::EndFrame() const {
    return LeadInFrames + conf.LimitedTime * FramesPerSecond;
}

// Clamping gameFrame yields the full time during the lead-in and 0 after the end. With a
// LimitedTime of 60, EndFrame() is 100 + 60 * 50 = 3100: frame 40 gives 60 seconds, frame 600
// gives 2500 / 50 = 50, and frame 3200 gives 0.
float RVSpecializedTrainingLogic::LeftTime() const {
    const int frames = EndFrame() - std::clamp(gameFrame, +LeadInFrames, EndFrame());
    return static_cast<float>(frames) / FramesPerSecond;
}

bool RVSpecializedTrainingLogic::HasFixedTargets() const {
    return conf.Id == 1001;
}

bool RVSpecializedTrainingLogic::IsWanted(ShotType shotType) const {
    return conf.TrainType != Configs::Train::SmashTrain ||
           ShotTypeHelper::IsSmash(ShotTypeHelper::GetBaseShotType(shotType));
}

void RVSpecializedTrainingLogic::OnReady() {
    if (HasFixedTargets())
        RandSmashSpecialTargetArea();
    else
        RandTargetArea();
    RVGameLog::Log("[Specialty] x: {}, z: {}", target.x, target.z);
}

// Nothing is random here: the calls cycle through the row farther from the net, then the row next
// to it. The cells need a grid of at least two columns and two rows. EnterGame doesn't reset the
// index.
void RVSpecializedTrainingLogic::RandSmashSpecialTargetArea() {
    constexpr Cell Cells[] = {{0, 1}, {1, 1}, {0, 0}, {1, 0}};
    target = Cells[randSmashSpecialIndex_++ % 4];
}

void RVSpecializedTrainingLogic::RandTargetArea() {
    // In a precision drill, the next target is at least two rows and two columns away from the
    // current one, if the grid is large enough.
    const int distance = conf.TrainType == Configs::Train::PrecisionTrain ? 2 : 0;
    // In a precision drill on a 3 x 3 grid, the target {0, 0} leaves only {2, 2} in far. From {1,
    // 1} no cell is far enough, so the choice falls back to the eight others. With a distance of
    // 0, both lists are equal.
    std::vector<Cell> far, others;
    for (int x = 0; x < conf.Horizontal; ++x)
        for (int z = 0; z < conf.Vertical; ++z) {
            const Cell cell{x, z};
            if (cell == target) continue;
            others.push_back(cell);
            if (std::abs(x - target.x) >= distance && std::abs(z - target.z) >= distance)
                far.push_back(cell);
        }
    const std::vector<Cell>& cells = far.empty() ? others : far;
    // If the grid has only one cell, the target stays where it is.
    if (cells.empty()) return;
    target =
        cells[static_cast<std::size_t>(engine::Random::Range(0, static_cast<int>(cells.size())))];
}

RVSpecializedTrainingLogic::Area RVSpecializedTrainingLogic::TargetArea() const {
    const Fix64Bounds& venue = gameData.baseConfig.courtData.venueBounds;
    // At least one column and row, so that the divisions below can't divide by zero.
    const Fix64 columns = std::max(conf.Horizontal, 1), rows = std::max(conf.Vertical, 1);
    // Row 0 starts at z = 0, and position is the centre of the cell. If the venue is 6 m wide from
    // x = -3 and 14 m long, 3 columns and 2 rows give cells of 2 x 3.5 m. Cell {1, 1} then has its
    // centre at x = 0, z = 5.25 and a mark of 2 x 3 m.
    const Fix64 width = venue.Size().x / columns, depth = venue.Size().z / 2 / rows;
    // The mark that shows the target area can be smaller than the area, because its sides are
    // rounded down to whole metres.
    return {{static_cast<float>(static_cast<int>(width)), 0.1f,
             static_cast<float>(static_cast<int>(depth))},
            {static_cast<float>(venue.Min().x + (target.x + Fix64::Half) * width), 0.01f,
             static_cast<float>((target.z + Fix64::Half) * depth)}};
}

std::optional<Fix64_3> RVSpecializedTrainingLogic::WantedLanding() const {
    const auto [size, position] = TargetArea();
    // Aims at the usual depth if the mark covers it, otherwise at the nearest edge. A mark from
    // 3.75 to 6.75 keeps 4.5, one from 0.25 to 3.25 gives 3.25.
    const float depth = std::clamp(UsualDepth, position.z - size.z / 2, position.z + size.z / 2);
    return Fix64_3(engine::Vector3{position.x, 0, depth});
}

void RVSpecializedTrainingLogic::Tick() {
    RVGameLogic::Tick();
    // Checked after the base Tick, so that hitInfo is seen as that call leaves it. Shots of the
    // coach are left alone.
    if (conf.TrainType == Configs::Train::SmashTrain && !hitInfo.IsEmpty() &&
        actorMgr.IsHomeField(hitInfo.hitActorID) && IsWanted(hitInfo.shotType))
        CorrectDepth(hitInfo);
}

// Predicts the landing again after each small change of the velocity, until the depth fits. The
// margin keeps the result off the edges: a mark from 3.75 to 6.75 accepts 3.85 to 6.65. After
// MaxCorrections the smash keeps the last velocity, even if it doesn't fit.
void RVSpecializedTrainingLogic::CorrectDepth(HitInfo& smash) const {
    const auto [size, position] = TargetArea();
    constexpr float Margin = 0.1f;
    const Fix64 nearest(position.z - size.z / 2 + Margin);
    const Fix64 farthest(position.z + size.z / 2 - Margin);
    constexpr int MaxCorrections = 100;
    for (int i = 0; i < MaxCorrections; ++i) {
        const Fix64 depth = PredictLanding(gameData.baseConfig, smash).z;
        // This case must come before the test for short shots, which would also match. A smash
        // that stays on the player's side needs more height, not more speed.
        if (depth <= gameData.baseConfig.courtData.netCenterZ)
            smash.velocity.y += Fix64(0.2f);
        else if (depth < nearest)
            smash.velocity = smash.velocity * Fix64(1.03f);
        else if (depth > farthest)
            smash.velocity = smash.velocity * Fix64(0.97f);
        else
            return;
    }
}

// Called by RVBadmintonLogic::OnOver() while lastHitInfo and lastFinishState still describe the
// rally.
void RVSpecializedTrainingLogic::FinishSingle(bool isHomeFieldWin, const Fix64_3& downPos,
                                              int fallState) {
    const HitInfo& lastHit = badmintonLogic.lastHitInfo;
    const auto [size, position] = TargetArea();
    const engine::Vector3 fall(downPos);
    // The size is that of the mark, which can be smaller than the cell. In a row 3.5 m deep with a
    // mark of 3 m, a shuttle 1.6 m from the centre misses.
    const bool isMet =
        std::abs(fall.x - position.x) <= size.x / 2 && std::abs(fall.z - position.z) <= size.z / 2;
    const bool isReturned = isHomeFieldWin && actorMgr.IsHomeField(lastHit.hitActorID);
    const bool scores = isReturned && IsWanted(lastHit.shotType) && isMet;

    statisticsMgr.OnSingleFinish(isHomeFieldWin, fallState);
    // There is no early return, so the last rally can still score after the time is up.
    if (gameFrame >= EndFrame()) {
        statisticsMgr.isHomeWin = true;
        SetState(GameState::ALL_FINISH);
    }
    gameData.SetServePlayer(false, true);
    // OnOver() determines a reason only for rallies that the home side loses. These were won
    // without scoring, so their reason is looked up here.
    if (isReturned && !scores) {
        const LostBy reason = statisticsMgr.ReasonOf(badmintonLogic.lastFinishState);
        ++statisticsMgr.lostPoints[static_cast<std::size_t>(reason)];
    }
    if (!scores) return;
    ++hitNum;
    Dispatcher().Dispatch(EventsDef::ON_SPECIALTY_SCORE_CHANGE);
    Dispatcher().Dispatch(EventsDef::ON_SPECIALTY_GET_SCORE);
}

LostBy RVSpecializedTrainingLogic::MissedMostBy() const {
    // A copy, so that regrouping the counts doesn't change the statistics. With 2 SlightlyEarly, 1
    // Long and 1 Aside, Aside becomes 4.
    auto reasons = statisticsMgr.lostPoints;
    const auto count = [&](LostBy reason) -> int& {
        return reasons[static_cast<std::size_t>(reason)];
    };
    // All these shots have missed the target area.
    for (const LostBy missed : {LostBy::SlightlyEarly, LostBy::Chance, LostBy::Long})
        count(LostBy::Aside) += std::exchange(count(missed), 0);
    // The position in lostPoints is the value of the enumerator. In a tie, the first maximum wins.
    return static_cast<LostBy>(std::ranges::max_element(reasons) - reasons.begin());
}
