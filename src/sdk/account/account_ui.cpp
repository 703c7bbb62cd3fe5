#include "sdk/account/account_ui.h"

#include "engine/engine.h"
#include "sdk/core/services.h"

namespace sdk {
namespace {

struct Pages {
    AccountUI noPages;
    AccountUI* current = &noPages;
    int indicators = 0;
};
Pages& State() {
    return engine::Engine::Part<Pages>();
}

}  // namespace

AccountUI& AccountUI::Current() {
    return *State().current;
}
void AccountUI::Use(AccountUI* pages) {
    State().current = pages ? pages : &State().noPages;
}

std::string Localized(const std::string& identifier) {
    return ModuleRegister::Find<IRegisterLocalization>()->GetLocalizedString(identifier);
}

LoadingIndicator::LoadingIndicator(bool isShown) : isShown_(isShown) {
    if (isShown_ && State().indicators++ == 0) AccountUI::Current().ShowIndicator();
}
LoadingIndicator::~LoadingIndicator() {
    if (isShown_ && --State().indicators == 0) AccountUI::Current().HideIndicator();
}

}  // namespace sdk
