// Listens to the rallies: from the home side's second return on the hall makes a noise, and its
// smashes have a sound of their own.
#pragma once

#include "engine/tasks/life.h"
#include "match_view/timelines/multi_hit_sfx_ref.h"

class RVGameLogic;
struct HitInfo;

class MultyHitSfxController : public engine::Owner {
  public:
    void Reset();  // a rally gets ready
    void HitOnce(const RVGameLogic& logic, const HitInfo& info);
    void OnFinishSingle() { EndPlayNoise(); }
    // The murmur of the hall.
    void StartPlayNoise() { SetNoise(true); }
    void EndPlayNoise() { SetNoise(false); }

    const MultiHitSfxRef* SfxRef() const { return sfxRef_.Get(); }

  private:
    void SetNoise(bool isPlaying);

    int catchNum_ = 0, roundSmashNum_ = 0;  // of the home side in this rally
    bool isPlayingNoise_ = false;
    bool isLoading_ = false;
    engine::Ref<MultiHitSfxRef> sfxRef_;  // stays for all matches
};
