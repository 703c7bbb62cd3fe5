// Logs players in with the maker's accounts, and lets in who may play now: see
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
    // A login takes the place of the one before it, which then answers nobody.
    void Login(LoggedIn onSuccess, Action onFail) override;
    void Logout() override;
    void Restart(Action onSuccess, Action onFail) override;

    // Asks for the player's real name if need be. `onSuccess` comes once he may play, and only
    // once: what is checked later, while he plays, is no login.
    void StartCompliance(Action onSuccess);
    // The account alone, a moment later: for whoever hears that another login has just ended.
    void AgainLogin(sdk::LoginCallable callable);

  private:
    void OnRealnameCerResult(const sdk::RealnameCerResult& result);

    std::unique_ptr<engine::CancellationSource> login_;
    Action onMayPlay_;
};

// The same without any SDK, for a server that does not ask who plays.
class EditorSDK : public ISDK {
  public:
    bool IsTovikAccount() const override { return false; }
    void Login(LoggedIn onSuccess, Action onFail) override;
    void Logout() override;
    void Restart(Action onSuccess, Action onFail) override;

    static std::string GetAppID() { return "editor_app_id"; }
};
