// An area of a battle scene with spectators.
#pragma once

#include <memory>
#include <vector>

#include "engine/scene/component.h"

class AudienceBubbleItem;
class AudienceItem;
class AudienceRegionalManager;

class AudienceRegional : public engine::Component {
  public:
    int id = 1;  // 1 to 3: the columns of AudienceDistribution to use
    engine::Vector3 size;

    // The number of spectators is random in [least, above). They keep the minimum distance as long
    // as there is room.
    struct Population {
        int minCount = 0, endCount = 0;
        float minimumInterval = 0;
        bool hasBubble = false;
    };
    void SetPopulation(AudienceRegionalManager& manager, const Population& population);
    void ClearPopulation(AudienceRegionalManager& manager);

    // Plays an animation for that share of the spectators, but at least one. They are chosen at
    // random. To repeat it, the same spectators start again after each interval, in seconds, until
    // something else is played.
    struct Repeat {
        int times = 1;
        float interval = 0;
    };
    void PlayAnimation(float audienceRatio, const std::string& name) {
        PlayAnimation(audienceRatio, name, {});
    }
    void PlayAnimation(float audienceRatio, const std::string& name, Repeat repeat);
    void StopPlayAnimationLoop() { playing_.reset(); }

    const std::vector<std::shared_ptr<AudienceItem>>& AudienceItems() const {
        return audienceItems_;
    }
    const std::vector<std::shared_ptr<AudienceBubbleItem>>& AudienceBubbleItems() const {
        return audienceBubbleItems_;
    }

    AudienceRegional();
    ~AudienceRegional() override;
    BOOST_DESCRIBE_CLASS(AudienceRegional, (engine::Component), (id, size), (), ())

  private:
    std::vector<engine::Vector3> RandomSeats(int count, float minimumInterval) const;
    std::vector<std::size_t> Choose(float ratio) const;
    void Play(const std::vector<std::size_t>& chosen, const std::string& name) const;

    std::vector<std::shared_ptr<AudienceItem>> audienceItems_;
    std::vector<std::shared_ptr<AudienceBubbleItem>> audienceBubbleItems_;  // above the first ones
    std::unique_ptr<engine::CancellationSource> playing_;
};
