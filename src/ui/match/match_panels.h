// Connects the panels of a match with src/match_view: registers them as implementations of its
// interfaces, such as MatchHud.
#pragma once

#include "match_view/match_hud.h"
#include "ui/framework/ui_view_behaviour.h"

struct GameStartShowData;

namespace match_panels {

// Registers all panels of a match. Each stays registered until it is disposed, for example by a
// logout.
void RegisterAll();

// Introduces the opponent before the first serve: a boss with a cut-scene and a banner, others only
// with the banner. When the banner closes, BeginMatch() is called.
void IntroduceOpponent(const GameStartShowData& opponent);
// Shows the HUD and ends the introduction, so that the players get ready for the first serve.
void BeginMatch();

}  // namespace match_panels

// Base class of the panels that RegisterAll() registers. `Interface` is the interface that the
// panel implements, such as MatchHud.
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
