// The login pages for accounts that may not play: because the account is restricted or banned,
// because the player has requested its deletion, or because the real name is not verified.
#include "engine/scene/component_type.h"
#include "engine/ui/input_field.h"
#include "ui/account/login_controller.h"

using engine::Button;

namespace {

class SDKUILoginLimitView : public SDKUILoginBase {
  public:
    void Show(const sdk::LoginUIPage& page) override {
        if (!page.Extra.empty()) contentText->text = page.Extra;
        SDKUILoginBase::Show(page);
    }

  private:
    void Init() override {
        OnClickCloses(*closeButton);
        OnClick(*otherLoginButton, [this] { UIHandler().SwitchOther(); });
        OnClick(*contactButton, [this] { UIHandler().OpenContactUs(); });
    }

    NODES(engine::Text, contentText);
    NODES(Button, closeButton, otherLoginButton, contactButton);
};
COMPONENT(SDKUILoginLimitView);

class SDKUICoolDownTipsView : public SDKUILoginBase {
  public:
    void Show(const sdk::LoginUIPage& page) override {
        if (!page.Extra.empty()) contentLabel->text = page.Extra;
        SDKUILoginBase::Show(page);
    }

  private:
    void Init() override {
        OnClickCloses(*closeButton);
        OnClick(*recallButton, [this] { UIHandler().RevokeDeleteAccount(); });
        OnClick(*switchButton, [this] { UIHandler().SwitchOther(); });
    }

    NODES(engine::Text, contentLabel);
    NODES(Button, closeButton, recallButton, switchButton);
};
COMPONENT(SDKUICoolDownTipsView);

// The page for players whose real name is not verified. Its button only shows a message. The game
// verifies real names on another page, after the login (realname_view.h).
class SDKUIAntiAddictionView : public SDKUILoginBase {
    void Init() override {
        OnClickCloses(*closeButton);
        OnClick(*commitButton, [this] { toastUI.ShowFail("实名认证功能暂未开发"); });
        OnClick(*otherLoginButton, [this] { UIHandler().SwitchOther(); });
    }

    NODES(engine::InputField, nameInputField, idInputField);
    NODES(Button, closeButton, commitButton, otherLoginButton);
};
COMPONENT(SDKUIAntiAddictionView);

}  // namespace
