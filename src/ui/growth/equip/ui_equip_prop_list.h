// Shows the five attributes of a racket as bars. A bar is full if the attribute has the value that
// it reaches at the highest level with all stars.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/rectangle.h"
#include "engine/ui/text.h"

class UIEquipProp : public engine::BoundComponent {
  public:
    float zeroWidth = 80, fullWidth = 180;  // width of an empty and of a full bar
    float tweenTime = 0.5f;

    void Show(float curValue, float fullValue);
    BOOST_DESCRIBE_CLASS(UIEquipProp, (engine::Component), (zeroWidth, fullWidth, tweenTime), (),
                         ())

  private:
    NODES(engine::Text, propValue);
    NODES(engine::Rectangle, slider);
};

class UIEquipPropList : public engine::BoundComponent {
  public:
    void Show(int equipId, int level, int star);

  private:
    NODES(UIEquipProp, prop1, prop2, prop3, prop4, prop5);
};
