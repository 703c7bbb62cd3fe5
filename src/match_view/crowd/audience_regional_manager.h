// The audience around the court: fills the areas of a battle scene with spectators. When the player
// scores, some of them cheer, and with each point their number grows. The spectators are reused in
// later matches.
#pragma once

#include <map>

#include "core/pools/object_pool.h"
#include "match_view/crowd/audience_item.h"
#include "match_view/crowd/audience_regional.h"

class AudienceRegionalManager : public engine::Owner {
  public:
    // `home` becomes the parent of unused spectators, which are hidden.
    explicit AudienceRegionalManager(engine::SceneObject& home);

    // Fills the areas below the root of a battle scene with spectators. distributionId is a row of
    // the table AudienceDistribution. bubbleId is only logged.
    void InitRegional(const engine::SceneObject& sceneRoot, int distributionId, int bubbleId);
    // Moves all spectators back into the pool. Call this before the scene is unloaded, because they
    // would be destroyed with it.
    void ClearRegional();

    // Makes all spectators play their idle animation.
    void InitBehavior();
    // Makes all spectators cheer this many times.
    void PlayCheerAllLoop(int loopCount) const;

    // Returns an unused spectator, or a new one. The first eight spectators of a match all look
    // different.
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
    void CheerMore();  // makes some spectators cheer, and more of them each time

    engine::Ref<engine::SceneObject> poolRoot_;
    std::map<int, Pool<AudienceItem>> figures_;  // unused spectators, by AudienceItem::Id
    Pool<AudienceBubbleItem> bubbles_;
    std::vector<engine::Ref<AudienceRegional>> regionals_;
    // The figure of the next spectator. The first 8 spectators all look different; after them, the
    // figures are chosen at random.
    int audiencePrefabId_ = 1;
    float behaviorRatio_ = 0;
};
