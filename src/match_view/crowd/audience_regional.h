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
    int id = 1;  // 1 to 3: selects the columns of the table AudienceDistribution
    engine::Vector3 size;

    // How many spectators are in the area: a random number in [minCount, endCount). They keep the
    // minimum distance if there is enough room.
    struct Population {
        int minCount = 0, endCount = 0;
        float minimumInterval = 0;
        bool hasBubble = false;
    };
    void SetPopulation(AudienceRegionalManager& manager, const Population& population);
    void ClearPopulation(AudienceRegionalManager& manager);

    // How often an animation is played, and the seconds from one start to the next.
    struct Repeat {
        int times = 1;
        float interval = 0;
    };
    // Play an animation for a share of the spectators, but at least for one. These spectators are
    // chosen at random. The next call ends any remaining repetitions.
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
    // Each bubble belongs to the spectator with the same index. There may be fewer bubbles than
    // spectators.
    std::vector<std::shared_ptr<AudienceBubbleItem>> audienceBubbleItems_;
    std::unique_ptr<engine::CancellationSource> playing_;
};
