// Gives sounds to a node of a template, such as a page, an effect or a character. Their keys and
// volumes are in the audio table.
//
//   SoundEffect keys=[fight_floor_01, fight_floor_02]
//
// One of the sounds plays each time the node appears. If the node has a particle system, it plays
// each time the particle system starts. Animations play sounds with events:
//
//   SoundEffect
//   ...
//   events = [{time: 0.3, call: PlaySfx, with: sfx_bag_drop}]
//
// If the node has an AudioSource, it plays the sounds, for example in another mixer group.
#pragma once

#include "engine/scene/component.h"

class SoundEffect : public engine::Component {
  public:
    std::vector<std::string> keys;  // played in turn, because a repeated sound seems mechanical
    bool playOnAwake = true;        // false: only events play the sounds

    void PlaySfx(const std::string& key);  // without a key, plays the next one of `keys`

    void OnCreated() override;
    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override { isDue_ = false; }
    BOOST_DESCRIBE_CLASS(SoundEffect, (engine::Component), (keys, playOnAwake, PlaySfx), (), ())

  private:
    // The next sound plays at the end of the frame if the node is still active. Panels are active
    // for a moment when they are prepared, and must not be heard then.
    bool isDue_ = false;
    std::size_t next_ = 0;
};
