// What cameras see. A class of things in the world says in Draw what it looks like.
#pragma once

#include "engine/scene/component.h"

namespace engine {

class WorldPainter;

class Drawable : public Component {
  public:
    std::string layer = "Default";  // cameras may show only some
    // Over everything with a lower one; among equals the nearer covers the farther. Marks on the
    // ground are below 0, so that nothing disappears in it.
    int sortingOrder = 0;
    // Metres: so much farther away than it is it counts as, so that its neighbours may cover it.
    float under = 0;

    virtual void Draw(WorldPainter& painter) = 0;

    // Whoever overrides these calls them too.
    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(Drawable, (Component), (layer, sortingOrder, under), (), ())
};

}  // namespace engine
