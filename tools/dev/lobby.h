// The game with everything but its first panels, and a player who is logged in: for commands that
// look at one thing without the way that leads there.
//
//   dev::Lobby lobby({.account = file});
//   if (!lobby.Wait()) return 1;
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "local_server/local_server.h"

namespace dev {

class Lobby {
  public:
    struct Options {
        std::string server;   // address of the game service; none: a server of its own
        std::string account;  // the file in which that keeps the player; none: a new one
        std::function<void(const std::string&)> log = nullptr;  // of that server
    };
    explicit Lobby(const Options& options);

    // Whether the player came in before long. If not, the terminal tells.
    bool Wait();
    // Frames at the pace of the world, so that the server has time to answer.
    static void Run(double seconds);
    // Frames as fast as they can be had. Its own server answers in each of them, however busy the
    // machine is.
    void Hurry(double seconds) const;

    // Of the game service.
    const std::string& Address() const { return address_; }
    // Of its own server, from now on: "code 102 for BuyShopGoodReq". What is wrong with the words.
    std::string Behave(const std::string& words);

  private:
    std::unique_ptr<server::LocalServer> server_;
    std::string address_;
};

}  // namespace dev
