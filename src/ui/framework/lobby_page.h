// Base classes for pages of the lobby. They close when the player changes the tab.
//
// A LobbyPage closes when the player taps any tab, even the selected one:
//
//   class UIRankPanel : public LobbyPage<UIRank, UIRankProperties> { ... };
//
// A TabPage is the main page of a tab. It closes when the player leaves this tab:
//
//   class UIEquipPanel : public TabPage<Tab::Role, UIEquip, UIEquipProperties> { ... };
//
// A LobbyWindow is a dialog in front of a page. It closes when the player changes the tab or jumps
// to another page, or when another page or a match opens:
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
    bool IsPage() const override { return true; }
    bool IsOverTab() const override { return true; }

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
    bool IsPage() const override { return true; }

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
        this->ListenAlways(EventsDef::ON_TRY_SELECT_TAB, &LobbyWindow::OnJump);
    }
    bool IsOverTab() const override { return true; }

  protected:
    virtual void Leave() { this->Close(); }

  private:
    void OnTabClose(Tab) { OnJump(); }
    void OnJump() {
        if (this->State() != UIState::Close) Leave();
    }
};
