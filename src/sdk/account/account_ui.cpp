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
Pages& CurrentPages() {
    return engine::Engine::Part<Pages>();
}

}  // namespace

AccountUI& AccountUI::Current() {
    return *CurrentPages().current;
}
void AccountUI::Use(AccountUI* pages) {
    CurrentPages().current = pages ? pages : &CurrentPages().noPages;
}

std::string Localized(const std::string& identifier) {
    return ModuleRegister::Find<IRegisterLocalization>()->GetLocalizedString(identifier);
}

LoadingIndicator::LoadingIndicator(bool isShown) : isShown_(isShown) {
    if (isShown_ && CurrentPages().indicators++ == 0) AccountUI::Current().ShowIndicator();
}
LoadingIndicator::~LoadingIndicator() {
    if (isShown_ && --CurrentPages().indicators == 0) AccountUI::Current().HideIndicator();
}

}  // namespace sdk
