// A gauge next to the player's character with the strength and the type of a shot. UIHitStrength
// shows only the strength, but for both sides.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "match/records/shot_type.h"

class UIStrength : public engine::BoundComponent {
  public:
    engine::Color progressNearDropColor, progressFarDropColor, progressSmashColor;
    engine::Color progressColorFullColor;
    engine::Vector2 offset;  // from the player to the gauge, in units of the HUD

    void UpdateValue(float rate, ShotType shotType);
    void UpdateTime();
    void Reset() { Show({}, 0, 0, nullptr); }
    void OnCreated() override { Reset(); }

    BOOST_DESCRIBE_CLASS(UIStrength, (engine::Component),
                         (progressNearDropColor, progressFarDropColor, progressSmashColor,
                          progressColorFullColor, offset),
                         (), ())

  private:
    void Show(engine::Color color, float first, float second, const engine::SceneObject* tip);

    NODES(engine::Rectangle, layer);
    NODES(engine::Image, progress1, progress2);  // the lower and the upper half of the gauge
    NODES(engine::SceneObject, maxTip, normalTip, dropTip, smashTip);
};
