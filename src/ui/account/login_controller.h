// The login pages. SDKUILoginController shows one page at a time; SDKUILoginBase is the base class
// of the pages. A page only checks the player's input and passes it to sdk::ILoginUIHandler, which
// sends the requests.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/button.h"
#include "sdk/account/account_ui.h"
#include "ui/account/messages.h"

class SDKUILoginController;

class SDKUILoginBase : public engine::BoundComponent {
  public:
    // Shows this view. Some views serve as several login pages: `page` says which one to show, and
    // sometimes contains a text for it.
    virtual void Show(const sdk::LoginUIPage& page);
    virtual void Hide();

    void OnCreated() final { Init(); }
    void OnFirstFrame() final { FirstShow(); }

  protected:
    // Init() is called when the page is created, FirstShow() in its first frame.
    virtual void Init() = 0;
    virtual void FirstShow() {}

    SDKUILoginController& Controller() const;
    sdk::ILoginUIHandler& UIHandler() const;
    void OpenPage(sdk::UILoginPageState state) const;

    void OnClick(engine::Button& button, std::function<void()> action) const {
        button.onClick.Add(GetLife(), std::move(action));
    }
    // Makes the button cancel the login.
    void OnClickCloses(engine::Button& button) const {
        OnClick(button, [this] { UIHandler().CloseUI(); });
    }

    ToastUI toastUI;
};

class SDKUILoginController : public engine::BoundComponent {
  public:
    sdk::ILoginUIHandler* UIHandler = nullptr;

    // Hides the current page and shows `page`. If `page` is already the current one, only makes it
    // visible again.
    void OpenPage(const sdk::LoginUIPage& page);
    sdk::UILoginPageState CurrentPage() const { return currentPage_.PageState; }

  private:
    SDKUILoginBase* Find(sdk::UILoginPageState state) const;

    NODES(SDKUILoginBase, newLoginView, loginSelectView, emailOrPhonePwdView,
          registerAndRetrieveView, loginLimitView, coolDownTipsView, antiAddictionView,
          miniGameSyncView);
    sdk::LoginUIPage currentPage_;
};
