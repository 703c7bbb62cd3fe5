// Lays out one node and all layouts below it: measures from the leaves up and places from the top
// down, first all widths, then the heights, which may depend on them.
#pragma once

#include "engine/ui/layout.h"

namespace engine {

class LayoutPass {
  public:
    static void Run(Rectangle& root);

  private:
    static std::vector<Rectangle*> Children(const Rectangle& rectangle);
    static void Measure(Rectangle& rectangle, int axis);
    static void Arrange(Rectangle& rectangle, int axis);
};

}  // namespace engine
