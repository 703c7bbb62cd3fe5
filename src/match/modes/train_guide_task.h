// What lessons ask of the player.
#pragma once

#include <string>

#include "engine/tasks/life.h"
#include "match/fix/fix64_3.h"
#include "match/records/shot_type.h"

class RVGameLogic;
struct HitInfo;
namespace Configs {
struct TutorialLevel;
}

// One step. It hears of the end of every rally.
class GuideBaseTask : public engine::Owner {
  public:
    virtual void OnBadmintonFall(const HitInfo& /*lastHit*/, const Fix64_3& /*downPos*/) {}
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
    std::string GetTitle() const;  // "Clears 2/5"

  private:
    void OnTaskCompleted();

    RVGameLogic& gameLogic_;
};
