// The tasks of lessons.
#pragma once

#include <string>

#include "engine/tasks/life.h"
#include "match/fix/fix64_3.h"
#include "match/modes/guide_config.h"
#include "match/records/shot_type.h"

class RVGameLogic;
struct HitInfo;
namespace Configs {
struct TutorialLevel;
}

// The task of one step. It is notified of the end of every rally.
class GuideBaseTask : public engine::Owner {
  public:
    RVGuideStepConfig config;

    // The progress and the title that the player sees.
    virtual int GetCurProgress() const { return 0; }
    virtual std::string GetTitle() const { return ""; }
    virtual void OnBadmintonFall(const HitInfo& /*lastHit*/, const Fix64_3& /*downPos*/) {}

  protected:
    // Ends the lesson as a win for the player.
    static void EndMatch(RVGameLogic& gameLogic);
};

// Asks the player to win a number of rallies with one type of shot.
class TrainGuideTask : public GuideBaseTask {
  public:
    TrainGuideTask(RVGameLogic& gameLogic, const Configs::TutorialLevel& levelConfig)
        : levelConfig(levelConfig), gameLogic_(gameLogic) {}

    const Configs::TutorialLevel& levelConfig;
    int finishCount = 0;

    void OnStart();
    void OnBadmintonFall(const HitInfo& lastHit, const Fix64_3& downPos) override;
    // Called after a rally that the player has won.
    void CheckProgress(const HitInfo& lastHit);

    ShotType GenTargetShotType() const;
    int GetMaxProgress() const;
    int GetCurProgress() const override { return finishCount; }
    std::string GetTitle() const override;  // for example "Clears 2/5"

  private:
    void OnTaskCompleted();

    RVGameLogic& gameLogic_;
};
