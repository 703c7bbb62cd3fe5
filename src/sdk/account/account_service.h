// The account module of the SDK. Contains the services for logins and bindings, and notifies the
// SDK's other modules of logins and logouts. Games use it through tovik_account.h.
#pragma once

#include <string>
#include <vector>

#include "sdk/account/account_manager.h"
#include "sdk/account/bind_service.h"
#include "sdk/account/heartbeat.h"
#include "sdk/account/login_service.h"
#include "sdk/core/services.h"

namespace sdk {

class AccountService : public IRegisterAccountService {
  public:
    static AccountService& Instance();
    // Call this at program start, before the SDK is started.
    static void PreRegisterModule();

    AccountManager Manager;
    BindService Binding{Manager};
    LoginService Logins{Manager, Binding};

    void Setup() override;

    // Removes the token and the profile from this device. Sends no request to the account service.
    void Logout();
    void DeleteAccount(const std::string& code, DeleteAccountCallable callable);
    void UpdateProfile(UpdateProfileCallable callable);

    // Returns the accounts saved on this device.
    std::vector<UserProfile> GetLocalRecord() const;
    void RemoveLocalRecord(const std::string& uid);

    std::optional<ModelInnerToken> InnerToken() const override;
    std::optional<ModelProfile> Profile() const override;
    void RefreshInnerToken(ResultCallable<> callable) override;
    std::map<std::string, std::string> ExtraData() const override { return Manager.ExtraData(); }

  private:
    static void SendHeartbeat();

    Heartbeat heartbeat_{0.5, 120, SendHeartbeat};
};

}  // namespace sdk
