#include "match_view/crowd/crowd_voice.h"

#include "engine/anim/tween_values.h"
#include "engine/engine.h"
#include "engine/scene/component_type.h"

COMPONENT(CrowdVoice);

namespace {

struct VisibleCrowd : engine::Owner {
    int count = 0;
    engine::Tween fading;
};

}  // namespace

void CrowdVoice::Count(int change) const {
    auto& crowd = engine::Engine::Part<VisibleCrowd>();
    const bool wasHeard = crowd.count > 0;
    crowd.count += change;
    const bool isHeard = crowd.count > 0;
    if (!group || isHeard == wasHeard) return;
    crowd.fading.Kill();
    if (isHeard) {
        group->decibels = 0;
        return;
    }
    // The result page replaces the court while the crowd still cheers. With a linear change of the
    // decibels, the cheers could not be heard any more after half a second.
    constexpr float Silence = -80, FadeSeconds = 2;
    crowd.fading = engine::TweenNumber(&crowd, group->decibels, Silence, FadeSeconds,
                                       [group = group](float level) { group->decibels = level; })
                       .Eased(engine::Ease::InCubic)
                       .Unscaled();
}
