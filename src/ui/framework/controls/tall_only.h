// Shows the nodes below this one only if there is enough height for them. For decoration behind a
// page, of which lower screens would show only a strip. This node has to fill the page.
#pragma once

#include "engine/scene/component.h"

class TallOnly : public engine::Component {
  public:
    float minHeight = 1490;  // of this node, in canvas units

    void OnRectangleResized() override;
    BOOST_DESCRIBE_CLASS(TallOnly, (engine::Component), (minHeight), (), ())
};
