// The first page of an overseas login, where the player chooses how to log in.
#include "engine/scene/component_type.h"
#include "engine/ui/toggle.h"
#include "sdk/core/services.h"
#include "ui/account/login_controller.h"

using engine::Button;
using sdk::LoginOptions;

namespace {

class SDKUILoginSelectView : public SDKUILoginBase {
    struct Way {
        std::int32_t option;
        const engine::Node<Button>& button;
    };

    void Init() override {
        for (const Way& way : ways_) {
            way.button->Object().SetActive(false);
            OnClick(*way.button, [this, option = LoginOptions::From(way.option)] {
                if (CheckAgreement()) UIHandler().LoginWithProviderOptions(option, true);
            });
        }
        quendarLoginButton->Object().SetActive(false);
        providerLoginContainer->SetActive(false);
        const auto* configuration = sdk::ModuleRegister::Find<sdk::IRegisterConfiguration>();
        for (const sdk::AppAuthItem& item : configuration->ServerConfig().AuthItems)
            if (item.Enable) ShowWay(item.Category);
        protocolContainer->SetActive(sdk::IsMainland());

        OnClickCloses(*closeButton);
        OnClick(*quendarLoginButton, [this] {
            if (CheckAgreement()) OpenPage(sdk::UILoginPageState::PwdLoginPage);
        });
        OnClick(*agreementButton, [this] { UIHandler().OpenTermsOfUse(); });
        OnClick(*privacyProtocolButton, [this] { UIHandler().OpenPrivacyPolicy(); });
    }

    void ShowWay(std::int32_t option) {
        if (option == LoginOptions::Email || option == LoginOptions::Phone)
            quendarLoginButton->Object().SetActive(true);
        const auto* way = std::ranges::find(ways_, option, &Way::option);
        if (way == std::end(ways_)) return;
        way->button->Object().SetActive(true);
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
    const Way ways_[8] = {
        {LoginOptions::Guest, guestLoginButton},
        {1, facebookButton},
        {2, twitterButton},
        {3, googleButton},
        {4, appleButton},
        {7, wechatButton},
        {8, qqButton},
        {10, taptapButton},
    };
};
COMPONENT(SDKUILoginSelectView);

}  // namespace
