// A page that lies on a lobby tab: it goes when the tab does, or when the tab is tapped again.
//
//   class UIRankPanel : public LobbyPage<UIRank, UIRankProperties> { ... };
#pragma once

#include "core/events/lobby_events.h"
#include "ui/framework/ui_view_behaviour.h"

template <class Declaration, class Properties = UIViewProperties>
class LobbyPage : public UIViewBehaviour<Declaration, Properties> {
  public:
    LobbyPage() {
        this->ListenAlways(EventsDef::ON_TAB_CLOSE, &LobbyPage::OnTabClose);
        this->ListenAlways(EventsDef::ON_TRY_SELECT_TAB, &LobbyPage::Leave);
    }

  private:
    void OnTabClose(Tab) { Leave(); }
    void Leave() {
        if (this->State() != UIState::Close) this->Close();
    }
};
