/*
 * In each frame UpdateTime() asks the home player's swipe timing which swipe is due, lets Show()
 * switch the nodes, and then sizes and places the marks. The smash ring is scaled here, through
 * the phases in GetScale(), while the other ring plays an animation clip. OpenCircle() is the only
 * way back to the phase Waiting, so the smash ring can't start again from its full size without
 * it. DoFlySmashEffect() borrows the image of the smash ring for a short burst.
 */
#include "match_view/hud/ui_smash_tips.h"

#include "engine/anim/tween_values.h"
#include "engine/scene/component_type.h"
#include "match/rally/game_logic.h"
#include "match_view/hud/hud_place.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/rv_game_view.h"

COMPONENT(UISmashTips);

void UISmashTips::OpenCircle(bool isOpen) {
    isOpenCircle_ = isOpen;
    phase_ = Phase::Waiting;
    if (!isOpen) Show(SwipeMark::None, false, false);
}

void UISmashTips::Show(SwipeMark ring, bool isDownShown, bool isUpShown) {
    // Has to be read before the ring is switched, because the other ring takes over its size if it
    // follows directly.
    const bool wasSmash = circle && circle->Object().ActiveSelf();
    if (circle) circle->Object().SetActive(ring == SwipeMark::Down);
    if (downArrow) downArrow->Object().SetActive(isDownShown);
    if (upMark) upMark->Object().SetActive(isUpShown);
    if (!upRing) return;
    const bool wasUp = upRing->Object().ActiveSelf();
    upRing->Object().SetActive(ring == SwipeMark::Up);
    const RVGameView* const view = RVGameScene::CurView();
    // The clip is started only in the frame in which the ring appears. Otherwise each frame would
    // start it again.
    if (ring != SwipeMark::Up || wasUp || !view) return;
    const SwipeTiming& timing = view->gameLogic.actorMgr.GetHomeFieldActor()->swipeTiming;
    // The part of the clip to skip. If RingSeconds() is half of LongestRingSeconds, this is 0.5
    // and the clip starts halfway.
    float closed = 1 - static_cast<float>(timing.RingSeconds() / SwipeTiming::LongestRingSeconds);
    if (circle && wasSmash) {
        // Continues with the size of the smash ring. The clip begins with FirstScale and ends with
        // minCircleScale.
        constexpr float FirstScale = 1.5f;
        const float scale = circle->Transform().LocalScale().x;
        // With a minCircleScale of 0.6, a smash ring of size 1.05 gives (1.5 - 1.05) / 0.9 = 0.5.
        // The larger value wins, so the ring continues from the state that is further closed.
        closed =
            std::max(closed, engine::Clamp01((FirstScale - scale) / (FirstScale - minCircleScale)));
    }
    if (closed > 0) upRing->Play("CloseIn", closed);
}

void UISmashTips::ScaleUpArrow(bool isSmashRingLit, float time) {
    if (!upArrow) return;
    constexpr float Smallest = 0.75f, GrowthPerSecond = 2;
    const float grown = upArrow->Transform().LocalScale().x + GrowthPerSecond * time;
    // From 0.75 the arrow needs 0.125 seconds to grow to its full size.
    const float scale = isSmashRingLit ? Smallest : std::min(grown, 1.0f);
    upArrow->Transform().SetLocalScale({scale, scale, 1});
}

void UISmashTips::UpdateTime(float time) {
    const RVGameView* const view = RVGameScene::CurView();
    if (!isOpenCircle_ || !circle || !view) return;
    const RVBadmintonLogic& shuttle = view->gameLogic.badmintonLogic;
    if (shuttle.predictionPoints.IsEmpty()) return;

    const HitBaseParamConfig& config = view->gameLogic.gameData.baseConfig.hitBaseParamConfig;
    const Actor* const player = view->gameLogic.actorMgr.GetHomeFieldActor();
    SwipeMark mark = player ? player->swipeTiming.Mark() : SwipeMark::None;
    bool isUpShown = player && player->swipeTiming.IsTimeForClear();
    // If a shuttle can only just be smashed, the smash ring is dark in every second logic frame of
    // bullet time, and the arrow up appears earlier while it is dark. Both would flicker.
    constexpr float LongestGap = 0.05f;
    darkTime_ = mark == SwipeMark::Down ? 0 : darkTime_ + time;
    // A gap of 0.02 seconds is bridged as if the ring were still lit, but from 0.05 seconds on the
    // ring is really over. As darkTime_ starts at 1, nothing is bridged before the ring has been
    // lit for the first time.
    if (darkTime_ > 0 && darkTime_ < LongestGap && shuttle.IsInBulletTime()) {
        mark = SwipeMark::Down;
        // In a bridged gap the mark may stay or vanish, but not appear.
        isUpShown = isUpShown && upMark && upMark->Object().ActiveSelf();
    }
    const bool hasSwiped = player && !player->hitMgr.waitToHit.IsEmpty();
    Show(mark, mark == SwipeMark::Down && !hasSwiped, isUpShown);
    ScaleUpArrow(mark == SwipeMark::Down, time);
    const engine::Vector3 position = view->badmintonView.GetPosition();
    for (const auto& node : {downArrow, upMark})
        if (node) PutOnHud(*node, position);
    if (mark != SwipeMark::Down) return;

    if (downArrow) {
        // An angle of 90 degrees leaves the arrow unrotated, and 100 turns it by 10.
        const float lean = static_cast<float>(player->swipeTiming.SmashAngle()) - 90;
        downArrow->Transform().SetLocalEuler({0, 0, lean});
    }
    const bool canFly = player->actorInfo.HasSkillEffectType(SkillEffectType::FlySmash);
    const float best = canFly ? static_cast<float>(config.minFlySmashHeight)
                              : static_cast<float>(config.minSmashHeight) + 0.2f;
    // Has to come before GetScale(), so that the new phase already counts in this frame.
    if (isUpShown) StayClosed();
    const float scale = GetScale(position.y > best, shuttle.lastHitInfo.IsBadShot(), time);
    circle->color = flySmashColor;
    circle->Transform().SetLocalScale({scale, scale, scale});
    PutOnHud(circle->Rectangle(), position);
}

// In the phase ClosingIn, curTime_ is kept and the ring goes on closing without a jump. Example
// for Opening, with the default sizes and times: after 0.1 of 0.3 seconds the size is 0.83.
// curTime_ becomes 0.3 * 2/3 = 0.2, and closing for 0.2 seconds also gives 0.83.
void UISmashTips::StayClosed() {
    if (phase_ == Phase::Waiting) curTime_ = 0;
    if (phase_ == Phase::Opening)  // closes from the size that it has now
        curTime_ = total2MinTime * (1 - engine::Clamp01(curTime_ / total2MaxTime));
    phase_ = Phase::StayingClosed;
}

float UISmashTips::GetScale(bool isAbove, bool isBadShot, float time) {
    // Shows the closed ring at once, and leaves the phase and its time untouched.
    if (isBadShot) return minCircleScale;
    // The ring starts to close when the shuttle is above the limit, and opens when it is no longer
    // above it. Opening never leads back to ClosingIn, and StayingClosed ignores the height.
    if (phase_ == Phase::Waiting ? isAbove : phase_ == Phase::ClosingIn && !isAbove) {
        phase_ = phase_ == Phase::Waiting ? Phase::ClosingIn : Phase::Opening;
        curTime_ = 0;
    }
    // Takes the time before this frame is added, so a new phase starts exactly at its first size.
    const float passed = std::exchange(curTime_, curTime_ + time);
    switch (phase_) {
        case Phase::ClosingIn:
        case Phase::StayingClosed:
            return engine::Lerp(maxCircleScale, minCircleScale,
                                engine::Clamp01(passed / total2MinTime));
        case Phase::Opening:
            return engine::Lerp(minCircleScale, maxCircleScale,
                                engine::Clamp01(passed / total2MaxTime));
        default:
            return maxCircleScale;
    }
}

void UISmashTips::DoFlySmashEffect() {
    if (!circle) return;
    circle->Object().SetActive(true);
    circle->overrideSprite = burst;
    // Ends tweens that still run on this node, before the values that they could change are set.
    engine::KillTweens(&circle->Object());
    circle->Transform().SetLocalScale({0.5f, 0.5f, 0.5f});
    circle->color.a = 1;
    // The ring grows for 0.1 seconds, then shrinks and fades together. The fade is the longer of
    // the two, so the last step comes after about 0.25 seconds.
    engine::Sequence(circle)
        .Append(TweenScale(circle, 2.5f, 0.1f))
        .Append(TweenScale(circle, 0.24f, 0.1f))
        .Join(TweenAlpha(circle, 0, 0.15f))
        .Call([this] {
            // Gives the image back in the state that the smash ring needs: hidden, with its own
            // sprite and opaque.
            circle->Object().SetActive(false);
            circle->overrideSprite = nullptr;
            circle->color.a = 1;
        });
}
