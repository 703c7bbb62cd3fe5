#include "match/rally/game_statistics.h"

#include "core/analytics_reports.h"
#include "core/events/match_events.h"
#include "match/match_guide.h"
#include "match/match_view.h"
#include "match/rally/game_logic.h"

namespace {

// Returns how the player has lost this point.
LostBy ReasonOf(const FinishState& lost) {
    if (!lost.isHomeFieldHit) return LostBy::NoReturn;
    if (lost.lastShotType == ShotType::Serve) return LostBy::Serve;
    return lost.endReason == EndReasonType::OutOfBounds ? LostBy::Out : LostBy::Net;
}

}  // namespace

void RVGameStatistics::OnHit(const HitInfo& info) {
    const bool serve = info.shotType == ShotType::Serve;
    if (serve) playerKeepReturnCount = 0;
    if (!gameLogic_.actorMgr.IsHomeField(info.hitActorID)) return;

    ++playerHitCount;
    ++playerCurHitCount;
    if (!serve)
        maxPlayerKeepReturnCount = std::max(maxPlayerKeepReturnCount, ++playerKeepReturnCount);

    if (ShotTypeHelper::IsSmash(info.shotType)) {
        ++playerSmashCount;
        maxSmashCombo = std::max(maxSmashCombo, ++playerSmashCombo);
    } else {
        playerSmashCombo = 0;
    }
    flySmashCount += info.shotType == ShotType::Fly_Smash;
    dropFarCount += info.shotType == ShotType::Drop_Far;
    dropNearCount += info.shotType == ShotType::Drop_Near;
    playerMissCount += info.shotType == ShotType::Bad;
}

void RVGameStatistics::OnSingleFinish(bool isHomeFieldWin, int fallState) {
    playerCurHitCount = 0;
    if (isHomeFieldWin) {
        ++homeCourtScore;
    } else if (!MatchGuide::Current().GuideAwayScoreIsAdd()) {
        ++awayCourtScore;
        ++lostPoints[static_cast<int>(ReasonOf(gameLogic_.badmintonLogic.lastFinishState))];
        if (gameLogic_.gameType != GameType::SpecializeTraining)
            MatchView::Current().PlaySfx("fight_deduct_01");
    }
    if (isForbidden) Reset();
    if (!isHomeFieldWin && fallState != 1) ++playerMissCount;
    playerSmashCombo = 0;

    const Actor* home = gameLogic_.actorMgr.GetHomeFieldActor();
    AnalyticsReports::Current().ReportTovikEvent(
        "match_score",
        {{"current_score", fmt::format("{}:{}", homeCourtScore, awayCourtScore)},
         {"score_player", isHomeFieldWin && home ? home->actorInfo.id : std::int64_t{0}},
         {"player_hit_count", std::int64_t{playerHitCount}},
         {"score_source", std::int64_t{fallState}}});
    gameLogic_.Dispatcher().Dispatch(EventsDef::ON_PLAYER_SCORE, isHomeFieldWin);
    CheckGameFinish();
}

LostBy RVGameStatistics::LostMostBy() const {
    return static_cast<LostBy>(std::ranges::max_element(lostPoints) - lostPoints.begin());
}

void RVGameStatistics::CheckGameFinish() {
    const bool reached = std::max(homeCourtScore, awayCourtScore) >= scoreMax;
    if (!reached || std::abs(homeCourtScore - awayCourtScore) < 2)
        return gameLogic_.SetState(GameState::SINGLE_FINISH);
    isFinish = true;
    isHomeWin = homeCourtScore > awayCourtScore;
    gameLogic_.SetState(GameState::ALL_FINISH);
}
