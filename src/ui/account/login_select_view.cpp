// The first login page outside mainland China, where the player chooses a login method.
#include "engine/scene/component_type.h"
#include "engine/ui/toggle.h"
#include "sdk/core/services.h"
#include "ui/account/login_controller.h"

using engine::Button;
using sdk::LoginOptions;

namespace {

// Init() hides all login buttons, then shows those that the server's configuration enables. The
// list is read only there, so the configuration must be registered before this view is created.
// Each login method passes CheckAgreement() before it starts.
class SDKUILoginSelectView : public SDKUILoginBase {
    // Refers to the view's node member, not to the button itself, which is looked up when an entry
    // is used.
    struct ProviderButton {
        std::int32_t option;
        const engine::Node<Button>& button;
    };

    void Init() override {
        for (const ProviderButton& providerButton : providerButtons_) {
            providerButton.button->Object().SetActive(false);
            // Hidden buttons get their action too, so ShowLoginMethod() only has to make a button
            // visible. The option is captured by value because the lambda outlives the loop.
            OnClick(*providerButton.button,
                    [this, option = LoginOptions::From(providerButton.option)] {
                        if (CheckAgreement()) UIHandler().LoginWithProviderOptions(option, true);
                    });
        }
        quendarLoginButton->Object().SetActive(false);
        providerLoginContainer->SetActive(false);
        const auto* configuration = sdk::ModuleRegister::Find<sdk::IRegisterConfiguration>();
        for (const sdk::AppAuthItem& item : configuration->ServerConfig().AuthItems)
            if (item.Enable) ShowLoginMethod(item.Category);
        // Must agree with CheckAgreement(), which asks for the toggle only in mainland China.
        // Elsewhere the player could not see what to tick.
        protocolContainer->SetActive(sdk::IsMainland());

        OnClickCloses(*closeButton);
        OnClick(*quendarLoginButton, [this] {
            if (CheckAgreement()) OpenPage(sdk::UILoginPageState::PwdLoginPage);
        });
        OnClick(*agreementButton, [this] { UIHandler().OpenTermsOfUse(); });
        OnClick(*privacyProtocolButton, [this] { UIHandler().OpenPrivacyPolicy(); });
    }

    void ShowLoginMethod(std::int32_t option) {
        // Email and phone share one button, which opens the page with the account form. They have
        // no entry in providerButtons_, so the search below ends the function for them.
        if (option == LoginOptions::Email || option == LoginOptions::Phone)
            quendarLoginButton->Object().SetActive(true);
        const auto* providerButton =
            std::ranges::find(providerButtons_, option, &ProviderButton::option);
        if (providerButton == std::end(providerButtons_)) return;
        providerButton->button->Object().SetActive(true);
        // The guest button does not need the container: if the server enables only Guest, the
        // button is shown and the container stays hidden.
        if (option != LoginOptions::Guest) providerLoginContainer->SetActive(true);
    }

    bool CheckAgreement() const {
        if (!sdk::IsMainland() || protocolToggle->isOn) return true;
        toastUI.ShowFail("请勾选同意下方协议条款");
        return false;
    }

    NODES(engine::SceneObject, protocolContainer, providerLoginContainer);
    NODES(engine::Toggle, protocolToggle);
    NODES(Button, closeButton, quendarLoginButton, guestLoginButton, agreementButton,
          privacyProtocolButton, facebookButton, twitterButton, googleButton, appleButton,
          wechatButton, qqButton, taptapButton);
    // Searched by option, so the order is free. A method without an entry here gets no provider
    // button, even if the server enables it.
    const ProviderButton providerButtons_[8] = {
        {LoginOptions::Guest, guestLoginButton},
        {LoginOptions::Facebook, facebookButton},
        {LoginOptions::Twitter, twitterButton},
        {LoginOptions::Google, googleButton},
        {LoginOptions::Apple, appleButton},
        {LoginOptions::WeChat, wechatButton},
        {LoginOptions::QQ, qqButton},
        {LoginOptions::TapTap, taptapButton},
    };
};
COMPONENT(SDKUILoginSelectView);

}  // namespace
