// Updates the layouts of one node and all nodes below it. It measures from the bottom up and places
// from the top down: first all widths, then the heights, because these can depend on the widths.
#pragma once

#include "engine/ui/layout.h"

namespace engine {

// Returns whether the layout of the parent ignores this node.
bool IsIgnored(const Rectangle& rectangle);

class LayoutPass {
  public:
    static void Run(Rectangle& root);

  private:
    static std::vector<Rectangle*> Children(const Rectangle& rectangle);
    static void Measure(Rectangle& rectangle, int axis);
    static void Arrange(Rectangle& rectangle, int axis);
};

}  // namespace engine
