// The steps of the tutorial that explain something or count shots while the match goes on.
#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "guide/lessons/guide_step_task.h"
#include "match/rally/game_logic.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/rv_game_view.h"
#include "ui/panels/guide.h"

namespace {

// Shows a tip. A tap sends the event that ends this step.
class GuideTipTask : public GuideStepTask {
  public:
    using GuideStepTask::GuideStepTask;

  protected:
    void OnStart() override {
        UIGuide::ShowStep(std::string(config.tipTitle), std::string(config.tipContent));
    }
};

// Shows a tip before a serve, and marks the area where the shuttle should land.
class GuideServeTask : public GuideTipTask {
  public:
    using GuideTipTask::GuideTipTask;

    void OnTaskCompleted() override {
        GuideTipTask::OnTaskCompleted();
        SetExplaining(false);
        if (RVGameScene* const scene = RVGameScene::GetInstance()) scene->HideServeAssist();
    }

  private:
    void OnStart() override {
        GuideTipTask::OnStart();
        SetExplaining(true);
        const Fix64Bounds* const zone =
            BadmintonViewConfig::GuideBadmintonFallPosition(config.intParam);
        RVGameScene* const scene = RVGameScene::GetInstance();
        if (!zone || !scene) return;
        engine::Vector3 size(zone->Size());
        size.y = 0.1f;
        scene->ShowServeAssist(size, engine::Vector3(zone->Center()));
    }
    // During the explanation, no points are counted and no serve is possible.
    static void SetExplaining(bool isExplaining) {
        Logic().statisticsMgr.isForbidden = Logic().gameData.isServeLock = isExplaining;
        if (RVGameView* const view = RVGameScene::CurView())
            view->badmintonView.isShowScoreUpdate = !isExplaining;
    }
};

// Counts the player's successful shots, and ends the step when there are enough. Subclasses decide
// which shots are successful: those into an area, or those of one type.
class ShotCounter : public GuideStepTask {
  public:
    using GuideStepTask::GuideStepTask;
    int GetCurProgress() const override { return finishCount_; }

    void OnBadmintonFall(const HitInfo& lastHit, const Fix64_3& downPos) override {
        if (!Logic().actorMgr.IsHomeField(lastHit.hitActorID) || !Counts(lastHit, downPos)) return;
        ++finishCount_;
        Dispatch(EventsDef::ON_GUIDE_PROGRESS_UPDATE, config.id);
        if (finishCount_ >= config.intParam2) OnTaskCompleted();
    }

  private:
    void OnStart() override { finishCount_ = 0; }
    virtual bool Counts(const HitInfo& lastHit, const Fix64_3& downPos) const = 0;

    int finishCount_ = 0;
};

class GuideShotToTarget : public ShotCounter {
  public:
    using ShotCounter::ShotCounter;

  private:
    bool Counts(const HitInfo&, const Fix64_3& downPos) const override {
        const Fix64Bounds* const zone =
            BadmintonViewConfig::GuideBadmintonFallPosition(config.intParam);
        return zone && zone->Contains(downPos.ProjectXZ());
    }
};

class GuideShotByType : public ShotCounter {
  public:
    using ShotCounter::ShotCounter;

  private:
    bool Counts(const HitInfo& lastHit, const Fix64_3&) const override {
        return static_cast<int>(lastHit.shotType) == config.intParam;
    }
};

}  // namespace

std::shared_ptr<GuideStepTask> MakeTipStep(const RVGuideStepConfig& step) {
    switch (step.stepType) {
        case GuideStepType::ServeTip:
            return std::make_shared<GuideServeTask>(step);
        case GuideStepType::Shot2Target:
            return std::make_shared<GuideShotToTarget>(step);
        case GuideStepType::ShotType:
            return std::make_shared<GuideShotByType>(step);
        default:
            return std::make_shared<GuideTipTask>(step);
    }
}
