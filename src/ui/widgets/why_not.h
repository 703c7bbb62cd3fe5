// The face of a button that would refuse: it says why before anybody presses. The piece WhyNot
// draws it, in the button.
//
//   Nodes().whyNot->Show(canRise ? "" : "需要角色等级达到12级");
#pragma once

#include <string>

#include "engine/scene/bound_nodes.h"
#include "engine/ui/text.h"

class WhyNot : public engine::BoundComponent {
  public:
    void Show(const std::string& reason);  // empty: the button does what it says

  private:
    NODES(engine::Text, words);
};
