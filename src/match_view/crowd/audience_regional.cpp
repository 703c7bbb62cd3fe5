/*
 * Fills an area with spectators and speech bubbles from the manager's pool and plays animations on
 * a random part of them. SetPopulation returns the old figures, draws new seats and places a
 * figure on each. PlayAnimation chooses spectators once and repeats the animation on that same
 * choice. The choice is stored as indexes into audienceItems_, so the loop must be stopped before
 * the list changes.
 */
#include "match_view/crowd/audience_regional.h"

#include <numeric>

#include "engine/scene/component_type.h"
#include "engine/tasks/random.h"
#include "engine/tasks/wait.h"
#include "match_view/crowd/audience_regional_manager.h"

using engine::Random;
using engine::Vector3;

COMPONENT(AudienceRegional);

namespace {

// Each speech bubble is raised by a random height of up to this many metres.
constexpr float BubbleRise = 0.6f;
constexpr Vector3 Mirrored{-1, 1, 1};

}  // namespace

AudienceRegional::AudienceRegional() = default;
AudienceRegional::~AudienceRegional() = default;

// Returns random seats that keep the minimum distance. If the area is too small, the distance is
// reduced so that all seats fit. Any remaining room is distributed at random between the seats.
std::vector<Vector3> AudienceRegional::RandomSeats(int count, float minimumInterval) const {
    if (count <= 0) return {};
    const bool isAcross = size.x >= size.z;
    const float room = isAcross ? size.x : size.z, depth = isAcross ? size.z : size.x;
    const float gaps = static_cast<float>(count - 1);
    // With 5 seats in a room of 4, a minimum of 2 is reduced to 4 / 4 = 1. A single seat has no
    // gaps, so the division is skipped.
    const float interval = gaps > 0 ? std::min(minimumInterval, room / gaps) : 0;
    std::vector<float> offsets(count);
    // Only the room left over by the intervals is drawn. With 5 seats, a room of 4 and an interval
    // of 0.5, offsets lie in 0..2. Once sorted, they can only widen the gaps, and the seats stay
    // within -2..2.
    for (float& offset : offsets) offset = Random::Range(0.0f, room - interval * gaps);
    std::ranges::sort(offsets);

    std::vector<Vector3> seats;
    for (int i = 0; i < count; ++i) {
        const float along = offsets[i] + interval * static_cast<float>(i) - room / 2;
        const float aside = Random::Range(-depth / 2, depth / 2);
        seats.push_back(isAcross ? Vector3{along, 0, aside} : Vector3{aside, 0, along});
        // Without shuffling, the seats would run from one end to the other, and the bubbles, which
        // go to the first spectators, would gather at one end.
        std::swap(seats.back(), seats[Random::Range(0, i + 1)]);  // shuffles the seats
    }
    return seats;
}

void AudienceRegional::SetPopulation(AudienceRegionalManager& manager,
                                     const Population& population) {
    // The old figures go back first, so that the manager can hand them out again.
    ClearPopulation(manager);
    const engine::Quaternion rotation = Transform().Rotation();
    const float middle = Transform().Position().x;
    const auto place = [&](AudienceItemBase& item, Vector3 position) {
        item.SetParent(Object());
        item.SetLocalPosition(position);
        item.SetLocalRotation(rotation);
    };
    for (const Vector3 seat : RandomSeats(Random::Range(population.minCount, population.endCount),
                                          population.minimumInterval)) {
        audienceItems_.push_back(manager.GetAudienceItem());
        place(*audienceItems_.back(), seat);
        const bool isMirrored = id == 2 || (id == 1 && seat.x > middle);
        // The scale is also set for figures that are not mirrored, because one from the pool may
        // still be mirrored from its last use.
        audienceItems_.back()->SetLocalScale(isMirrored ? Mirrored : Vector3{1, 1, 1});

        // With a minCount of 10, the first nine spectators get a bubble. Bubble i therefore
        // belongs to spectator i, and Play relies on this.
        if (!population.hasBubble || static_cast<int>(audienceItems_.size()) >= population.minCount)
            continue;
        audienceBubbleItems_.push_back(manager.GetAudienceBubbleItem());
        place(*audienceBubbleItems_.back(), seat + Vector3{0, Random::Range(0.0f, BubbleRise), 0});
    }
}

void AudienceRegional::ClearPopulation(AudienceRegionalManager& manager) {
    // A running loop would otherwise use its stored indexes on the emptied list.
    StopPlayAnimationLoop();
    for (auto& item : std::exchange(audienceItems_, {}))
        manager.ReleaseAudienceItem(std::move(item));
    for (auto& item : std::exchange(audienceBubbleItems_, {}))
        manager.ReleaseAudienceBubbleItem(std::move(item));
}

std::vector<std::size_t> AudienceRegional::Choose(float ratio) const {
    const int all = static_cast<int>(audienceItems_.size());
    std::vector<std::size_t> chosen(all);
    std::iota(chosen.begin(), chosen.end(), 0);
    ratio = engine::Clamp01(ratio);
    // Rounds down but takes at least one: of 10 spectators, 0.25 chooses 2 and 0 chooses 1. The
    // list must not be empty, which PlayAnimation checks.
    const int count = std::max(static_cast<int>(ratio * static_cast<float>(all)), 1);
    // Shuffles only the first count entries, which is enough for a fair choice without duplicates.
    // At a ratio of 1 everyone is chosen and the order does not matter.
    if (ratio < 0.99999f)
        for (int i = 0; i < count; ++i) std::swap(chosen[i], chosen[Random::Range(i, all)]);
    chosen.resize(count);
    return chosen;
}

void AudienceRegional::Play(const std::vector<std::size_t>& chosen, const std::string& name) const {
    for (const std::size_t i : chosen) {
        audienceItems_[i]->PlayAnimation(name);
        if (i < audienceBubbleItems_.size()) audienceBubbleItems_[i]->PlayAnimation(name);
    }
}

void AudienceRegional::PlayAnimation(float audienceRatio, const std::string& name, Repeat repeat) {
    StopPlayAnimationLoop();
    if (audienceItems_.empty()) return;
    // The lambda captures nothing and takes its data by value, because the coroutine goes on after
    // this method has returned. The region is only a reference, so the loop runs under the life of
    // playing_.
    const auto play = [](const AudienceRegional& region, std::vector<std::size_t> chosen,
                         std::string animation, Repeat left) -> engine::Task<> {
        for (;; --left.times) {
            region.Play(chosen, animation);
            // Checked before the wait, so 3 times means three plays and two pauses, and 1 or less
            // means a single play.
            if (left.times <= 1) co_return;
            co_await engine::Delay(static_cast<int>(left.interval * 1000));
        }
    };
    playing_ = std::make_unique<engine::CancellationSource>();
    engine::Detach(play(*this, Choose(audienceRatio), name, repeat), "Crowd", playing_->GetLife());
}
