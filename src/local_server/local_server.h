// A local replacement for the game's servers, on a single port: the game service over HTTP, and the
// gateway with the game server over WebSocket. Responses come from the JSON files in content/server
// and from the config tables. Requests change the players' accounts, which are saved. The services
// that the SDK uses are included (sdk_services.h).
//
//   server::LocalServer server;
//   server.Address();  // "127.0.0.1:41873/0c5e..."; the client first requests /game_setting.json
//
// The server runs on its own thread until the object is destroyed. It shares only the schemas of
// the messages and tables with the client's code, so that each one tests the other.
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
        unsigned short port = 0;  // 0: any free port
        std::string texts = InContent("server");
        // The file for the player's account. The file of the account service is in the same folder.
        // Empty: both are only kept in memory.
        std::string save;
        std::string events;  // the file for the analytics events that the client sends
        // These are called on the server's thread.
        std::function<void(const std::string&)> log = nullptr;            // writes a log line
        std::function<void(const std::string& code)> sendCode = nullptr;  // sends codes
        std::function<void()> cannotKeep = nullptr;  // the account can't be saved
        // The account was damaged and has been reset. The damaged file is kept under this path.
        std::function<void(const std::string& file)> lost = nullptr;
    };

    // Throws if the port is in use or a data file is invalid.
    explicit LocalServer(Options options);
    LocalServer();
    LocalServer(const LocalServer&) = delete;
    ~LocalServer();

    std::string Address() const;
    std::string Host() const;  // without the key: serves only web pages

    // These functions can be called from any thread. They take effect before they return.
    void Behave(const Behaviour& behaviour);
    void CutLinks();
    // Waits until the server has handled everything that it has received, except delayed responses.
    // A test that calls this after each frame gets the responses in the next frame, even on a busy
    // machine.
    void Settle() const;
    // Runs a command of the account service (accounts.h), such as "ban 13800000000 3600". Returns
    // an error message, empty on success.
    std::string Tell(const std::string& words);
    // Sends a notification, such as "NotifyPower" with {"power": 120}. Returns an error message,
    // empty on success.
    std::string Push(const std::string& name, const std::string& json);

  private:
    class Site;
    std::unique_ptr<Site> site_;
};

}  // namespace server
