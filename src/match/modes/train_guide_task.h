// The tasks that the player has to complete in lessons, such as winning five rallies with a drop.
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

// The base class of tasks. It is notified at the end of each rally.
class GuideBaseTask : public engine::Owner {
  public:
    RVGuideStepConfig config;

    // Return the progress and the title that the player sees.
    virtual int GetCurProgress() const { return 0; }
    virtual std::string GetTitle() const { return ""; }
    // Returns whether the player should play this type of shot now.
    virtual bool IsWanted(ShotType) const { return true; }
    virtual void OnBadmintonFall(const HitInfo& /*lastHit*/, const Fix64_3& /*downPos*/) {}

  protected:
    // Ends the match of a lesson. It counts as a victory of the player.
    static void EndMatch(RVGameLogic& gameLogic);
};

// The task of a training floor: the player has to win several rallies with one type of shot.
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
    bool IsWanted(ShotType shotType) const override;
    int GetMaxProgress() const;
    int GetCurProgress() const override { return finishCount; }
    std::string GetTitle() const override;  // for example "Clears 2/5"

  private:
    void OnTaskCompleted();

    RVGameLogic& gameLogic_;
};
