/*
 * Keeps the score and finds out why the player loses points. Around each hit, FindMistake() judges
 * it beforehand and OnHit() counts it afterwards; the judgement waits in mistake_ until ReasonOf()
 * weighs it against the place of landing. OnSingleFinish() reads the reason from the shuttle's
 * lastFinishState, which must be filled in by then, books the point and lets CheckGameFinish() set
 * the next state. A swipe shortly after the landing can still change the booked reason.
 */
#include "match/rally/game_statistics.h"

#include "core/analytics_reports.h"
#include "core/events/match_events.h"
#include "match/match_guide.h"
#include "match/match_view.h"
#include "match/rally/game_logic.h"

void RVGameStatistics::FindMistake(const HitInfo& hit) {
    if (!gameLogic_.actorMgr.IsHomeField(hit.hitActorID)) {
        // The opponent's hit gives the player a new shuttle, so the judgement of the previous one
        // ends here.
        mistake_ = LostBy::Nothing;
        return;
    }
    const SwipeTiming& timing = gameLogic_.actorMgr.GetHomeFieldActor()->swipeTiming;
    if (timing.willHitBadly) return;  // the swipe at the wrong time has spoiled the hit
    // Smashes skip both timing reasons, so they end as Exhausted or Chance whatever their
    // freshQuality is.
    const bool isClearOrDrop = !ShotTypeHelper::IsSmash(hit.shotType);
    if (isClearOrDrop && hit.freshQuality == RVBattleConst::BAD_QUALITY)
        mistake_ = LostBy::Early;
    else if (isClearOrDrop && hit.freshQuality != RVBattleConst::PERFECT_QUALITY &&
             !timing.HasWaitedForRing())
        mistake_ = LostBy::SlightlyEarly;
    else
        mistake_ = hit.IsBadShot() ? LostBy::Exhausted : LostBy::Chance;
}

void RVGameStatistics::OnHit(const HitInfo& info) {
    const bool serve = info.shotType == ShotType::Serve;
    // A serve of either side begins a new rally, so this must come before the player's own hits
    // are singled out.
    if (serve) playerKeepReturnCount = 0;
    if (!gameLogic_.actorMgr.IsHomeField(info.hitActorID)) return;
    const Actor& player = *gameLogic_.actorMgr.GetHomeFieldActor();
    missedSmashCount +=
        !serve && !ShotTypeHelper::IsSmash(info.shotType) && player.swipeTiming.HasMissedSmash();

    ++playerHitCount;
    ++playerCurHitCount;
    if (!serve)
        maxPlayerKeepReturnCount = std::max(maxPlayerKeepReturnCount, ++playerKeepReturnCount);

    if (ShotTypeHelper::IsSmash(info.shotType)) {
        ++playerSmashCount;
        // Smash, smash, drop, smash gives combos of 1, 2, 0 and 1, and a maximum of 2. A serve
        // breaks the combo too.
        maxSmashCombo = std::max(maxSmashCombo, ++playerSmashCombo);
    } else {
        playerSmashCombo = 0;
        if (!serve) ++swipeCounts.at(static_cast<std::size_t>(info.swipeTimeType));
    }
    flySmashCount += info.shotType == ShotType::Fly_Smash;
    dropFarCount += info.shotType == ShotType::Drop_Far;
    // Once the smash ring has lit up, a late smash becomes a clear. Its length says nothing about
    // the player's clears, because most smashes are long swipes.
    if (info.shotType == ShotType::Drop_Far && !player.swipeTiming.HasRingBeenLit()) {
        constexpr Fix64 LongSwipe(0.95f);  // strengths go up to 1
        ++(info.strengthRate >= LongSwipe ? longClearCount : shortClearCount);
    }
    dropNearCount += info.shotType == ShotType::Drop_Near;
    playerMissCount += info.shotType == ShotType::Bad;
}

// Once willHitBadly is set, later mistakes are dropped. The first one must therefore be reported
// before the flag is set.
void RVGameStatistics::OnWrongSwipe(LostBy mistake) {
    const Actor* const player = gameLogic_.actorMgr.GetHomeFieldActor();
    if (!player || !player->swipeTiming.willHitBadly) mistake_ = mistake;
}

void RVGameStatistics::OnSingleFinish(bool isHomeFieldWin, int fallState) {
    playerCurHitCount = 0;
    if (isHomeFieldWin) {
        ++homeCourtScore;
    } else if (!MatchGuide::Current().GuideAwayScoreIsAdd()) {
        ++awayCourtScore;
        const LostBy reason = gameLogic_.badmintonLogic.lastFinishState.lostBy;
        ++lostPoints[static_cast<std::size_t>(reason)];
        // Remembered so that OnSwipe() can still turn this reason into Late.
        noSwipeFrame = reason == LostBy::NoSwipe ? gameLogic_.gameFrame : 0;
        if (gameLogic_.gameType != GameType::SpecializeTraining)
            MatchView::Current().PlaySfx("fight_deduct_01");
    }
    // Wipes the point just booked and noSwipeFrame with it. CheckGameFinish() then sees 0:0 and
    // the match goes on, and OnSwipe() finds nothing to correct.
    if (isForbidden) Reset();
    // With fallState 1 the opponent's own shot has won the point, which is not a miss of the
    // player.
    if (!isHomeFieldWin && fallState != 1) ++playerMissCount;
    playerSmashCombo = 0;

    const Actor* home = gameLogic_.actorMgr.GetHomeFieldActor();
    AnalyticsReports::Current().ReportTovikEvent(
        "match_score",
        {{"current_score", fmt::format("{}:{}", homeCourtScore, awayCourtScore)},
         {"score_player", isHomeFieldWin && home ? home->actorInfo.id : std::int64_t{0}},
         {"player_hit_count", std::int64_t{playerHitCount}},
         {"score_source", std::int64_t{fallState}}});
    // Listeners get the new score, but the state changes only afterwards.
    gameLogic_.Dispatcher().Dispatch(EventsDef::ON_PLAYER_SCORE, isHomeFieldWin);
    CheckGameFinish();
}

// Moves one point from NoSwipe to Late, so the total stays the same. After a point lost in frame
// 1000, a swipe in frame 1025 still counts and one in frame 1026 does not.
void RVGameStatistics::OnSwipe() {
    constexpr int LatestFrames = 25;  // later swipes are not meant for the shuttle that has landed
    if (noSwipeFrame == 0 || gameLogic_.gameFrame > noSwipeFrame + LatestFrames) return;
    noSwipeFrame = 0;
    --lostPoints[static_cast<std::size_t>(LostBy::NoSwipe)];
    ++lostPoints[static_cast<std::size_t>(LostBy::Late)];
    gameLogic_.Dispatcher().Dispatch(EventsDef::ON_SWIPE_FAIL, LostBy::Late);
}

LostBy RVGameStatistics::ReasonOf(const FinishState& lost) const {
    if (!lost.isHomeFieldHit) {
        if (mistake_ != LostBy::Nothing) return mistake_;
        // A shot that was planned too late still waits.
        const Actor* const player = gameLogic_.actorMgr.GetHomeFieldActor();
        return player && !player->hitMgr.waitToHit.IsEmpty() ? LostBy::Late : LostBy::NoSwipe;
    }
    if (lost.lastShotType == ShotType::Serve) return LostBy::Serve;
    // In drills and lessons on smashes, a sign has already said so when the player swiped up.
    const HitInfo& shot = gameLogic_.badmintonLogic.lastHitInfo;
    if (gameLogic_.IsWanted(ShotType::Stand_Smash) && !gameLogic_.IsWanted(shot.shotType))
        return LostBy::MissedSmash;
    // A sign has already explained a bad hit.
    if (shot.IsBadShot()) return mistake_;
    // A shot that is out both sideways and lengthwise counts as Aside. For a shot that is neither,
    // the judgement of FindMistake() stands.
    return IsAimedAside() ? LostBy::Aside : IsTooLong() ? LostBy::Long : mistake_;
}

// The home half has the smaller z, so the maximum is the back line of the opponent.
bool RVGameStatistics::IsTooLong() const {
    return gameLogic_.badmintonLogic.curPosition.z >
           gameLogic_.gameData.baseConfig.courtData.venueBounds.Max().z;
}

// Follows the launch direction, where 90 degrees is straight ahead, to the depth of the landing.
// From x = 1 at 60 degrees over a depth of 8, the line ends at x = 1 + 8 * 0.577 = 5.6. With a
// side line at 3, that is beyond 3 - 0.6 = 2.4 and counts as aimed aside. At 90 degrees it ends at
// x = 1, so a landing outside was not aimed.
bool RVGameStatistics::IsAimedAside() const {
    constexpr Fix64 Margin(0.6f);  // from the side line, in metres
    const HitInfo& shot = gameLogic_.badmintonLogic.lastHitInfo;
    const Fix64_3& landing = gameLogic_.badmintonLogic.curPosition;
    const Fix64 sideLine = gameLogic_.gameData.baseConfig.courtData.venueBounds.Max().x;
    const Fix64 direction = shot.launchDirection * Fix64::DegreeToRad;
    const Fix64 sin = Fix64::Sin(direction), depth = landing.z - shot.hitPoint.z;
    // Multiplied by the sine, so that no shot leads to a division by 0.
    const Fix64 aim = shot.hitPoint.x * sin + depth * Fix64::Cos(direction);
    return Fix64::Abs(landing.x) > sideLine &&
           Fix64::Abs(aim) > (sideLine - Margin) * Fix64::Abs(sin);
}

LostBy RVGameStatistics::LostMostBy() const {
    // After fewer points, the player has left the match, and one mistake says little.
    constexpr int FewestPoints = 3;
    if (awayCourtScore <= homeCourtScore || awayCourtScore < FewestPoints) return LostBy::Nothing;
    // Leaves out Chance, the last entry, so two points lost by Late outweigh three lost by Chance.
    // On a tie, the reason that comes first in LostBy is returned.
    const std::span named(lostPoints.begin(), static_cast<std::size_t>(LostBy::Chance));
    const auto most = std::ranges::max_element(named);
    return *most == 0 ? LostBy::Chance : static_cast<LostBy>(most - named.begin());
}

// With scoreMax 5, a score of 5:3 ends the match, 5:4 does not, and 6:4 does. There is no upper
// limit.
void RVGameStatistics::CheckGameFinish() {
    const bool reached = std::max(homeCourtScore, awayCourtScore) >= scoreMax;
    if (!reached || std::abs(homeCourtScore - awayCourtScore) < 2)
        return gameLogic_.SetState(GameState::SINGLE_FINISH);
    isFinish = true;
    isHomeWin = homeCourtScore > awayCourtScore;
    gameLogic_.SetState(GameState::ALL_FINISH);
}
