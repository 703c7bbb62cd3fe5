/*
 * Adds a bonus to a robot's shot weights that grows with its hits in the rally. OnReady() has to
 * run first, because it chooses the table of bonuses; until then, WashWeight() changes nothing.
 */
#include "match/ai/ai_numerical_correction.h"

#include "match/actors/actor.h"
#include "match/rally/game_logic.h"

void AINumericalCorrection::OnReady() {
    curHitCount = 0;
    const RVGameStatistics& statistics = gameLogic_.statisticsMgr;
    const AIHitConfig& config = gameLogic_.gameData.baseConfig.aiHitConfig;
    const bool trails =
        statistics.GetCurScore(actor_.isHomeCourt) < statistics.GetCurScore(!actor_.isHomeCourt);
    // At equal scores, the robot uses attackAddWeight.
    useAddRate_ = trails ? &config.defAddWeight : &config.attackAddWeight;
}

std::span<ShotWeight> AINumericalCorrection::WashWeight(std::span<ShotWeight> weights) const {
    if (!useAddRate_) return weights;
    // With a weight of 10, a rate of 2 and 3 hits, the result is 16.
    for (ShotWeight& weight : weights)
        if (const auto rate = useAddRate_->find(weight.shotType); rate != useAddRate_->end())
            weight.weight += rate->second * curHitCount;
    return weights;
}
