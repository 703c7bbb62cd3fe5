// The panels of a match, as everybody else sees them.
#pragma once

#include "match_view/match_hud.h"
#include "ui/framework/ui_mgr.h"

namespace match_panels {

// The picture of the matches is told to them from now on, until they are closed for good, as a
// logout does.
void Use();
IUIViewBehaviour& LevelResult();  // how a story level ended

MatchBanners& Banners();
KillBanner& Kill();

}  // namespace match_panels

// A panel that answers what the picture of a match asks.
template <class Panel, class Properties, class Asked>
class MatchPanel : public UIViewBehaviour<Panel, Properties>, public Asked {
  public:
    void Dispose() override {
        Asked::Use(nullptr);
        IUIViewBehaviour::Dispose();
    }

  protected:
    using UIViewBehaviour<Panel, Properties>::Nodes;
};
