// Covers a disabled button and shows why it is disabled. Its template pieces/DisabledReason.prefab
// is part of such buttons.
//
//   Nodes().disabledReason->Show(canRise ? "" : "需要角色等级达到12级");
#pragma once

#include <string>

#include "engine/scene/bound_nodes.h"
#include "engine/ui/text.h"

class DisabledReason : public engine::BoundComponent {
  public:
    void Show(const std::string& reason);  // empty: the button is enabled

  private:
    NODES(engine::Text, words);
};
