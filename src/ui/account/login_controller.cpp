/*
 * Switches between the login pages and connects them to the handler. OpenPage() finds the view for
 * a state, hides the old view, shows the new one and then reports the change. Pages reach the
 * handler through the controller above them in the scene, so UIHandler must be set before a page
 * uses it.
 */
#include "ui/account/login_controller.h"

#include "engine/scene/component_type.h"
#include "sdk/account/log.h"

COMPONENT(SDKUILoginController);

using sdk::LoginUIPage;
using sdk::UILoginPageState;

void SDKUILoginBase::Show(const LoginUIPage&) {
    Object().SetActive(true);
}
void SDKUILoginBase::Hide() {
    Object().SetActive(false);
}

SDKUILoginController& SDKUILoginBase::Controller() const {
    return *Object().GetInParents<SDKUILoginController>();
}
sdk::ILoginUIHandler& SDKUILoginBase::UIHandler() const {
    return *Controller().UIHandler;
}
void SDKUILoginBase::OpenPage(UILoginPageState state) const {
    Controller().OpenPage({state});
}

SDKUILoginBase* SDKUILoginController::Find(UILoginPageState state) const {
    switch (state) {
        case UILoginPageState::LoginSelectPage:
            // Both views stand for the same state; the region decides which one is used.
            return sdk::IsMainland() ? newLoginView.Get() : loginSelectView.Get();
        case UILoginPageState::PwdLoginPage:
        case UILoginPageState::CodeLoginPage:
            return emailOrPhonePwdView.Get();
        case UILoginPageState::RegisterPage:
        case UILoginPageState::RetrievePage:
            return registerAndRetrieveView.Get();
        case UILoginPageState::LoginLimitPage:
            return loginLimitView.Get();
        case UILoginPageState::AntiAddictionPage:
            return antiAddictionView.Get();
        case UILoginPageState::CoolDownTipsPage:
            return coolDownTipsView.Get();
        case UILoginPageState::MiniGameSyncPage:
            return miniGameSyncView.Get();
        case UILoginPageState::UnknownPage:
            break;
    }
    return nullptr;
}

void SDKUILoginController::OpenPage(const LoginUIPage& page) {
    SDKUILoginBase* const next = Find(page.PageState);
    // Compares only the state, so a different Extra text does not reach a page that is already
    // open.
    if (currentPage_.PageState == page.PageState) {
        // This page is already open. It may be hidden, because the mobile carrier has shown its own
        // login page. So it is only made visible again.
        if (next) next->Object().SetActive(true);
        return;
    }
    // Must come before Show(), because two states can share a view. From PwdLoginPage to
    // CodeLoginPage, the same view is hidden and then shown; the other order would leave it
    // hidden.
    if (SDKUILoginBase* const shown = Find(currentPage_.PageState)) shown->Hide();
    next ? next->Show(page) : sdk::AccountLog().Warning("无法打开未知页面");
    // Changes after Show(), so CurrentPage() still returns the old state while the new view is
    // being shown.
    const LoginUIPage old = std::exchange(currentPage_, page);
    if (UIHandler) UIHandler->PageChanged(old, page);
}
