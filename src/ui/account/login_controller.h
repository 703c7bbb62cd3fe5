// The pages of a login, of which one shows at a time. They check what is typed; everything else
// they ask of the login itself.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/button.h"
#include "sdk/account/account_ui.h"
#include "ui/account/messages.h"

class SDKUILoginController;

class SDKUILoginBase : public engine::BoundComponent {
  public:
    // The page says in which of its ways, and may bring a text.
    virtual void Show(const sdk::LoginUIPage& page);
    virtual void Hide();

    void OnCreated() final { Init(); }
    void OnFirstFrame() final { FirstShow(); }

  protected:
    virtual void Init() = 0;  // when it is first shown
    virtual void FirstShow() {}

    SDKUILoginController& Controller() const;
    sdk::ILoginUIHandler& UIHandler() const;
    void OpenPage(sdk::UILoginPageState state) const;

    void OnClick(engine::Button& button, std::function<void()> action) const {
        button.onClick.Add(GetLife(), std::move(action));
    }
    // Gives the login up.
    void OnClickCloses(engine::Button& button) const {
        OnClick(button, [this] { UIHandler().CloseUI(); });
    }

    ToastUI toastUI;
};

class SDKUILoginController : public engine::BoundComponent {
  public:
    sdk::ILoginUIHandler* UIHandler = nullptr;

    // The one that shows already stays as it is.
    void OpenPage(const sdk::LoginUIPage& page);
    sdk::UILoginPageState CurrentPage() const { return currentPage_.PageState; }

  private:
    SDKUILoginBase* Find(sdk::UILoginPageState state) const;

    NODES(SDKUILoginBase, newLoginView, loginSelectView, emailOrPhonePwdView,
          registerAndRetrieveView, loginLimitView, coolDownTipsView, antiAddictionView,
          miniGameSyncView);
    sdk::LoginUIPage currentPage_;
};
