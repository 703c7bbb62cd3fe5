// Makes the end of a trail tremble. The component is next to the TrailRenderer.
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
    std::vector<Shaken> cachedPositions_;  // the points that were moved in the last frame
};
