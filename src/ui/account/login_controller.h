// The pages of the login, one of which is shown at a time. They check the input and leave the rest
// to sdk::ILoginUIHandler.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/button.h"
#include "sdk/account/account_ui.h"
#include "ui/account/messages.h"

class SDKUILoginController;

class SDKUILoginBase : public engine::BoundComponent {
  public:
    // `page` selects a variant of this view and may contain a text to show.
    virtual void Show(const sdk::LoginUIPage& page);
    virtual void Hide();

    void OnCreated() final { Init(); }
    void OnFirstFrame() final { FirstShow(); }

  protected:
    virtual void Init() = 0;  // called when the page is first shown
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

    // Replaces the current page. If `page` is the current one, only makes it visible again.
    void OpenPage(const sdk::LoginUIPage& page);
    sdk::UILoginPageState CurrentPage() const { return currentPage_.PageState; }

  private:
    SDKUILoginBase* Find(sdk::UILoginPageState state) const;

    NODES(SDKUILoginBase, newLoginView, loginSelectView, emailOrPhonePwdView,
          registerAndRetrieveView, loginLimitView, coolDownTipsView, antiAddictionView,
          miniGameSyncView);
    sdk::LoginUIPage currentPage_;
};
