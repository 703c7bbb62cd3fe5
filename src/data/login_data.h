// The login to the game server. When it succeeds, all data modules start.
#pragma once

#include <functional>

#include "data/data_module.h"

namespace Account {
class LoginRsp;
}

class LoginData : public DataModule {
  public:
    using DataModule::OnLogin;

    // Called after each connection to the game server. `callBack` receives every response. A
    // reconnection does not change any data.
    void LoginToServe(bool isReconn, std::function<void(const Account::LoginRsp&)> callBack);
    void OnLogin(const Account::LoginRsp& answer);
};
