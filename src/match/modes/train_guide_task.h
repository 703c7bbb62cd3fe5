// What lessons ask of the player.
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

// One step. It hears of the end of every rally.
class GuideBaseTask : public engine::Owner {
  public:
    RVGuideStepConfig config;

    // What the player sees of it.
    virtual int GetCurProgress() const { return 0; }
    virtual std::string GetTitle() const { return ""; }
    virtual void OnBadmintonFall(const HitInfo& /*lastHit*/, const Fix64_3& /*downPos*/) {}

  protected:
    // The player can do it now, and has won.
    static void EndMatch(RVGameLogic& gameLogic);
};

// So many rallies, each won with one kind of shot.
class TrainGuideTask : public GuideBaseTask {
  public:
    TrainGuideTask(RVGameLogic& gameLogic, const Configs::TutorialLevel& levelConfig)
        : levelConfig(levelConfig), gameLogic_(gameLogic) {}

    const Configs::TutorialLevel& levelConfig;
    int finishCount = 0;

    void OnStart();
    void OnBadmintonFall(const HitInfo& lastHit, const Fix64_3& downPos) override;
    // After a rally that the player won.
    void CheckProgress(const HitInfo& lastHit);

    ShotType GenTargetShotType() const;
    int GetMaxProgress() const;
    int GetCurProgress() const override { return finishCount; }
    std::string GetTitle() const override;  // "Clears 2/5"

  private:
    void OnTaskCompleted();

    RVGameLogic& gameLogic_;
};
