// The panels of a match answer what its picture asks.
#pragma once

#include "match_view/match_hud.h"
#include "ui/framework/ui_view_behaviour.h"

struct GameStartShowData;

namespace match_panels {

// From now on, until they are closed for good, as a logout does.
void Use();

// Before the first serve: a boss has an entrance and a banner, others have the banner alone. The
// match begins when they have been seen.
void IntroduceOpponent(const GameStartShowData& opponent);
void BeginMatch();

}  // namespace match_panels

template <class Declaration, class Properties, class Asked>
class MatchPanel : public UIViewBehaviour<Declaration, Properties>, public Asked {
  public:
    void Dispose() override {
        Asked::Use(nullptr);
        IUIViewBehaviour::Dispose();
    }

  protected:
    using UIViewBehaviour<Declaration, Properties>::Nodes;
};
