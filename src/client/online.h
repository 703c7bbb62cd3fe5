// The way to the game's servers: logs in to the game service, then to the game server behind it,
// and there again whenever a lost link is back. A login that fails is tried again, ever more
// seldom. What the logins yield stands in the App and in the player's data; nobody has to wait for
// it.
//
//   Online online;
//   online.LogIn("http://127.0.0.1:18700");
#pragma once

#include <memory>
#include <string>

#include "engine/tasks/life.h"
#include "engine/tasks/task.h"

namespace Account {
class LoginRsp;
}

class Online : public engine::Owner {
  public:
    void LogIn(const std::string& service);
    // Whether the game server takes requests now.
    static bool IsLoggedIn();

    engine::Signal<const std::string&> onFail;  // a login failed; logged already
    engine::Signal<bool> onDial;                // before each login; true after a lost link
    engine::Signal<const Account::LoginRsp&> onLogin;

  private:
    engine::Task<> AskService(int delay);
    void TryAgain(const std::string& why);
    void Connect();
    void EnterServer(bool isReconnection);
    void OnLoginAnswer(const Account::LoginRsp& answer, bool isReconnection);

    std::unique_ptr<engine::CancellationSource> asking_;
    int failures_ = 0;  // since the last login that went well
};
