/*
 * Lets the account SDK open and close its pages in the game. A single Pages object registers
 * itself as the SDK's user interface and holds a view for each page. Each request to open a page
 * passes a callback that receives the page's component and gives it the SDK's handler, if there is
 * one. From then on, the player's taps go from the page to the handler, and the SDK answers by
 * calling the closing methods here. Handlers are not owned, so they have to outlive the page that
 * uses them.
 */
#include "ui/account/account_pages.h"

#include "engine/engine.h"
#include "sdk/account/account_ui.h"
#include "ui/account/agreement_view.h"
#include "ui/account/bind_view.h"
#include "ui/account/login_controller.h"
#include "ui/account/realname_view.h"
#include "ui/account/user_center_view.h"

using sdk::IBindViewUIHandler;
using sdk::ILoginUIHandler;

namespace {

class Pages : public sdk::AccountUI {
  public:
    Pages() { Use(this); }
    // Withdraws the registration made in the constructor, so that the SDK doesn't keep a pointer
    // to a destroyed object.
    ~Pages() override { Use(nullptr); }

    bool OpenLogin(const sdk::LoginUIPage& page, ILoginUIHandler& handler) override {
        // The callback has its own copy of `page` and can therefore run after OpenLogin() has
        // returned.
        login_.Open(
            [page, &handler](SDKUILoginController& controller) {
                // Set before the first page opens, because login pages use the handler while they
                // are set up, for example to fill in a known account.
                controller.UIHandler = &handler;
                controller.OpenPage(page);
            },
            CancelCallback(handler));
        return true;
    }
    void CloseLogin() override { login_.Close(); }

    bool OpenBind(sdk::CodeCategory category, IBindViewUIHandler& handler) override {
        bind_.Open(
            [category, &handler](SDKUIBindView& view) {
                view.Handler = &handler;
                // Only a phone number can be required. For an email address, the close button
                // stays visible in any case.
                category == sdk::CodeCategory::Email
                    ? view.ReloadBindEmailUI()
                    : view.RoloadBindPhoneUI(handler.IsForedBindPhone());
            },
            CancelCallback(handler));
        return true;
    }
    void CloseBind() override {
        bind_.Close();
        // If the user center is open as well, its profile is updated. This also happens after a
        // cancelled binding, as CloseBind() isn't told the result.
        if (SDKUIUserCenterView* const opener = userCenter_.Get()) opener->UpdateProfile();
    }

    bool OpenRealname(sdk::IRealnameAuthentication& handler) override {
        realname_.Open([&handler](SDKUIComplianceView& view) { view.RealnameAuthImpl = &handler; });
        return true;
    }
    void CloseRealname() override { realname_.Close(); }

    bool OpenUserCenter(const engine::NativeObject& handler) override {
        userCenter_.Open([=, this](SDKUIUserCenterView& view) {
            view.Open(handler, [this] { userCenter_.Close(); });
        });
        return true;
    }
    void AnswerUserCenter(const std::string& callbackId, const sdk::ServiceError* error) override {
        // The answer can arrive after the user center was closed. It is dropped then.
        if (SDKUIUserCenterView* const view = userCenter_.Get()) view->OnResult(callbackId, error);
    }
    void CloseUserCenter() override {
        // Leaves the closing to the view, which has received the callback that calls
        // userCenter_.Close().
        if (SDKUIUserCenterView* const view = userCenter_.Get()) view->Close();
    }

    void Toast(const std::string& text, sdk::ToastStyle style) override {
        ToastUI().Show(ForPlayers(text), 1, style);
    }
    void ShowIndicator() override {
        indicator_.Open([](engine::Canvas&) {});
    }
    void HideIndicator() override { indicator_.Close(); }
    void Alert(const std::string& title, const std::string& content, const std::string& button,
               std::function<void()> onButton) override {
        alert_.OpenAnother(ShowWithButton(title, content, button, std::move(onButton)));
    }
    void PlayTimeAlert(const std::string& title, const std::string& content,
                       const std::string& button, std::function<void()> onButton) override {
        // Closes a play time message that is still open, so that the new one replaces it. The view
        // is separate from `alert_`, although both use the same prefab, so other alerts stay open.
        playTimeAlert_.Close();
        playTimeAlert_.Open(ShowWithButton(title, content, button, std::move(onButton)));
    }

  private:
    // Returns the callback for a page that can't be loaded. The callback cancels the login or the
    // binding, which the player can't finish without the page.
    template <class Handler>
    static std::function<void()> CancelCallback(Handler& handler) {
        return [&handler] { handler.CloseUI(); };
    }
    static std::function<void(SDKUIAlert&)> ShowWithButton(const std::string& title,
                                                           const std::string& content,
                                                           const std::string& button,
                                                           std::function<void()> onButton) {
        // Copies the strings and the function, although the strings are passed by reference,
        // because the alert may be shown after the caller's strings are gone.
        return [=](SDKUIAlert& alert) { alert.Show(title, content, {}, {button, onButton}); };
    }

    SdkView<SDKUILoginController> login_{"TSDKLoginView/LoginController", "TovikLoginView"};
    SdkView<SDKUIBindView> bind_{"TSDKBindView/BindView", "TovikBindView"};
    SdkView<SDKUIComplianceView> realname_{"Compliance/ComplianceUI", "TovikComplianceView"};
    SdkView<SDKUIUserCenterView> userCenter_{"TSDKUserCenter/UserCenter", "TovikUserCenter"};
    SdkView<SDKUIAlert> alert_{"TovikSDK/UI/AlertView", "AlertView"};
    SdkView<SDKUIAlert> playTimeAlert_{"TovikSDK/UI/AlertView", "AlertView"};
    SdkView<engine::Canvas> indicator_{"TSDK/LoadingIndicator", "Loading"};
};

}  // namespace

void AccountPages::Install() {
    engine::Engine::Part<Pages>();
    // The agreement has an interface of its own, apart from sdk::AccountUI, so it is registered
    // separately. The service takes ownership of the page.
    sdk::AgreementService::Service().UseUI(std::make_unique<AgreementUI>());
}
