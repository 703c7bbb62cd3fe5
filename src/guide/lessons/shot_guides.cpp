// Levels 1, 2, 3 and 5 teach how to serve and return, where to aim, how far to hit, and how to
// smash. When it is time to hit, the match is paused until the player swipes.
#include "config/tables/enums.h"
#include "core/events/match_events.h"
#include "engine/tasks/clock.h"
#include "guide/lessons/lv_guide.h"
#include "match/ai/ai_states.h"
#include "match/player_facts.h"
#include "match/rally/game_logic.h"

namespace {

const std::string Praise = "干得漂亮！";

// The direction in which the player should hit.
enum class ShotDirection { Left, Ahead, Right };

class ShotGuide : public LvGuideBase {
  public:
    using LvGuideBase::LvGuideBase;

    void Install() override {
        Listen(EventsDef::ON_PLAYER_HIT, &ShotGuide::OnPlayerHit);
        Listen(EventsDef::ON_AWAY_HIT_ON_NET, &ShotGuide::OnAwayHitOnNet);
        Listen(EventsDef::ON_SINGLE_FINISH, &ShotGuide::OnSingleFinish);
        Listen(EventsDef::ON_PLAYER_SCORE, &ShotGuide::OnPlayerScore);
        Listen(EventsDef::ON_TRY_HIT, &ShotGuide::OnTryHit);
        Listen(EventsDef::ON_START_BULLET_TIME, &ShotGuide::OnStartBulletTime);
    }

  protected:
    // `score` is the player's score.
    virtual void OnOpponentsShot(int score) = 0;  // shows the hint for the opponent's shot
    virtual void OnOwnShot(const HitInfo& /*hit*/, int /*score*/) {}
    virtual void OnAnswer(int /*score*/) {}  // called when the player swipes to return a shot

    // Returns the direction to the half of the court that the opponent leaves open. If the player
    // stands on the same side as this half, the direction is straight ahead.
    static ShotDirection DirectionToOpenHalf() {
        const Fix64 player = Logic().actorMgr.GetHomeFieldActor()->props.position.x;
        if ((IsOpponentRight() ? -player : player) >= Fix64::Half) return ShotDirection::Ahead;
        return IsOpponentRight() ? ShotDirection::Left : ShotDirection::Right;
    }
    // Shots up to about 7 degrees to the side are straight ahead. From 3 degrees on, they are also
    // shots to this side, because many of them land in the marked half.
    static bool FliesTo(ShotDirection direction, const HitInfo& hit) {
        const Fix64 toRight = hit.velocity.x, forward = hit.velocity.z;
        if (direction == ShotDirection::Ahead) return Fix64::Abs(toRight) * 8 < forward;
        return (direction == ShotDirection::Right ? toRight : -toRight) * 20 > forward;
    }
    // Lets the opponent comment on the direction of the player's shot. There is no comment if the
    // player should have hit straight ahead but did not, because other directions can be as good.
    void CommentOnDirection(const HitInfo& hit, ShotDirection expected) {
        if (FliesTo(expected, hit)) {
            Say(Praise);
        } else if (expected != ShotDirection::Ahead) {
            const auto criticize = [this, expected] {
                Criticize("方向错了");
                // Marks again where the shuttle should have gone, while the player reads this.
                ShowServeAssist(expected == ShotDirection::Right, ServeAssistType::Normal);
            };
            if (!ShotTypeHelper::IsSmash(hit.shotType)) return criticize();
            criticism_ = criticize;
        }
    }
    // Pauses the match if bullet time has already begun. The event for its beginning is sent only
    // once per shot.
    void HoldIfInBulletTime() {
        if (Logic().badmintonLogic.IsInBulletTime()) OnStartBulletTime();
    }
    void Criticize(const std::string& text) {
        wasCriticized_ = true;
        Say(text);
    }

    std::optional<MatchHold> hold_;
    // Comments on how the player follows the current hint. null: there is no comment.
    std::function<void(const HitInfo&)> comment_;

  private:
    void OnAwayHitOnNet() {
        comment_ = nullptr;
        HideServeAssist();  // the opponent may leave the other half open now
        if (IsOpponentsMistake()) return;
        const ShotType swiped = Logic().actorMgr.GetHomeFieldActor()->hitMgr.waitToHit.shotType;
        const bool hasSwipedUp = swiped != ShotType::None && !ShotTypeHelper::IsSmash(swiped);
        const int previousScore = std::exchange(scoreAtLastShot_, Score());
        // The player has seen the hint for this score before, and now swipes without it.
        isHintSkipped_ = previousScore == Score() && hasSwipedUp;
        if (isHintSkipped_) return;
        const bool isFirst = previousScore < 0;
        const float timeToRead = IsTeaching() ? UIInGameTalk::TimeToRead() : 0;
        if (timeToRead <= 0) return Begin(isFirst);
        // The hint or the story will close the opponent's speech bubble. After a fast return, the
        // player has not read it yet.
        hold_ = MatchHold::WithInputBlocked();
        CallAfter(timeToRead, [this, isFirst] {
            hold_.reset();
            Begin(isFirst);
        });
    }
    // Before the first hint, the match waits until the story is over, if there is one.
    void Begin(bool isFirst) {
        const auto explainLater = [this] {
            if (IsOpponentsShot()) Explain();
        };
        if (!isFirst || !StartStory(explainLater)) Explain();
    }
    void Explain() {
        // Cancel a swipe that came before the hint. Otherwise the hint would close too soon. The
        // match waits for the next swipe.
        if (IsTeaching()) Logic().actorMgr.GetHomeFieldActor()->hitMgr.ClearWaitHit();
        OnOpponentsShot(Score());
        explainedAt_ = engine::Clock::UnscaledTime();
        HoldIfInBulletTime();
    }
    // Returns whether the net has stopped the opponent's shot, or it goes out. The rally then ends
    // before the player could read a hint, and the player need not hit.
    static bool IsOpponentsMistake() {
        const RVBadmintonLogic& shuttle = Logic().badmintonLogic;
        return shuttle.curVelocity.z > Fix64::Zero ||
               !Logic().gameData.baseConfig.courtData.venueBounds.Contains(
                   shuttle.GetNextDownPosition());
    }
    void OnPlayerHit(HitInfo hit) {
        const auto criticism = std::exchange(criticism_, nullptr);
        if (!Logic().actorMgr.IsHomeField(hit.hitActorID)) {
            if (criticism) criticism();
            return;
        }
        ClearHints();
        wasCriticized_ = false;
        const auto comment = std::exchange(comment_, nullptr);
        // If the player missed the previous shot, the comment is left from that shot.
        if (comment && hit.shotType != ShotType::Serve) comment(hit);
        OnOwnShot(hit, Score());
    }
    // A shot that was not the expected one may still win the point. After the criticism, praise
    // would contradict it.
    void OnPlayerScore(bool isHomeWin) {
        const bool wasCriticized = std::exchange(wasCriticized_, false);
        const bool wasWrong = std::exchange(criticism_, nullptr) || wasCriticized;
        if (wasWrong && isHomeWin) Say(wasCriticized ? "这样也能得分！" : Praise);
    }
    void OnStartBulletTime() {
        if (hold_ || isHintSkipped_ || !IsTeaching() || IsOpponentsMistake()) return;
        // If the player stands at the net, bullet time can start before the shuttle has crossed it.
        // The net may still stop the shuttle, so the match is not paused yet.
        if (!Logic().badmintonLogic.BadmintonIsInField(true)) return;
        hold_.emplace();
    }
    void OnTryHit() {
        if (!IsOpponentsShot()) return;
        Actor& player = *Logic().actorMgr.GetHomeFieldActor();
        // A swipe that had already begun when the hint appeared does not count, either.
        constexpr double ReactionTime = 0.25;
        if (IsTeaching() && engine::Clock::UnscaledTime() < explainedAt_ + ReactionTime)
            return player.hitMgr.ClearWaitHit();
        // Cancel a tap on the court during the pause. Otherwise the character would run there first
        // and miss the shuttle.
        if (hold_ && player.isManualMoving) player.moveCtrl.StopMoving(true);
        hold_.reset();
        OnAnswer(Score());
    }

    // The player's score when the opponent last hit a shot that could be returned. -1: never.
    int scoreAtLastShot_ = -1;
    double explainedAt_ = -1;     // time of the last hint, in seconds
    bool isHintSkipped_ = false;  // there was no hint for the opponent's last shot
    bool wasCriticized_ = false;  // the player's last shot was criticized
    // Criticizes a smash. Waits for the opponent's return, because the smash may win the point.
    std::function<void()> criticism_;
};

class LvGuide_1 : public ShotGuide {
  public:
    LvGuide_1() : ShotGuide(1) {}

    void Install() override {
        ShotGuide::Install();
        Listen(EventsDef::ON_GAME_STATE_READY, &LvGuide_1::ShowServe);
        Listen(EventsDef::ON_HIT_RESULT_DOWNPOINT, &LvGuide_1::OnDownPoint);
    }
    // In the very first match, there is a hint for every serve.
    bool IsShotTaught(ShotType) const override { return true; }

  private:
    void OnDownPoint() {
        const HitInfo& hit = Logic().badmintonLogic.lastHitInfo;
        if (hit.shotType != ShotType::Serve || !Logic().actorMgr.IsHomeField(hit.hitActorID))
            return;
        const bool isOut = AIPlayingAutoHitState::ThinkingBallIsOutBounds(
            Logic(), Logic().badmintonLogic.GetNextDownPosition());
        Say(isOut ? "再来一次" : Praise);
    }
    void OnOpponentsShot(int score) override {
        if (!IsTeaching()) return;
        UIGuideTips::Show("箭头朝上时，向上滑动即可回球", GuidTipsPosType::Down);
        ShowSwipe(SlideType::Normal);
        if (score < 2) ReportEvent(score + 2, Shown);
    }
    void OnOwnShot(const HitInfo& hit, int score) override {
        if (score > 1) return;
        if (hit.shotType != ShotType::Serve)
            Say("这就对了！");
        else if (score == 0)
            ReportEvent(1, Done);
    }
    void OnAnswer(int score) override { ReportEvent(score == 0 ? 2 : 3, Done); }
};

class LvGuide_2 : public ShotGuide {
  public:
    LvGuide_2() : ShotGuide(2) {}

  private:
    void OnOpponentsShot(int score) override {
        if (!IsTeaching()) return;
        const ShotDirection direction = DirectionToOpenHalf();
        comment_ = [this, direction](const HitInfo& hit) { CommentOnDirection(hit, direction); };
        const char* const text =
            direction == ShotDirection::Ahead ? "向上滑可以将球击至对手的防守薄弱区"
            : direction == ShotDirection::Left ? "向左侧上滑可以将球击至对手的防守薄弱区"
                                               : "向右侧上滑可以将球击至对手的防守薄弱区";
        UIGuideTips::Show(text, GuidTipsPosType::Down);
        ShowSwipe(direction == ShotDirection::Ahead  ? SlideType::Normal
                  : direction == ShotDirection::Left ? SlideType::ServeR
                                                     : SlideType::ServeL);
        ShowServeAssist(!IsOpponentRight(), ServeAssistType::Normal);
        if (score < 2) ReportEvent(score + 1, Shown);
    }
    void OnAnswer(int score) override {
        if (score < 2) ReportEvent(score + 1, Done);
    }
};

class LvGuide_3 : public ShotGuide {
  public:
    LvGuide_3() : ShotGuide(3) {}

  private:
    void OnOpponentsShot(int score) override {
        if (!IsTeaching()) return;
        const bool isShort = score == 0;
        comment_ = [this, isShort](const HitInfo& hit) {
            if ((hit.shotType == ShotType::Drop_Near) == isShort)
                Say(Praise);
            else
                Criticize(isShort ? "少滑一些" : "多滑一些");
        };
        UIGuideTips::Show(isShort ? "短滑 球的落点更近" : "长滑 球的落点更远",
                          GuidTipsPosType::Net);
        const ShotDirection direction = DirectionToOpenHalf();
        if (direction == ShotDirection::Ahead)
            ShowSwipe(isShort ? SlideType::Drop : SlideType::Normal);
        else if (direction == ShotDirection::Left)
            ShowSwipe(isShort ? SlideType::DropNearL : SlideType::DropFarL);
        else
            ShowSwipe(isShort ? SlideType::DropNearR : SlideType::DropFarR);
        ShowServeAssist(!IsOpponentRight(),
                        isShort ? ServeAssistType::HalfNear : ServeAssistType::HalfFar);
        if (score < 2) ReportEvent(score + 1, Shown);
    }
    void OnAnswer(int score) override {
        if (score < 2) ReportEvent(score + 1, Done);
    }
};

class LvGuide_5 : public ShotGuide {
  public:
    LvGuide_5() : ShotGuide(5) {}

    void Install() override {
        ShotGuide::Install();
        Listen(EventsDef::ON_GAME_STATE_READY, &LvGuide_5::ShowServe);
    }
    // Called when the player has swiped upwards although the match waits for a smash. Shows again
    // how to swipe.
    void OnIgnoredSwipe() override {
        ShotGuide::OnIgnoredSwipe();
        if (hold_) ShowSwipe(swipe_);
    }

  private:
    bool IsTeaching() const override {
        return PlayerFacts::Current().IsOpenFunction(Configs::FunctionMark::FunctionMarkSmash);
    }

    void OnOpponentsShot(int score) override {
        if (score < 2)
            ExplainSmash(score == 0);
        else
            ExplainDirection();
        ReportEvent(StepAt(score), Shown);
    }
    void ExplainSmash(bool isFirst) {
        constexpr float SecondsToRead = 2;
        UIGuideTips::Show("球在高度足够时出现光\n圈，向下滑动即可扣杀",
                          isFirst ? GuidTipsPosType::MiddleBall : GuidTipsPosType::Down,
                          GuideTipsMaskParameter{isFirst}, isFirst);
        swipe_ = SlideType::Smash;
        ShowSwipeAfter(SecondsToRead, swipe_);
        if (!isFirst) return;
        hold_ = MatchHold::WithInputBlocked();
        CallAfter(SecondsToRead, [this] {
            UIGuideTips::HideMask();
            hold_.reset();
            HoldIfInBulletTime();
        });
    }
    void ExplainDirection() {
        const ShotDirection direction = DirectionToOpenHalf();
        comment_ = [this, direction](const HitInfo& hit) {
            if (ShotTypeHelper::IsSmash(hit.shotType)) CommentOnDirection(hit, direction);
        };
        // For a smash, the player swipes away from the target, as when drawing a bow. So a swipe to
        // the right sends the shuttle to the left.
        const char* const text =
            direction == ShotDirection::Ahead ? "向下滑可以将球击至对手的防守薄弱区"
            : direction == ShotDirection::Left ? "向右侧下滑可以将球扣杀至对手的防守薄弱区"
                                               : "向左侧下滑可以将球扣杀至对手的防守薄弱区";
        UIGuideTips::Show(text, GuidTipsPosType::Down);
        swipe_ = direction == ShotDirection::Ahead  ? SlideType::Smash
                 : direction == ShotDirection::Left ? SlideType::SmashR
                                                    : SlideType::SmashL;
        ShowSwipe(swipe_);
        ShowServeAssist(!IsOpponentRight(), ServeAssistType::Normal);
    }
    void OnOwnShot(const HitInfo& hit, int score) override {
        if (hit.shotType == ShotType::Serve && score == 0) ReportEvent(1, Done);
        if (!ShotTypeHelper::IsSmash(hit.shotType)) return;
        if (score < 2) Say(Praise);
        ReportEvent(StepAt(score), Done);
    }
    static int StepAt(int score) { return std::min(score, 2) + 2; }

    SlideType swipe_ = SlideType::Smash;  // the swipe that the current hint asks for
};

}  // namespace

std::unique_ptr<LvGuideBase> MakeServeGuide() {
    return std::make_unique<LvGuide_1>();
}
std::unique_ptr<LvGuideBase> MakeDirectionGuide() {
    return std::make_unique<LvGuide_2>();
}
std::unique_ptr<LvGuideBase> MakeLengthGuide() {
    return std::make_unique<LvGuide_3>();
}
std::unique_ptr<LvGuideBase> MakeSmashGuide() {
    return std::make_unique<LvGuide_5>();
}
