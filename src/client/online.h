// The way to the game's servers: logs in to the game service, then to the game server behind it,
// and there again whenever a lost link is back. What the logins yield stands in the App; nobody has
// to wait for it.
//
//   Online online;
//   online.LogIn("http://127.0.0.1:18700");
#pragma once

#include <memory>
#include <string>

#include "engine/tasks/life.h"
#include "engine/tasks/task.h"
#include "net/network_screen.h"

namespace Account {
class LoginRsp;
}
namespace Player {
class EnterMainViewRsp;
}

class Online : public engine::Owner {
  public:
    explicit Online(std::shared_ptr<NetworkScreen> screen = std::make_shared<NetworkScreen>());

    void LogIn(const std::string& service);
    // Whether the game server takes requests now.
    static bool IsLoggedIn();

    engine::Signal<const std::string&> onFail;  // the game service lets nobody in; logged already
    engine::Signal<bool> onDial;                // before each login; true after a lost link
    engine::Signal<const Account::LoginRsp&> onLogin;
    engine::Signal<const Player::EnterMainViewRsp&> onSnapshot;  // once, after the first login

  private:
    engine::Task<> AskService();
    void Fail(const std::string& why);
    void Connect();
    void EnterServer(bool isReconnection);

    std::shared_ptr<NetworkScreen> screen_;
    std::unique_ptr<engine::CancellationSource> asking_;
};
