// A part of a battle scene where the crowd sits, and who sits there.
#pragma once

#include <memory>
#include <vector>

#include "engine/scene/component.h"

class AudienceBubbleItem;
class AudienceItem;
class AudienceRegionalManager;

class AudienceRegional : public engine::Component {
  public:
    int id = 1;  // 1 to 3, by which the crowd's size is looked up
    engine::Vector3 size;

    // So many spectators: the least, and the most plus one. As long as there is room they keep that
    // distance from one another.
    struct Population {
        int least = 0, above = 0;
        float minimumInterval = 0;
        bool hasBubble = false;
    };
    void SetPopulation(AudienceRegionalManager& manager, const Population& population);
    void ClearPopulation(AudienceRegionalManager& manager);

    // That share of them, at least one; who it is, is drawn anew each time. Repeated, it is the
    // same ones, so many seconds after each beginning, until something else is played.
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
    std::vector<engine::Vector3> DrawPlaces(int count, float minimumInterval) const;
    std::vector<std::size_t> Choose(float ratio) const;
    void Play(const std::vector<std::size_t>& chosen, const std::string& name) const;

    std::vector<std::shared_ptr<AudienceItem>> audienceItems_;
    std::vector<std::shared_ptr<AudienceBubbleItem>> audienceBubbleItems_;  // above the first ones
    std::unique_ptr<engine::CancellationSource> playing_;
};
