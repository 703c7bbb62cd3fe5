// The crowd around the court: fills the regions of a battle scene with spectators, and lets more
// and more of them cheer as the home side wins points. Figures are used again in later matches.
#pragma once

#include <map>

#include "core/pools/object_pool.h"
#include "match_view/crowd/audience_item.h"
#include "match_view/crowd/audience_regional.h"

class AudienceRegionalManager : public engine::Owner {
  public:
    // Idle figures hang, hidden, below that object.
    explicit AudienceRegionalManager(engine::SceneObject& home);

    // Fills the regions below the root of a battle scene, as the two rows of the tables say.
    void InitRegional(const engine::SceneObject& sceneRoot, int distributionId, int bubbleId);
    // Before the scene is unloaded, or its figures go with it.
    void ClearRegional();

    // Nobody cheers any more, or everybody does, so many times.
    void InitBehavior();
    void PlayCheerAllLoop(int loopCount) const;

    // The first eight of a match are all different.
    std::shared_ptr<AudienceItem> GetAudienceItem();
    std::shared_ptr<AudienceBubbleItem> GetAudienceBubbleItem() { return bubbles_.Get(); }
    void ReleaseAudienceItem(std::shared_ptr<AudienceItem> item);
    void ReleaseAudienceBubbleItem(std::shared_ptr<AudienceBubbleItem> item);

    float BehaviorRatio() const { return behaviorRatio_; }  // how many cheer, of 1
    const std::vector<engine::Ref<AudienceRegional>>& Regionals() const { return regionals_; }

  private:
    template <class T>
    using Pool = Core::ObjectPool::ObjectPool<T>;

    void OnPlayerScore(bool isHomeFieldWin);

    engine::Ref<engine::SceneObject> poolRoot_;
    std::map<int, Pool<AudienceItem>> figures_;  // by their number
    Pool<AudienceBubbleItem> bubbles_;
    std::vector<engine::Ref<AudienceRegional>> regionals_;
    int audiencePrefabId_ = 1;  // the next one
    float behaviorRatio_ = 0;
};
