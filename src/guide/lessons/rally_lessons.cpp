// The steps of the tutorial in which a coach teaches shots. They decide who serves, show how to
// swipe, count successful shots, and end the match when the player has learned them.
#include "core/analytics_reports.h"
#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "core/events/match_events.h"
#include "engine/tasks/log.h"
#include "guide/lessons/guide_step_task.h"
#include "match/rally/game_logic.h"
#include "match_view/match_hud.h"

namespace {

// Turns the events of a rally into calls that the lessons below answer. Each hit reaches OnHit and
// each landing reaches OnFall, and there the lessons raise finishCount_. A rally that does not
// finish the lesson ends normally and the next one goes on from the same count.
class RallyLesson : public GuideStepTask {
  public:
    using GuideStepTask::GuideStepTask;

    int GetCurProgress() const override { return finishCount_; }
    void OnTaskCompleted() override;
    void OnBadmintonFall(const HitInfo& lastHit, const Fix64_3& downPos) override;

  protected:
    struct Shot {
        HitInfo info;
        bool isPlayers;
    };
    virtual void Begin() = 0;
    virtual void OnHit(const Shot& shot) = 0;
    // Called when the shuttle has landed. isIn is true if it landed inside the opponent's half.
    // Returns whether the lesson is over.
    virtual bool OnFall(const Shot& shot, bool isIn) = 0;

    void Count();
    void Report() const;
    static void Serve(bool isPlayers) {
        Logic().gameData.SetServePlayer(isPlayers, true);
        Logic().gameData.isServeLock = true;
    }
    static void ShowHint(SlideType swipe, const std::string& text);
    static void HideHints();

    // Also serves as the state of the lesson: titles, hints and wanted shots depend on it. A lost
    // rally does not lower it.
    int finishCount_ = 0;

  private:
    void OnStart() override;
    void OnPlayerHit(HitInfo info);
};

void RallyLesson::OnStart() {
    finishCount_ = 0;
    Events().Register(EventsDef::ON_PLAYER_HIT, this, &RallyLesson::OnPlayerHit);
    Logic().statisticsMgr.isForbidden = true;
    Begin();
}

void RallyLesson::OnPlayerHit(HitInfo info) {
    const Shot shot{info, Logic().actorMgr.IsHomeField(info.hitActorID)};
    // The old hint must go before OnHit runs, because OnHit may show a new one that has to stay.
    if (shot.isPlayers) HideHints();
    OnHit(shot);
}

void RallyLesson::OnBadmintonFall(const HitInfo& lastHit, const Fix64_3& downPos) {
    HideHints();
    const CourtData& court = Logic().gameData.baseConfig.courtData;
    // The opponent's half has positive z. A shuttle that lands inside the bounds but on the
    // player's own side, or exactly at z = 0, does not count.
    const bool isIn = court.venueBounds.Contains(downPos) && downPos.z > Fix64::Zero;
    if (OnFall({lastHit, Logic().actorMgr.IsHomeField(lastHit.hitActorID)}, isIn))
        OnTaskCompleted();
    else
        Logic().SetState(GameState::SINGLE_FINISH);
}

// Also reached through RVGuideManager::ForceClose, so finishCount_ may be lower here than after a
// lesson that was played to its end.
void RallyLesson::OnTaskCompleted() {
    GuideStepTask::OnTaskCompleted();
    engine::Log::Info("Guide", "[Guide] complete, finishCount: {}", finishCount_);
    EndMatch(Logic());
}

// The count is raised first, so that listeners and the report already see the new value.
void RallyLesson::Count() {
    ++finishCount_;
    Dispatch(EventsDef::ON_GUIDE_PROGRESS_UPDATE, config.id);
    engine::Log::Info("Guide", "[Guide] finishCount: {}", finishCount_);
    Report();
}

// Packs step and progress into one number: step 3 with a count of 2 gives 302. The steps stay
// distinct as long as the count is below 100.
void RallyLesson::Report() const {
    AnalyticsReports::Current().ReportTovikEvent(
        "player_newbie_guide", {{"guide_id", std::int64_t{finishCount_ + 100 * config.id}}});
}

void RallyLesson::ShowHint(SlideType swipe, const std::string& text) {
    MatchHud& hud = MatchHud::Current();
    hud.ChangeSlideType(swipe, true);
    hud.FadeInServeTips(true);
    hud.ShowGuideTips(text);
}

void RallyLesson::HideHints() {
    MatchHud& hud = MatchHud::Current();
    hud.HideServeTips();
    hud.FadeOutServeTips(true);
    hud.CloseGuideTips();
}

// Teaches how to serve and how to return the shuttle.
class GuideServe : public RallyLesson {
  public:
    using RallyLesson::RallyLesson;
    std::string GetTitle() const override { return finishCount_ == 0 ? "成功发球" : "成功回球"; }
    // Only while the count is 1 does the lesson insist on a smash. Before and after that, any shot
    // will do.
    bool IsWanted(ShotType shot) const override {
        return finishCount_ != 1 || ShotTypeHelper::IsSmash(shot);
    }

  private:
    void Begin() override { ShowHint(SlideType::ServeR, "向上滑动即可发球"); }
    // If the coach hits the shuttle, the player's last shot was successful.
    void OnHit(const Shot& shot) override {
        if (shot.isPlayers) return;
        // The coach has returned the player's serve. The rally goes on with a count of 1, so the
        // player can smash in this same rally.
        if (finishCount_ == 0) {
            Count();
            Serve(false);
        } else if (finishCount_ == 1 && shot.info.shotType != ShotType::Serve) {
            // A serve by the coach only opens a new rally and proves nothing about the player's
            // last shot, so it is not counted.
            Count();
        }
        if (finishCount_ == 1) ShowHint(SlideType::Smash, "球在空中时，向下滑动即可打出扣球");
    }
    bool OnFall(const Shot& shot, bool isIn) override {
        // There are two ways to finish. Either the coach has returned the player's shot (count 2)
        // and the shuttle then lands anywhere, or the count is still 1 and the player's own shot
        // lands in the opponent's half. Both end with a count of 3.
        const bool isReturned = finishCount_ == 2;
        if (!isReturned && !(finishCount_ == 1 && shot.isPlayers && isIn)) return false;
        finishCount_ = 3;
        if (isReturned) Report();
        return true;
    }
};

// Teaches two shots, one after the other.
class ShotLesson : public RallyLesson {
  public:
    struct Part {
        ShotType shot;
        SlideType swipe;
        const char *hint, *title;
    };
    ShotLesson(const RVGuideStepConfig& step, bool isServedByPlayer,
               const std::array<Part, 2>& parts)
        : RallyLesson(step), isServedByPlayer_(isServedByPlayer), parts_(parts) {}

    std::string GetTitle() const override { return parts_[finishCount_ == 0 ? 0 : 1].title; }
    // Compares only whether both shots are smashes. While a drop is asked for, a clear is
    // therefore wanted too, although OnHit and OnFall count nothing but the exact type.
    bool IsWanted(ShotType shot) const override {
        return !Wanted() ||
               ShotTypeHelper::IsSmash(shot) == ShotTypeHelper::IsSmash(Wanted()->shot);
    }

  private:
    // Returns null once both parts are learned, so callers have to check it before they use the
    // part.
    const Part* Wanted() const { return finishCount_ < 2 ? &parts_[finishCount_] : nullptr; }

    void Begin() override { Serve(isServedByPlayer_); }
    void OnHit(const Shot& shot) override {
        if (shot.isPlayers) {
            lastShot_ = shot.info.shotType;
            return;
        }
        // The player's shot counts when the coach manages to return it. lastShot_ survives a lost
        // rally, so without the check for a serve, the coach's next serve would count a shot that
        // had gone out.
        if (Wanted() && lastShot_ == Wanted()->shot && shot.info.shotType != ShotType::Serve)
            Count();
        // Asks for the part again after Count(), so the hint already shows the second shot if the
        // first has just been learned.
        if (const Part* const next = Wanted()) ShowHint(next->swipe, next->hint);
    }
    bool OnFall(const Shot& shot, bool isIn) override {
        // The coach returned the second shot, and the lesson waited for the end of that rally. The
        // count becomes 3 here, whereas a second shot that lands directly ends the lesson with 2.
        if (finishCount_ == 2) {
            Count();
            return true;
        }
        if (!Wanted() || !shot.isPlayers || !isIn || shot.info.shotType != Wanted()->shot)
            return false;
        Count();
        return finishCount_ == 2;
    }

    const bool isServedByPlayer_;
    const std::array<Part, 2> parts_;
    ShotType lastShot_ = ShotType::None;  // the player's last shot
};

// The very first lesson: the player has to hit the shuttle twice.
class Guide_90 : public RallyLesson {
  public:
    using RallyLesson::RallyLesson;
    std::string GetTitle() const override {
        return finishCount_ == 0 ? "成功回球" : "打出空中扣杀";
    }
    // Wants a shot that is not a smash first, and a smash after the first hit.
    bool IsWanted(ShotType shot) const override {
        return ShotTypeHelper::IsSmash(shot) == (finishCount_ > 0);
    }

  private:
    void Begin() override {
        Events().Register(EventsDef::ON_AWAY_HIT_ON_NET, this, &Guide_90::OnAwayHitOnNet);
        Serve(false);
    }
    void OnAwayHitOnNet() {
        if (finishCount_ == 0) ShowHint(SlideType::Normal, "球在空中时，向上划动即可回球");
        if (finishCount_ == 1) ShowHint(SlideType::Smash, "恰当时机向下长划，打出空中扣杀");
    }
    // Unlike in the other lessons, a hit counts at once, whatever its type and wherever it lands.
    // Further hits in the rally are ignored after the second.
    void OnHit(const Shot& shot) override {
        if (!shot.isPlayers || finishCount_ > 1) return;
        Count();
        Serve(false);
    }
    // The lesson ends only when the shuttle lands after the second hit. If the rally ends after
    // just one, the opponent becomes a coach for the next rally.
    bool OnFall(const Shot&, bool) override {
        if (finishCount_ == 1) Logic().actorMgr.GetAwayFieldActor()->isCoach = true;
        return finishCount_ == 2;
    }
};

}  // namespace

// Returns null for steps that are not rally lessons. RVGuideManager::LoadGuide then creates a tip
// step instead.
std::shared_ptr<GuideStepTask> MakeRallyLesson(const RVGuideStepConfig& step) {
    constexpr const char* Jump = "恰当时机向下长划，打出空中扣球";
    constexpr ShotLesson::Part Clear{ShotType::Drop_Far, SlideType::Normal, "向上长划打出高远球",
                                     "打出高远球"};
    constexpr ShotLesson::Part Drop{ShotType::Drop_Near, SlideType::Drop, "向上短划打出吊球",
                                    "打出吊球"};
    constexpr ShotLesson::Part Smash{ShotType::Fly_Smash, SlideType::Smash, Jump, "打出空中扣球"};
    switch (step.stepType) {
        case GuideStepType::Serve:
            return std::make_shared<GuideServe>(step);
        case GuideStepType::Guide_2:
            return std::make_shared<ShotLesson>(step, false, std::array{Clear, Drop});
        case GuideStepType::Guide_3:
            // The same part twice means that the player has to succeed with two smashes.
            return std::make_shared<ShotLesson>(step, true, std::array{Smash, Smash});
        case GuideStepType::Guide_90:
            return std::make_shared<Guide_90>(step);
        default:
            return nullptr;
    }
}
