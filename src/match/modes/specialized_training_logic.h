// The match of a drill: a ball launcher feeds shuttles, and the player scores by hitting them into
// a marked area in the other half. The drill ends after the rally in which its time runs out.
#pragma once

#include "match/rally/game_logic.h"

namespace Configs {
struct SpecializedTrainingConf;
}

class RVSpecializedTrainingLogic : public RVGameLogic {
  public:
    // One of the target areas, which form a grid on the opponent's half of the court. x is the
    // column, z the row.
    struct Cell {
        int x = 0, z = 0;
        friend bool operator==(Cell, Cell) = default;
    };
    struct Area {
        engine::Vector3 size, position;
    };

    template <class... Args>
    explicit RVSpecializedTrainingLogic(const Configs::SpecializedTrainingConf& conf,
                                        Args&&... args)
        : RVGameLogic(std::forward<Args>(args)...), conf(conf) {}

    const Configs::SpecializedTrainingConf& conf;
    Cell target;
    int hitNum = 0;  // the number of shuttles that landed in their target

    // Returns why most shuttles have not scored. Aside: they landed outside the target area.
    // Nothing: all have scored, or the player has left at once.
    LostBy MissedMostBy() const;
    // Returns the position of the current target area, and the size of the mark that shows it.
    Area TargetArea() const;
    // Returns the remaining time in seconds. The time starts to run LeadInFrames after the start.
    float LeftTime() const;
    bool HasFixedTargets() const;  // true: there are four targets in a fixed order
    bool IsWanted(ShotType shotType) const override;  // only these shots can score
    std::optional<Fix64_3> WantedLanding() const override;

    void Tick() override;
    bool IsWaiting() const override { return gameFrame < LeadInFrames; }
    int GetWaiteFrame() const override { return 1; }
    void EnterGame(const ActorInfo& home, const ActorInfo& away, int maxScore) override;
    void FinishSingle(bool isHomeFieldWin, const Fix64_3& downPos, int fallState) override;
    void OnReady() override;

    static constexpr int LeadInFrames = 100;

  private:
    void RandSmashSpecialTargetArea();
    void RandTargetArea();
    // Makes a smash land neither before nor behind the target area. Its direction stays the same.
    // Most smashes would fly over the areas near the net, even after the shortest swipes.
    void CorrectDepth(HitInfo& smash) const;
    int EndFrame() const;

    int randSmashSpecialIndex_ = 0;
};
