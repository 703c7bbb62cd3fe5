// Starts the game without its first panels and logs a player in. For commands that need only one
// part of the game.
//
//   dev::Lobby lobby({.account = file});
//   if (!lobby.WaitForLogin()) return 1;
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "drive/shared_clock.h"
#include "local_server/local_server.h"

namespace dev {

// Copies a saved account, because the local server saves all changes. The file may contain
// comments. Returns the path of the copy. Throws an exception if the file contains no account,
// because the server would create a new one.
std::string CopyAccount(const std::string& file);

class Lobby {
  public:
    struct Options {
        std::string server;   // address of the game service; empty: starts a local server
        std::string account;  // a saved account, which is not changed; empty: a new account
        std::function<void(const std::string&)> log = nullptr;  // gets the local server's log
        // The local server gives the same responses in the same frames whenever the same panels are
        // opened. It then only answers during RunFast().
        bool isRepeatable = false;
    };
    explicit Lobby(const Options& options);  // throws an exception if the account can't be read

    // Waits for the login. On failure, prints an error and returns false.
    bool WaitForLogin();
    // Runs frames in real time, so that a server has time to answer.
    static void Run(double seconds);
    // Runs frames as fast as possible. The local server answers within each frame, even on a busy
    // machine.
    void RunFast(double seconds) const;

    // Returns the address of the game service.
    const std::string& Address() const { return address_; }
    // Returns the last verification code that the local server has sent to the player. To be used
    // only if isRepeatable, because the server would otherwise write it on its own thread.
    const std::string& VerificationCode() const { return *code_; }
    // Sets the local server's behaviour, such as "code 102 for BuyShopGoodReq". Returns an error
    // message, empty on success.
    std::string SimulateFaults(const std::string& text);
    // Sends a notification from the local server, such as "NotifyPower" with {"power": 120}.
    // Returns an error message, empty on success.
    std::string Notify(const std::string& name, const std::string& json);

  private:
    const std::shared_ptr<std::string> code_ = std::make_shared<std::string>();
    std::optional<SharedClock> clock_;  // set if there is a local server
    std::unique_ptr<server::LocalServer> server_;
    std::string address_;
};

}  // namespace dev
