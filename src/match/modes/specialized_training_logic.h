// A drill: a launcher feeds shuttles, and the player scores by hitting them into a marked area of
// the other half. It ends after the rally in which the time runs out.
#pragma once

#include "match/rally/game_logic.h"

namespace Configs {
struct SpecializedTrainingConf;
}

class RVSpecializedTrainingLogic : public RVGameLogic {
  public:
    // The column and row of an area in the grid on the other half.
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
    int hitNum = 0;  // shuttles that landed in their target

    // Returns the position of the target and the size of its mark.
    Area TargetArea() const;
    // Returns the remaining seconds. The time starts after LeadInFrames.
    float LeftTime() const;
    bool HasFixedTargets() const;  // four targets in a fixed order
    // Returns whether a shot of this type can score.
    bool IsWanted(ShotType shotType) const;

    bool IsWaiting() const override { return gameFrame < LeadInFrames; }
    int GetWaiteFrame() const override { return 1; }
    void EnterGame(const ActorInfo& home, const ActorInfo& away, int maxScore) override;
    void FinishSingle(bool isHomeFieldWin, const Fix64_3& downPos, int fallState) override;
    void OnReady() override;

    static constexpr int LeadInFrames = 100;

  private:
    void RandSmashSpecialTargetArea();
    void RandTargetArea();
    int EndFrame() const;

    int randSmashSpecialIndex_ = 0;
};
