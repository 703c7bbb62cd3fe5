// A drill: a launcher feeds shuttles, and the player scores with each that he lands in a marked
// part of the other half, until the time is up and the rally is over.
#pragma once

#include "match/rally/game_logic.h"

namespace Configs {
struct SpecializedTrainingConf;
}

class RVSpecializedTrainingLogic : public RVGameLogic {
  public:
    // A part of the half behind the net: column and row of a grid.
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
    int hitNum = 0;  // shuttles that met their target

    // Of the target: where it lies and what is marked.
    Area TargetArea() const;
    // Seconds of the drill. They begin to run a moment after its start.
    float LeftTime() const;
    bool HasFixedTargets() const;  // four, that come in turn
    // Whether that shot can score at all.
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
