// Binds phone numbers, email addresses and providers' accounts (such as WeChat) to the player's
// account, so that the player can log in with them, and unbinds them. Only one binding runs at a
// time.
#pragma once

#include <functional>
#include <string>

#include "sdk/account/account_manager.h"
#include "sdk/account/account_ui.h"
#include "sdk/account/bind_info.h"

namespace sdk {

class BindService : public IBindViewUIHandler, public engine::Owner {
  public:
    explicit BindService(AccountManager& accounts) : accounts_(accounts) {}
    void Initialize();

    // Binds a phone number on the mainland, or an email address overseas. The password is used only
    // overseas.
    void BindEmailOrPhone(const std::string& number, const std::string& password,
                          const std::string& code, BindCallable callable);
    void BindProvider(AccountProviders provider, BindCallable callable);
    bool IsBinding() const { return isBinding_; }

    void UnBindProvider(AccountProviders provider, UnbindCallable callable);
    void UnBindProvider(const std::string& bindId, UnbindCallable callable);
    void FetchBindInfo(BindStatusCallable callable);

    // Opens the binding page during a login that requires a phone number. Returns the result of the
    // login once the player has bound a phone number or closed the page.
    engine::Task<Reply<LoginResult>> ForcePhoneNumber(std::string bindCode);
    // Opens the binding page for a player who is already logged in.
    void ExecuteBindAccountFromUI();

    bool IsForedBindPhone() const override { return !bindCode_.empty(); }
    void CloseUI() override;
    void ForedBindAccountWithPhone(const std::string& phoneNumber, const std::string& code,
                                   std::function<void(const ServiceError&)> onFailure) override;
    void BindAccountWithPhone(const std::string& phoneNumber, const std::string& code) override;
    void BindAccountWithEmail(const std::string& email, const std::string& password,
                              const std::string& code) override;
    void SendVerificationCode(const std::string& account, CodeCategory category, CodeAction action,
                              std::function<void(SendCodeStatus)> status) override;

  private:
    // A function that binds a phone number, an email address or a provider's account. It receives
    // the current token and returns the token to use from then on.
    using Bind = std::function<engine::Task<Reply<InnerToken>>(const InnerToken& oldToken)>;

    void Begin(BindCallable callable, Bind bind);
    engine::Task<> Run(BindCallable callable, Bind bind);
    engine::Task<Reply<InnerToken>> BindNumber(InnerToken oldToken, std::string number,
                                               std::string password, std::string code);
    engine::Task<Reply<InnerToken>> BindProvider(InnerToken oldToken, AccountProviders provider);
    engine::Task<> UnBind(std::string bindId, UnbindCallable callable);
    void BindFromPage(const std::string& number, const std::string& password,
                      const std::string& code);

    AccountManager& accounts_;
    bool isBinding_ = false;
    std::string bindCode_;  // identifies the login that requires a phone number; empty: none
    engine::CompletionSource<Reply<LoginResult>> forcedBinding_;
};

}  // namespace sdk
