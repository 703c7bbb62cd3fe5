// Logs in to the game server. If this succeeds, all data modules start.
#pragma once

#include <functional>

#include "data/data_module.h"

namespace Account {
class LoginRsp;
}

class LoginData : public DataModule {
  public:
    using DataModule::OnLogin;

    // Logs in. Called after each connection to the game server. `callBack` receives every response,
    // even a refusal. After a reconnection, the data modules keep their data.
    void LoginToServe(bool isReconn, std::function<void(const Account::LoginRsp&)> callBack);
    void OnLogin(const Account::LoginRsp& response);
};
