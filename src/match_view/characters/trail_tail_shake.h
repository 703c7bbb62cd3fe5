// Shakes the tail of the trail on its node.
#pragma once

#include "engine/draw/line.h"

class TrailTailShake : public engine::Component {
  public:
    bool isOpenShark = false;
    float shakeIntensity = 0.1f;
    int tailPointCount = 5;

    void OnCreated() override;
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(TrailTailShake, (engine::Component),
                         (isOpenShark, shakeIntensity, tailPointCount), (), ())

  private:
    struct Shaken {
        engine::Vector3 now, before;
    };

    engine::Ref<engine::TrailRenderer> trailRenderer_;
    std::vector<Shaken> cachedPositions_;  // of the last frame
};
