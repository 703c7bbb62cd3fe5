#include "match/headless/auto_player.h"

#include "match/ai/ai_states.h"
#include "match/rally/game_logic.h"

namespace {

constexpr int FramesBeforeServe = 60;

}  // namespace

float AutoPlayer::Draw(float least, float most) {
    return static_cast<float>(random_.NextInRange(Fix64(least), Fix64(most)));
}

std::optional<MatchCommand> AutoPlayer::Think(const RVGameLogic& logic, int frame) {
    const RVBadmintonLogic& shuttle = logic.badmintonLogic;
    const Actor* me = logic.actorMgr.GetHomeFieldActor();
    if (!me || !me->hitMgr.waitToHit.IsEmpty()) return {};
    MatchCommand command{.frame = frame};

    if (logic.curState == GameState::READY && logic.gameData.isHomeCourtServe) {
        if (serveFrame_ == 0) serveFrame_ = frame + FramesBeforeServe;
        if (frame < serveFrame_) return {};
        serveFrame_ = 0;
        command.shotType = ShotType::Drop_Far;
        command.angle = (me->IsLeftServer() ? 70 : 110) + Draw(-6, 6);
        command.strength = Draw(0.2f, 0.8f);
        return command;
    }

    // It waits until the shuttle falls on its own side.
    if (!logic.IsPlaying() || !me->IsOpponentHitting() || !shuttle.BadmintonIsInField(true) ||
        shuttle.curVelocity.y > 0 || shuttle.predictionPoints.IsEmpty() ||
        AIPlayingAutoHitState::ThinkingBallIsOutBounds(logic, shuttle.GetNextDownPosition()))
        return {};
    const bool smash = me->hitMgr.IsSmashTimingAvaildByBase(shuttle.curPosition);
    const float mood = Draw(0, 1);
    command.shotType = smash && mood < 0.5f ? ShotType::Stand_Smash
                       : mood < 0.8f        ? ShotType::Drop_Far
                                            : ShotType::Drop_Near;
    command.angle = Draw(60, 120);
    command.strength = Draw(0, 1);
    command.swipeTimeType = static_cast<SwipeTimeType>(static_cast<int>(Draw(1, 4)));
    return command;
}
