// Logs players in to the account service and checks whether they may play now. See
// sdk/account/tovik_account.h.
#pragma once

#include "engine/tasks/life.h"
#include "login/isdk.h"
#include "sdk/account/callables.h"

namespace sdk {
struct RealnameCerResult;
}

class TovikSDK : public ISDK, public engine::Owner {
  public:
    bool IsTovikAccount() const override { return true; }
    // Cancels a login that is still running. Its callbacks are not called.
    void Login(LoggedIn onSuccess, Action onFail) override;
    void Logout() override;
    void Restart(Action onSuccess, Action onFail) override;

    // Checks the player's real name if necessary. Calls onSuccess once, as soon as the player may
    // play. Later checks during the game do not call it again.
    void StartCompliance(Action onSuccess);
    // Logs in to the account after a short delay, without the check. Can be called while another
    // login is ending.
    void AgainLogin(sdk::LoginCallable callable);

  private:
    void OnRealnameCerResult(const sdk::RealnameCerResult& result);

    std::unique_ptr<engine::CancellationSource> login_;
    Action onMayPlay_;
};

// Logs in without the account service, for servers that do not check accounts.
class EditorSDK : public ISDK {
  public:
    bool IsTovikAccount() const override { return false; }
    void Login(LoggedIn onSuccess, Action onFail) override;
    void Logout() override;
    void Restart(Action onSuccess, Action onFail) override;

    static std::string GetAppID() { return "editor_app_id"; }
};
