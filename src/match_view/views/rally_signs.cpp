#include "match_view/views/rally_signs.h"

#include "core/events/match_events.h"
#include "match/flight/flight_prediction.h"
#include "match/match_guide.h"
#include "match/rally/game_logic.h"
#include "match_view/match_hud.h"

namespace {

// For this many logic frames, a sign about a hit does not replace a sign about a wrong swipe.
constexpr int FramesToRead = 25;
// For how many seconds a sign explains why a point is lost or does not count. Except in drills, the
// next serve follows later.
constexpr float LostPointSeconds = 2;
// A clear that stays below this height, in metres, is called flat. The receiver can hardly ever
// smash a flat clear, but nearly every other one.
constexpr Fix64 FlatClear{2.4f};

// Returns whether signs explain swipes at the wrong time. In the first levels, the guides do this.
bool AreMistakesExplained() {
    const MatchGuide& guide = MatchGuide::Current();
    return guide.IsTimingTaught() || !guide.GuideAwayScoreIsAdd();
}

}  // namespace

ShowImgType SignOf(LostBy mistake) {
    switch (mistake) {
        case LostBy::Nothing:
        case LostBy::Chance:
            break;
        case LostBy::Serve:
            return ShowImgType::ServeMiss;
        case LostBy::NoSwipe:
            return ShowImgType::NoSwipe;
        case LostBy::Late:
            return ShowImgType::TooLate;
        case LostBy::Early:
            return ShowImgType::TooEarly;
        case LostBy::EarlySmash:
            return ShowImgType::EarlySmash;
        case LostBy::LowSmash:
            return ShowImgType::TooLow;
        case LostBy::MissedSmash:
            return ShowImgType::MissedSmash;
        case LostBy::Aside:
            return ShowImgType::Aside;
        case LostBy::Long:
            return ShowImgType::Long;
        case LostBy::SlightlyEarly:
            return ShowImgType::SlightlyEarly;
        case LostBy::Exhausted:
            return ShowImgType::Exhausted;
    }
    return ShowImgType::Bad;
}

RallySigns::RallySigns(RVGameLogic& logic) : logic_(logic) {
    logic.Dispatcher().Register(EventsDef::ON_SWIPE_FAIL, this, &RallySigns::OnSwipeFail);
}

void RallySigns::OnReady() {
    lastTipFrame_ = {};
    isMistakeExplained_ = isWrongDirection_ = false;
}

void RallySigns::OnSwipe(ShotType shot) {
    // All shots count in ordinary matches. A swipe has no effect after the rally, after the
    // player's own shot, or while the character stumbles.
    if (logic_.gameType == GameType::Normal || !logic_.IsPlaying()) return;
    const Actor& player = *logic_.actorMgr.GetHomeFieldActor();
    if (!player.IsOpponentHitting() || player.IsInAction()) return;
    const bool isSmash = ShotTypeHelper::IsSmash(shot);
    isWrongDirection_ = !logic_.IsWanted(shot) && isSmash != logic_.IsWanted(ShotType::Stand_Smash);
    if (isWrongDirection_)
        MatchHud::Current().AddActorTip(
            isSmash ? ShowImgType::WrongDirection : ShowImgType::MissedSmash, player.id,
            LostPointSeconds);
}

void RallySigns::OnSwipeFail(LostBy mistake) {
    const Actor& player = *logic_.actorMgr.GetHomeFieldActor();
    // Except in the first levels, the smash ring stays dark after a mistake, so most further
    // smashes at this shuttle fail. The first sign explains why.
    if (isWrongDirection_ || (isMistakeExplained_ && player.swipeTiming.willHitBadly)) return;
    lastTipFrame_ = logic_.gameFrame;
    isMistakeExplained_ = true;
    MatchHud::Current().AddActorTip(SignOf(mistake), player.id,
                                    logic_.IsPlaying() ? 1 : LostPointSeconds);
}

void RallySigns::OnHit(const HitInfo& hitInfo) {
    const Actor* const hitter = logic_.actorMgr.GetActor(hitInfo.hitActorID);
    // OnSwipeFail() may have just shown a sign that explains why this shot is bad. Don't replace
    // this sign: the player would think that the new one is about the latest swipe.
    const std::optional<int> lastTipFrame = std::exchange(lastTipFrame_, {});
    const bool isPlayers = hitter && hitter->isPlayerControl;
    if (!isPlayers) isMistakeExplained_ = isWrongDirection_ = false;
    if (isWrongDirection_) return;
    if (isPlayers && lastTipFrame && logic_.gameFrame - *lastTipFrame < FramesToRead) return;
    const LostBy mistake = logic_.statisticsMgr.Mistake();
    if (isPlayers && hitInfo.IsBadShot() &&
        (mistake == LostBy::Exhausted || AreMistakesExplained())) {
        isMistakeExplained_ = true;
        return MatchHud::Current().AddActorTip(lastTipFrame ? ShowImgType::Bad : SignOf(mistake),
                                               hitter->id, 1);
    }
    ShowShotName(hitInfo);
}

void RallySigns::ShowShotName(const HitInfo& hitInfo) const {
    const Actor* const hitter = logic_.actorMgr.GetActor(hitInfo.hitActorID);
    ShotType type = ShotTypeHelper::GetBaseShotType(hitInfo.shotType);
    // In the lesson on smashes, the opponent's smashes are turned into high, slow shots. Show the
    // name of such a shot.
    if (hitter && !hitter->isHomeCourt && MatchGuide::Current().IsInGuide_5() &&
        ShotTypeHelper::IsSmash(type))
        type = ShotType::Drop_Far;
    // Some opponents aim drops at the player's back line. These are high and deep, so players would
    // not call them drops.
    const BadmintonBaseConfig& config = logic_.gameData.baseConfig;
    if (hitter && hitter->IsRobot() && type == ShotType::Drop_Near &&
        config.GetHalfCourtRowColumn(PredictLanding(config, hitInfo)).row == 0)
        type = ShotType::Drop_Far;
    // Lessons and drills on clears also count flat ones.
    if (type == ShotType::Drop_Far && logic_.gameType == GameType::Normal &&
        PredictGreatestHeight(config, hitInfo) < FlatClear)
        return MatchHud::Current().AddActorTip(ShowImgType::Flat, hitInfo.hitActorID, 1);
    MatchHud::Current().AddActorHitTip(type, hitInfo.hitActorID, 1);
}

void RallySigns::OnFallNet() {
    MatchHud::Current().AddBadmintonTip(ShowImgType::FallNet, 1);
}

void RallySigns::OnSingleFinish(const FinishState& finishState) {
    ShowLanding(finishState);
    ShowMistake(finishState);
}

void RallySigns::ShowLanding(const FinishState& finishState) const {
    const Fix64_3& position = logic_.badmintonLogic.curPosition;
    const bool inCourt = logic_.gameData.baseConfig.courtData.venueBounds.Contains(position);
    const bool hasHitNet = finishState.endReason == EndReasonType::SelfNet ||
                           finishState.endReason == EndReasonType::OpponentNet;
    if (finishState.lastShotType == ShotType::Serve &&
        finishState.isHomeFieldHit != finishState.isHomeFieldWin)
        MatchHud::Current().AddBadmintonTip(ShowImgType::ServeMiss, 1);
    else if (!inCourt)
        MatchHud::Current().AddBadmintonTip(ShowImgType::OutBouds, 1);
    else if (!hasHitNet && !BadmintonViewConfig::forbiddenShowTipBounds.Contains(position))
        MatchHud::Current().AddBadmintonTip(ShowImgType::InBounds, 1);
}

// Says that the opponent has missed the shuttle, or which mistake of the player has lost the point.
void RallySigns::ShowMistake(const FinishState& finishState) const {
    const Actor* const player = logic_.actorMgr.GetHomeFieldActor();
    const Actor* const opponent = logic_.actorMgr.GetAwayFieldActor();
    if (opponent && logic_.gameType == GameType::Normal && finishState.isHomeFieldHit &&
        finishState.isHomeFieldWin)
        MatchHud::Current().AddActorTip(ShowImgType::Missed, opponent->id, LostPointSeconds);
    const LostBy mistake = finishState.lostBy;
    // Serves have a sign at the shuttle.
    if (!player || isWrongDirection_ || mistake == LostBy::Nothing || mistake == LostBy::Serve ||
        mistake == LostBy::Chance)
        return;
    // Lessons and the guides of the first levels give hints of their own, except on late swipes.
    const bool isLesson = logic_.statisticsMgr.isForbidden;
    const bool isLate = mistake == LostBy::Late || (mistake == LostBy::NoSwipe && !isLesson);
    if ((isLesson || !AreMistakesExplained()) && (isMistakeExplained_ || !isLate)) return;
    MatchHud::Current().AddActorTip(SignOf(mistake), player->id, LostPointSeconds);
}

bool RallySigns::IsSwipeTooLate() const {
    const Actor* const player = logic_.actorMgr.GetHomeFieldActor();
    return player && !player->hitMgr.waitToHit.IsEmpty();
}
