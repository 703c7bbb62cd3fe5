#include "sdk/account/account_ui.h"

#include "engine/engine.h"
#include "sdk/core/services.h"

namespace sdk {
namespace {

struct Showing {
    AccountUI nobody;
    AccountUI* pages = &nobody;
    int waiting = 0;
};
Showing& Now() {
    return engine::Engine::Part<Showing>();
}

}  // namespace

AccountUI& AccountUI::Current() {
    return *Now().pages;
}
void AccountUI::Use(AccountUI* pages) {
    Now().pages = pages ? pages : &Now().nobody;
}

std::string Localized(const std::string& identifier) {
    return ModuleRegister::Find<IRegisterLocalization>()->GetLocalizedString(identifier);
}

Waiting::Waiting(bool isShown) : isShown_(isShown) {
    if (isShown_ && Now().waiting++ == 0) AccountUI::Current().ShowIndicator();
}
Waiting::~Waiting() {
    if (isShown_ && --Now().waiting == 0) AccountUI::Current().HideIndicator();
}

}  // namespace sdk
