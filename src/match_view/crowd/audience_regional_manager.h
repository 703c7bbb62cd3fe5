// The audience around the court: fills the areas of a battle scene with spectators. More and more
// of them cheer as the home player wins points. They are reused in later matches.
#pragma once

#include <map>

#include "core/pools/object_pool.h"
#include "match_view/crowd/audience_item.h"
#include "match_view/crowd/audience_regional.h"

class AudienceRegionalManager : public engine::Owner {
  public:
    // Unused spectators are kept below this node, hidden.
    explicit AudienceRegionalManager(engine::SceneObject& home);

    // Fills the areas below the root of a battle scene, by a row of AudienceDistribution. The
    // bubbleId is only logged.
    void InitRegional(const engine::SceneObject& sceneRoot, int distributionId, int bubbleId);
    // Call this before the scene is unloaded, or the spectators are destroyed with it.
    void ClearRegional();

    // Make all spectators idle, or let them cheer that many times.
    void InitBehavior();
    void PlayCheerAllLoop(int loopCount) const;

    // The first eight spectators of a match all look different.
    std::shared_ptr<AudienceItem> GetAudienceItem();
    std::shared_ptr<AudienceBubbleItem> GetAudienceBubbleItem() { return bubbles_.Get(); }
    void ReleaseAudienceItem(std::shared_ptr<AudienceItem> item);
    void ReleaseAudienceBubbleItem(std::shared_ptr<AudienceBubbleItem> item);

    float BehaviorRatio() const { return behaviorRatio_; }  // share of cheering spectators, 0 to 1
    const std::vector<engine::Ref<AudienceRegional>>& Regionals() const { return regionals_; }

  private:
    template <class T>
    using Pool = Core::ObjectPool::ObjectPool<T>;

    void OnPlayerScore(bool isHomeFieldWin);

    engine::Ref<engine::SceneObject> poolRoot_;
    std::map<int, Pool<AudienceItem>> figures_;  // by AudienceItem::Id
    Pool<AudienceBubbleItem> bubbles_;
    std::vector<engine::Ref<AudienceRegional>> regionals_;
    int audiencePrefabId_ = 1;  // the next one
    float behaviorRatio_ = 0;
};
