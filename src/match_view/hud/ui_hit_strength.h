// Two bars next to the player who hits, with the strength of the shot or of the current swipe.
#pragma once

#include "engine/ui/image.h"

class ActorView;
struct HitInfo;

class UIHitStrength : public engine::Component {
  public:
    // Both bars are filled according to the strength. The second bar also changes its colour.
    engine::Ref<engine::Image> progress1, progress2;
    engine::Ref<engine::Rectangle> layer;  // contains the bars; moved next to the player who hits
    engine::Color greenColor, redColor, orangeColor, yellowColor;
    // Strengths at which the colours begin, 0 to 1.
    float redRate = 0.75f, yellowRate = 0.25f, orangeRate = 0.5f;
    engine::Vector3 homeOffset, awayOffset;  // from the player to the bars, in metres

    void OnSwipe(bool isHome, float strengthRate);
    void OnHit(const HitInfo& info);
    void UpdateTime();

    BOOST_DESCRIBE_CLASS(UIHitStrength, (engine::Component),
                         (progress1, progress2, layer, greenColor, redColor, orangeColor,
                          yellowColor, redRate, yellowRate, orangeRate, homeOffset, awayOffset),
                         (), ())

  private:
    void Show(ActorView* actor, float rate);
    engine::Color GetColor(float rate) const;

    engine::Ref<ActorView> actor_;
};
