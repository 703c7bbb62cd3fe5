// A row of stars into which one more flies.
#pragma once

#include "engine/anim/tween.h"
#include "engine/ui/canvas.h"
#include "ui/framework/behaviours/ui_particle_image_parent.h"
#include "ui/widgets/ui_star.h"

class UIStarEvolve : public UIStar {
  public:
    // How the new star comes: its size at first and when it is largest, and the seconds until then
    // and until it fits. It swings beyond that by downPower.
    float startScale = 3, bigScale = 3.6f, toBigTime = 0.25f, toComTime = 0.35f, downPower = 1.7f;

    void ShowEvolve(int newStarCount);  // the last of them is the new one
    void HideEvolve();
    // Of the star that comes when that many are there already.
    static std::string GetEvolveStarPath(int starCount);

    BOOST_DESCRIBE_CLASS(UIStarEvolve, (engine::Component),
                         (startScale, bigScale, toBigTime, toComTime, downPower), (), ())

  private:
    NODES(UIParticleImageParent, newStarEffectParent);
    NODES(engine::Image, evolveStarImg);

    engine::Sequence sequence_;
};
