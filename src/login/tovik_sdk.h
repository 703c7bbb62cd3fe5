// The implementations of ISDK. TovikSDK is the one that the game uses: it logs players in through
// the account SDK (sdk/account/tovik_account.h) and checks whether they may play now.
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
    // Cancels the previous login if it is still running, without calling its callbacks.
    void Login(LoggedIn onSuccess, Action onFail) override;
    void Logout() override;
    void Restart(Action onSuccess, Action onFail) override;

    // Checks the player's age and play time (tovik_compliance.h), and calls onSuccess if the player
    // may play.
    void StartCompliance(Action onSuccess);
    // Logs in again after 100 ms, without checking the play time. Because of the delay, it can be
    // called in a callback of the previous login.
    void AgainLogin(sdk::LoginCallable callable);

  private:
    void OnRealnameCerResult(const sdk::RealnameCerResult& result);

    std::unique_ptr<engine::CancellationSource> login_;
    Action onMayPlay_;
};

// Reports a successful login without asking the account service, for test servers that do not check
// accounts.
class EditorSDK : public ISDK {
  public:
    bool IsTovikAccount() const override { return false; }
    void Login(LoggedIn onSuccess, Action onFail) override;
    void Logout() override;
    void Restart(Action onSuccess, Action onFail) override;

    static std::string GetAppID() { return "editor_app_id"; }
};
