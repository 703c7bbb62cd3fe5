// Stands in for the game's servers on this machine: the game service over HTTP, the gateway and
// the game server behind it over WebSocket, all at one address. It answers from the texts below
// content/server and from the game's tables, and keeps the accounts of its players, which change
// with what the client asks for. The services of the maker's SDK are there too (maker.h).
//
//   server::LocalServer server;
//   server.Address();  // "127.0.0.1:41873/0c5e..."; the client starts at its /game_setting.json
//
// It runs on a thread of its own and ends with this object. Nothing of the client is in it but the
// schemas of the messages and the tables, so that each checks the other.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "local_server/behaviour.h"
#include "local_server/content.h"

namespace server {

class LocalServer {
  public:
    struct Options {
        unsigned short port = 0;  // 0: any that is free
        std::string texts = InContent("server");
        // The file that keeps the account; the maker's accounts stand beside it. None: both are
        // forgotten.
        std::string save;
        std::string events;  // the file that gets what the client reports
        // These are called on the server's thread.
        std::function<void(const std::string&)> log = nullptr;            // a line for people
        std::function<void(const std::string& code)> sendCode = nullptr;  // by SMS or mail
        std::function<void()> cannotKeep = nullptr;  // what the player gets from now on
        // A player begins anew: his account was damaged, and lies in that file.
        std::function<void(const std::string& file)> lost = nullptr;
    };

    // Throws when the port is taken or a text is wrong.
    explicit LocalServer(Options options);
    LocalServer();
    LocalServer(const LocalServer&) = delete;
    ~LocalServer();

    std::string Address() const;
    std::string Host() const;  // the same without its key: there are only pages for a browser

    // These may be called from any thread and work at once.
    void Behave(const Behaviour& behaviour);
    void CutLinks();
    // Waits until it has answered all that it has heard, but for answers that are to come later.
    // Who does so after each frame finds them in the next one, however busy the machine is.
    void Settle() const;
    // What the maker's accounts have to go through (accounts.h): "ban 13800000000 3600".
    std::string Tell(const std::string& words);
    // Sends a push, such as "NotifyPower" with {"power": 120}. Returns what is wrong with it.
    std::string Push(const std::string& name, const std::string& json);

  private:
    class Site;
    std::unique_ptr<Site> site_;
};

}  // namespace server
