#include "match_view/timelines/multi_hit_sfx_ref.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"

COMPONENT(MultiHitSfxRef);

namespace {

// How much earlier the next clip begins, in seconds, because a sound device starts it with a delay.
// Otherwise, the quiet beginning of inClip would be heard again before loopClip.
constexpr float Overlap = 0.04f;

}  // namespace

void MultiHitSfxRef::Play(NoiseState state, const engine::AssetRef<engine::AudioClip>& clip) {
    state_ = state;
    stateEndTime_ = engine::Clock::UnscaledTime() + (clip ? clip->length - Overlap : 0);
    if (!source) return;
    source->clip = clip;
    source->loop = state != NoiseState::Out;
    source->Play();
}

void MultiHitSfxRef::OnFrame() {
    const bool isOver = engine::Clock::UnscaledTime() >= stateEndTime_;
    switch (state_) {
        case NoiseState::None:
            if (isPlayingNoise) Play(NoiseState::In, inClip);
            break;
        case NoiseState::In:
            if (isOver && isPlayingNoise) Play(NoiseState::Loop, loopClip);
            [[fallthrough]];
        case NoiseState::Loop:
            if (!isPlayingNoise && (isOver || state_ == NoiseState::Loop))
                Play(NoiseState::Out, outClip);
            break;
        case NoiseState::Out:
            if (isOver) state_ = NoiseState::None;
    }
}
