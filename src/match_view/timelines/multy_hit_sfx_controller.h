// The sounds of a rally: the audience gets loud when the player has returned the shuttle twice, and
// the player's smashes have their own sounds.
#pragma once

#include "engine/tasks/life.h"
#include "match_view/timelines/multi_hit_sfx_ref.h"

class RVGameLogic;
struct HitInfo;

class MultyHitSfxController : public engine::Owner {
  public:
    void Reset();  // called before each rally
    void HitOnce(const RVGameLogic& logic, const HitInfo& info);
    void OnFinishSingle() { EndPlayNoise(); }
    // Start and end the noise of the audience.
    void StartPlayNoise() { SetNoise(true); }
    void EndPlayNoise() { SetNoise(false); }

    const MultiHitSfxRef* SfxRef() const { return sfxRef_.Get(); }

  private:
    void SetNoise(bool isPlaying);

    int catchNum_ = 0, roundSmashNum_ = 0;  // the player's returns and smashes in this rally
    bool isPlayingNoise_ = false;
    bool isLoading_ = false;
    engine::Ref<MultiHitSfxRef> sfxRef_;  // reused in all matches
};
