// A row of stars with an animation for a new one.
#pragma once

#include "engine/anim/tween.h"
#include "engine/ui/canvas.h"
#include "ui/framework/behaviours/ui_particle_image_parent.h"
#include "ui/widgets/ui_star.h"

class UIStarEvolve : public UIStar {
  public:
    // The new star grows from startScale to bigScale in toBigTime seconds. Then it shrinks to its
    // final size in toComTime seconds. The larger downPower is, the more it shrinks below that size
    // before it comes to rest.
    float startScale = 3, bigScale = 3.6f, toBigTime = 0.25f, toComTime = 0.35f, downPower = 1.7f;

    void ShowEvolve(int newStarCount);  // the number includes the new star
    void HideEvolve();
    // Returns the path of the image for the next star, if there are already `starCount` stars.
    static std::string GetEvolveStarPath(int starCount);

    BOOST_DESCRIBE_CLASS(UIStarEvolve, (engine::Component),
                         (startScale, bigScale, toBigTime, toComTime, downPower), (), ())

  private:
    NODES(UIParticleImageParent, newStarEffectParent);
    NODES(engine::Image, evolveStarImg);

    engine::Sequence sequence_;
};
