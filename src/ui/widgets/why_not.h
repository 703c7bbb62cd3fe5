// Covers a disabled button and says why it is disabled. Used through the template piece WhyNot
// inside the button.
//
//   Nodes().whyNot->Show(canRise ? "" : "需要角色等级达到12级");
#pragma once

#include <string>

#include "engine/scene/bound_nodes.h"
#include "engine/ui/text.h"

class WhyNot : public engine::BoundComponent {
  public:
    void Show(const std::string& reason);  // empty: shows the normal button

  private:
    NODES(engine::Text, words);
};
