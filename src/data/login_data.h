// The login to the game server. Once it has let the player in, his data begin.
#pragma once

#include <functional>

#include "data/data_module.h"

namespace Account {
class LoginRsp;
}

class LoginData : public DataModule {
  public:
    using DataModule::OnLogin;

    // After each dial; `callBack` hears every answer. A lost link that is back changes no data.
    void LoginToServe(bool isReconn, std::function<void(const Account::LoginRsp&)> callBack);
    void OnLogin(const Account::LoginRsp& answer);
};
