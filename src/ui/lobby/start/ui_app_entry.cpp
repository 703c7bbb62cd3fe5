// The entry screens, where the player accepts the agreement, can read the announcements, and
// presses the start button.
#include "core/events/app_events.h"
#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "core/settings/build_settings.h"
#include "engine/scene/bound_nodes.h"
#include "engine/scene/component_type.h"
#include "engine/ui/button.h"
#include "engine/ui/toggle.h"
#include "login/game_entry.h"
#include "login/isdk.h"
#include "login/login_helper.h"
#include "ui/panels/messages.h"

namespace {

// Binds the buttons that both entry screens share. The start button is left to the derived
// classes, because each of them logs in differently. Their OnCreated() must call this one, or the
// links to the agreements and the age notice do nothing.
class EntryScreen : public engine::BoundComponent {
  public:
    NODES(engine::Button, startBtn, userPolicyBtn, privacyPolicyBtn, thirdShareBtn,
          childrenPolicyBtn, tipsAgreeBtn, btnAge, btnAnnouncement, btnBeian);
    NODES(engine::SceneObject, policyTips);

    void OnCreated() override {
        OnClick(userPolicyBtn, LoginHelper::OpenTermsOfUseUrl);
        OnClick(privacyPolicyBtn, LoginHelper::OpenPrivacyPolicyUrl);
        OnClick(childrenPolicyBtn, LoginHelper::OpenChildProtocolUrl);
        OnClick(btnAnnouncement, LoginHelper::OpenAnnouncement);
        OnClick(btnAge, [this] { policyTips->SetActive(true); });
        OnClick(tipsAgreeBtn, [this] { policyTips->SetActive(false); });
    }

  protected:
    void OnClick(const engine::Node<engine::Button>& button, std::function<void()> action) const {
        // The listener is tied to the life of this component, since the actions may capture
        // `this`.
        button->onClick.Add(GetLife(), std::move(action));
    }
};

class UIAppEntry : public EntryScreen {
  public:
    NODES(engine::Toggle, confirmToggle);
    NODES(engine::Button, btnLogout, btnUserCenter);

    void OnCreated() override;

  private:
    void Listen();
    void OnStartBtnClick() const;
    void OnLogoutBtnClick() const;
    static void OpenUserCenter();
    // Sets the field directly, because SetOn() would notify the listeners.
    void OnProtocolStateChange(bool isAgree) { confirmToggle->isOn = isAgree; }
    void RefreshUserInfo();
};
COMPONENT(UIAppEntry);

void UIAppEntry::OnCreated() {
    EntryScreen::OnCreated();
    OnClick(startBtn, [this] { OnStartBtnClick(); });
    OnClick(btnLogout, [this] { OnLogoutBtnClick(); });
    OnClick(btnUserCenter, OpenUserCenter);
    OnClick(btnBeian, LoginHelper::OpenBeiAn);
    // Without a filing page there is nothing to open, so the button is hidden.
    btnBeian->Object().SetActive(!BuildSettings::Current().filingPage.empty());
    LoginHelper::OpenAgreeProtocolView(false);
    Listen();
    GameEntry::Current().onReturn.Add(GetLife(), [this] { Listen(); });
    // The events report later changes only. The toggle and the account buttons therefore need
    // their first state from here.
    OnProtocolStateChange(LoginHelper::IsAgreeProtocol());
    RefreshUserInfo();
}

// A logout replaces the event dispatcher, so this function is called again after each logout.
void UIAppEntry::Listen() {
    // Fetched anew in each call, because a reference to the dispatcher from before the logout
    // would be outdated.
    EventDispatcher& events = Events();
    events.Register(EventsDef::ON_ACCOUNT_LOGIN, this, &UIAppEntry::RefreshUserInfo);
    events.Register(EventsDef::ON_ACCOUNT_LOGOUT, this, &UIAppEntry::RefreshUserInfo);
    events.Register(EventsDef::ON_PROTOCOL_STATE_CHANGE, this, &UIAppEntry::OnProtocolStateChange);
}

void UIAppEntry::OnStartBtnClick() const {
    // The toggle alone is not enough: the player can switch it on without having accepted the
    // agreement. If either condition fails, the agreement is shown and the login does not start.
    // The player then has to press the button again.
    if (confirmToggle->isOn && LoginHelper::IsAgreeProtocol()) return LoginHelper::LoginAPP();
    LoginHelper::OpenAgreeProtocolView(true);
}

void UIAppEntry::OnLogoutBtnClick() const {
    LoginHelper::Logout();
    UITips::Show("登出成功");
}

void UIAppEntry::OpenUserCenter() {
    // The user center opens in the success callback of the SDK's login, so a failed login ends
    // with a message.
    SDKManager::SDK().Login([](const std::string&) { LoginHelper::OpenUserCenter(); },
                            [] { UITips::Show("打开用户中心失败，请重试"); });
}

void UIAppEntry::RefreshUserInfo() {
    // Both buttons make sense only for a player who is logged in. This runs at the start and after
    // each login and logout.
    for (const auto* button : {&btnLogout, &btnUserCenter})
        (*button)->Object().SetActive(LoginHelper::IsLoginState());
}

// The entry screen of the mini game, which runs inside another app.
class uiMiniAppEntry : public EntryScreen {
  public:
    void OnCreated() override {
        EntryScreen::OnCreated();
        // Logs in through the mini game's own function. The other buttons behave as the base class
        // has bound them.
        OnClick(startBtn, LoginHelper::LoginMiniGame);
        LoginHelper::OpenAgreeProtocolView(false);
    }
};
COMPONENT(uiMiniAppEntry);

}  // namespace
