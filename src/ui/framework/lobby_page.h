// Pages of the lobby, which go with its tabs. One that lies on a tab goes with any, and when the
// tab is tapped again:
//
//   class UIRankPanel : public LobbyPage<UIRank, UIRankProperties> { ... };
//
// and the page of a tab itself with that tab only:
//
//   class UIEquipPanel : public TabPage<Tab::Role, UIEquip, UIEquipProperties> { ... };
//
// A window over them goes when the player is led elsewhere, be it by a jump or into a match, as it
// would hide where he wanted to go:
//
//   class UICommonBuyPanel : public LobbyWindow<UICommonBuy, UICommonBuyProperties> { ... };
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

template <Tab tab, class Declaration, class Properties = UIViewProperties>
class TabPage : public UIViewBehaviour<Declaration, Properties> {
  public:
    TabPage() { this->ListenAlways(EventsDef::ON_TAB_CLOSE, &TabPage::OnTabClose); }

  protected:
    virtual void Leave() { this->Close(); }

  private:
    void OnTabClose(Tab closed) {
        if (closed == tab && this->State() != UIState::Close) Leave();
    }
};

template <class Declaration, class Properties = UIViewProperties>
class LobbyWindow : public UIViewBehaviour<Declaration, Properties> {
  public:
    LobbyWindow() {
        this->ListenAlways(EventsDef::ON_JUMP_GOTO, &LobbyWindow::OnJump);
        this->ListenAlways(EventsDef::ON_TAB_CLOSE, &LobbyWindow::OnTabClose);
    }

  protected:
    virtual void Leave() { this->Close(); }

  private:
    void OnTabClose(Tab) { OnJump(); }
    void OnJump() {
        this->StopWaiting();
        if (this->State() != UIState::Close) Leave();
    }
};
