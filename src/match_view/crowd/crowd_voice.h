// Makes the sounds of the crowd audible. Each spectator has this component, so the crowd is only
// heard on courts where it can be seen. Its sounds belong to the mixer group Master/SFX/Crowd.
#pragma once

#include "engine/scene/component.h"
#include "engine/sound/audio_mixer.h"

class CrowdVoice : public engine::Component {
  public:
    engine::AssetRef<engine::AudioMixerGroup> group;  // silent while there are no spectators

    void OnEnabled() override { Count(1); }
    void OnDisabled() override { Count(-1); }
    BOOST_DESCRIBE_CLASS(CrowdVoice, (engine::Component), (group), (), ())

  private:
    void Count(int change) const;
};
