// Registers the panels of a match as the implementations of the interfaces that the match view
// calls, such as MatchHud.
#pragma once

#include "match_view/match_hud.h"
#include "ui/framework/ui_view_behaviour.h"

struct GameStartShowData;

namespace match_panels {

// The panels stay registered until they are disposed, for example by a logout.
void RegisterAll();

// Introduces the opponent before the first serve: a boss with a cut-scene and a banner, others with
// the banner alone. Then the match begins.
void IntroduceOpponent(const GameStartShowData& opponent);
void BeginMatch();

}  // namespace match_panels

template <class Declaration, class Properties, class Interface>
class MatchPanel : public UIViewBehaviour<Declaration, Properties>, public Interface {
  public:
    void Dispose() override {
        Interface::Use(nullptr);
        IUIViewBehaviour::Dispose();
    }

  protected:
    using UIViewBehaviour<Declaration, Properties>::Nodes;
};
