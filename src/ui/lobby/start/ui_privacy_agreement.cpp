// The panels in which players of the mini game (a version that runs inside another app) read and
// accept the agreements.
#include "engine/ui/text.h"
#include "login/login_helper.h"
#include "ui/framework/lists/ui_virtual_text.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"

namespace {

struct uiPrivacyAgreementProperties : UIViewProperties {
    NODES(engine::Button, BtnBg, BtnClose);
    NODES(UIVirtualText, TxtContent);
    // Invisible nodes that only contain the texts of the agreements.
    NODES(engine::Text, TxtPrivacyPolicy, TxtTermsOfUse, TxtChildProtocol);
};

class uiPrivacyAgreementPanel
    : public UIViewBehaviour<uiPrivacyAgreement, uiPrivacyAgreementProperties> {
  public:
    void OpenContent(PrivacyAgreementType privacyAgreementType) {
        // Show() is passed on as a callback instead of being called here, because it needs the
        // nodes of the opened panel.
        Open([this, privacyAgreementType] { Show(privacyAgreementType); });
    }

  private:
    void Bind() override { CloseOnClick(Nodes().BtnBg, Nodes().BtnClose); }
    void Show(PrivacyAgreementType type) {
        const uiPrivacyAgreementProperties& nodes = Nodes();
        // The position in this array must match the value of PrivacyAgreementType. A type with the
        // value 1 shows the text of TxtTermsOfUse, for example.
        const engine::Node<engine::Text>* const texts[] = {
            &nodes.TxtPrivacyPolicy, &nodes.TxtTermsOfUse, &nodes.TxtChildProtocol};
        const auto index = static_cast<std::size_t>(type);
        // A value outside the array leaves the previous text in place. Negative values are covered
        // as well, because the cast turns them into very large numbers.
        if (index < std::size(texts)) nodes.TxtContent->SetText((*texts[index])->text);
        // The player may have scrolled down in another agreement before, and the new text should
        // start at its beginning.
        nodes.TxtContent->ScrollToTop();
    }
};
PANEL(uiPrivacyAgreementPanel, OpenContent);

struct uiPrivacyAgreementConfirmProperties : UIViewProperties {
    NODES(engine::Button, BtnConfirm, BtnCancel, BtnPrivacyPolicy, BtnTermsOfUse, BtnChildProtocol);
};

class uiPrivacyAgreementConfirmPanel
    : public UIViewBehaviour<uiPrivacyAgreementConfirm, uiPrivacyAgreementConfirmProperties> {
    void Bind() override {
        const uiPrivacyAgreementConfirmProperties& nodes = Nodes();
        // The consent is stored before the panel closes. Cancel stores nothing and keeps the panel
        // open, so the player sees the message and can still agree.
        BindingClick(nodes.BtnConfirm, Sfx::General, [this] {
            LoginHelper::SetMiniGamePrivacyAgreementAgreed(true);
            Close();
        });
        BindingClick(nodes.BtnCancel, Sfx::Back, [] { UITips::Show("需要同意后才能进入游戏"); });
        BindReading(nodes.BtnPrivacyPolicy, PrivacyAgreementType::PrivacyPolicy);
        BindReading(nodes.BtnTermsOfUse, PrivacyAgreementType::TermsOfUse);
        BindReading(nodes.BtnChildProtocol, PrivacyAgreementType::ChildProtocol);
    }
    // The type is captured by value, because the click comes long after Bind() has returned.
    // Reading an agreement does not close this panel.
    void BindReading(const engine::Ref<engine::Button>& button, PrivacyAgreementType type) {
        BindingClick(button, Sfx::General, [type] { uiPrivacyAgreement::OpenContent(type); });
    }
};
PANEL(uiPrivacyAgreementConfirmPanel);

}  // namespace
