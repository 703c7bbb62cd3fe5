/*
 * Lends pooled spectators to the areas of a battle scene and lets more of them cheer with each
 * point. InitRegional first takes back the spectators of the previous match, then fills the areas
 * from one table row, starts the idle animation and registers the score listeners; ClearRegional
 * undoes this. Both score events end in CheerMore, which raises behaviorRatio_ and passes it to
 * the areas as the share that cheers. Released items wait below poolRoot_ until they are lent
 * again.
 */
#include "match_view/crowd/audience_regional_manager.h"

#include "config/tables/audience_distribution.h"
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "engine/tasks/log.h"
#include "engine/tasks/random.h"
#include "match/battle_manager.h"

using engine::SceneObject;

namespace {

const std::string Idle = "idle", Cheer = "cheer01";
// The third cheer starts 2 * 1.017 = 2.034 seconds after the first.
constexpr AudienceRegional::Repeat CheerRepeat{3, 1.017f};
constexpr float RatioForPoint = 0.2f;

// Returns how many spectators the table sets for an area. Returns an empty population if the table
// has no columns for it.
AudienceRegional::Population PopulationOf(const Configs::AudienceDistribution& row, int region) {
    using Row = Configs::AudienceDistribution;
    // Pointers to members let one index choose both columns of an area, so the two cannot be mixed
    // up.
    static constexpr struct {
        std::vector<int> Row::*range;
        float Row::*interval;
    } Columns[] = {{&Row::RegionalPopulation1, &Row::MinimumInterval1},
                   {&Row::RegionalPopulation2, &Row::MinimumInterval2},
                   {&Row::RegionalPopulation3, &Row::MinimumInterval3}};
    // This must come before the lookup, because any other id would index outside Columns.
    if (region < 1 || region > 3) return {};
    const auto& [range, interval] = Columns[region - 1];
    // The first two numbers of the column are the limits, and the second is exclusive: {20, 31}
    // gives 20 to 30 spectators. Only area 1 has bubbles.
    return {(row.*range)[0], (row.*range)[1], row.*interval, region == 1};
}

}  // namespace

AudienceRegionalManager::AudienceRegionalManager(SceneObject& home)
    : poolRoot_(&SceneObject::Create("AudienceItemPool", &home)) {
    poolRoot_->SetActive(false);
}

void AudienceRegionalManager::InitRegional(const SceneObject& sceneRoot, int distributionId,
                                           int bubbleId) {
    // This runs before the row is looked up, so an unknown id also leaves no spectators or
    // listeners of an earlier match behind.
    ClearRegional();
    const Configs::AudienceDistribution* row = AudienceDistributionManager::Get(distributionId);
    if (!row)
        return engine::Log::Warning(
            "Crowd", "AudienceDistribution has no row {}: this match has no spectators",
            distributionId);
    engine::Log::Info("Crowd", "Distribution: {},Bubble: {}", distributionId, bubbleId);
    // GetAudienceItem counts up from here across all areas, so this is reset once per match and
    // not once per area.
    audiencePrefabId_ = 1;
    for (AudienceRegional* region : sceneRoot.GetAllInChildren<AudienceRegional>()) {
        region->SetPopulation(*this, PopulationOf(*row, region->id));
        regionals_.emplace_back(region);
    }
    // Must follow the loop, because it reaches the areas through regionals_.
    InitBehavior();
    // Listeners are lost at a logout, so this one is registered again for each match.
    Events().Register(EventsDef::ON_PLAYER_SCORE, this, &AudienceRegionalManager::OnPlayerScore);
    // This event goes straight to CheerMore and so skips the test for drills in OnPlayerScore.
    Events().Register(EventsDef::ON_SPECIALTY_GET_SCORE, this, &AudienceRegionalManager::CheerMore);
}

void AudienceRegionalManager::ClearRegional() {
    // The exchange empties regionals_ before the first area is cleared, so a second call finds no
    // areas. The first InitRegional also comes through here, with no areas and before its
    // listeners are registered.
    for (const auto& region : std::exchange(regionals_, {}))
        if (region) region->ClearPopulation(*this);
    Events().Unregister(EventsDef::ON_PLAYER_SCORE, this, &AudienceRegionalManager::OnPlayerScore);
    Events().Unregister(EventsDef::ON_SPECIALTY_GET_SCORE, this,
                        &AudienceRegionalManager::CheerMore);
}

std::shared_ptr<AudienceItem> AudienceRegionalManager::GetAudienceItem() {
    // With 8 figures, the first eight calls return 1 to 8 and leave the counter at 9. From then on
    // it stays there, and each call draws from 1 to 8.
    const int figure = audiencePrefabId_ <= AudienceItem::Figures
                           ? audiencePrefabId_++
                           : engine::Random::Range(1, AudienceItem::Figures + 1);
    // The figure is captured by value because the pool keeps this function after the call has
    // returned.
    const auto make = [figure] { return std::make_shared<AudienceItem>(figure); };
    // Creates the pool of a figure at its first request. Later calls find that pool, and the new
    // options are dropped.
    return figures_.try_emplace(figure, Pool<AudienceItem>::Options{.make = make})
        .first->second.Get();
}

void AudienceRegionalManager::ReleaseAudienceItem(std::shared_ptr<AudienceItem> item) {
    // The item has to leave the battle scene before it is pooled, or it would be destroyed with
    // the scene.
    item->SetParent(*poolRoot_);
    // The item must come from GetAudienceItem: at() throws if its figure has no pool yet.
    figures_.at(item->Id).Release(std::move(item));
}

void AudienceRegionalManager::ReleaseAudienceBubbleItem(std::shared_ptr<AudienceBubbleItem> item) {
    item->SetParent(*poolRoot_);
    bubbles_.Release(std::move(item));
}

void AudienceRegionalManager::InitBehavior() {
    behaviorRatio_ = 0;
    for (const auto& region : regionals_)
        if (region) region->PlayAnimation(1, Idle);
}

// Leaves behaviorRatio_ alone, so the next point continues from the share reached before.
void AudienceRegionalManager::PlayCheerAllLoop(int loopCount) const {
    for (const auto& region : regionals_)
        if (region) region->PlayAnimation(1, Cheer, {loopCount, CheerRepeat.interval});
}

void AudienceRegionalManager::OnPlayerScore(bool isHomeFieldWin) {
    // In a drill, the player wins each rally in which the shuttle lands inside, but only scores if
    // it hits the target area.
    if (isHomeFieldWin && BattleManager::GetInstance().gameType != GameType::SpecializeTraining)
        CheerMore();
}

void AudienceRegionalManager::CheerMore() {
    engine::Log::Info("Crowd", "[观众动画]玩家得分");
    // The share goes 0.2, 0.4, 0.6 and so on. From the fifth point everyone cheers, and the clamp
    // holds it at 1.
    behaviorRatio_ = engine::Clamp01(behaviorRatio_ + RatioForPoint);
    for (const auto& region : regionals_)
        if (region) region->PlayAnimation(behaviorRatio_, Cheer, CheerRepeat);
}
