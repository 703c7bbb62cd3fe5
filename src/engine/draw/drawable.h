// Base class of all components that cameras show in the world. A subclass draws itself in Draw().
#pragma once

#include "engine/scene/component.h"

namespace engine {

class WorldPainter;

class Drawable : public Component {
  public:
    std::string layer = "Default";  // cameras can be limited to some layers (Camera::layers)
    // Drawables with a higher order cover those with a lower one. Within an order, near ones cover
    // far ones. Marks on the ground have an order below 0, so that they never cover what stands on
    // them.
    int sortingOrder = 0;
    // Metres that are added to the distance from the camera when sorting. With a positive value,
    // objects at the same place cover this one.
    float under = 0;
    // Added to `under` while the camera is behind the object. From the side, less of it is added.
    float underFromBehind = 0;

    virtual void Draw(WorldPainter& painter) = 0;

    // Overrides must call the base method, which adds the component to the list of what is drawn.
    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(Drawable, (Component), (layer, sortingOrder, under, underFromBehind), (),
                         ())
};

}  // namespace engine
