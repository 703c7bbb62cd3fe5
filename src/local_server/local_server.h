// The built-in server. It replaces the game's servers on this machine, on a single port: the game
// service over HTTP, the gateway with the game server over WebSocket, and the services that the SDK
// uses (sdk_services.h). Responses come from the JSON files in content/server and from the config
// tables. Requests change the players' accounts, which are saved.
//
//   server::LocalServer server;
//   server.Address();  // "127.0.0.1:41873/0c5e..."; the client first requests /game_setting.json
//
// The server usually runs on its own thread until the object is destroyed. It shares only the
// definitions of messages and tables with the client, so that errors in one are noticed by the
// other.
//
// Where to look next: game_server.h receives the client's requests, rules.h lists the rules that
// answer them, and the rules change the account in player_account.h.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "local_server/content.h"
#include "local_server/simulated_faults.h"

namespace server {

class LocalServer {
  public:
    struct Options {
        unsigned short port = 0;                          // 0: any free port
        std::string contentFolder = InContent("server");  // JSON files for responses
        // The file of the first player's account. The other players' accounts and the file of the
        // account service are in the same folder. Empty: all are only kept in memory.
        std::string accountFile;
        std::string eventsFile;  // file for the received analytics events; empty: none
        int seed = 0;            // of the random numbers in rewards; 0: different at each start
        // Uses no thread of its own, but handles what it has received in WaitUntilIdle() and
        // FinishFrame(). Each response then arrives in the same frame whenever a game is repeated.
        bool answersBetweenFrames = false;
        // The following functions are called on the server's thread.
        std::function<void(const std::string&)> log = nullptr;  // writes a log line
        // Sends a verification code to the player.
        std::function<void(const std::string& code)> sendCode = nullptr;
        std::function<void()> onCodeUsed = nullptr;  // called when the player has entered the code
        std::function<void()> onSaveFailed = nullptr;  // called when an account can't be saved
        // Called when an account was damaged and has been reset. The damaged file has been renamed
        // to `file`.
        std::function<void(const std::string& file)> onAccountReset = nullptr;
    };

    // Throws if the port is in use or a data file is invalid.
    explicit LocalServer(Options options);
    LocalServer();
    LocalServer(const LocalServer&) = delete;
    ~LocalServer();

    std::string Address() const;
    // Returns the address without the secret key. It only gives access to web pages.
    std::string Host() const;

    // These functions can be called from any thread. They take effect before they return.
    void SimulateFaults(const SimulatedFaults& faults);  // replaces earlier faults
    // Closes all WebSockets without a closing handshake, as if the network had failed.
    void DropWebSockets();
    // Waits until the server has handled everything that it has received, except delayed responses.
    // A test that calls this after each frame gets the responses in the next frame, even on a busy
    // machine.
    void WaitUntilIdle() const;
    // The same, but also waits for the time of this frame, in seconds, while responses are delayed.
    // Otherwise, much game time could pass before they arrive, and the client would give up.
    void FinishFrame(double seconds) const;
    // Runs a command of the account service, such as "ban 13800000000 3600"; `./dev server` lists
    // them. Returns an error message, empty on success.
    std::string RunCommand(const std::string& command);
    // Sends a notification, such as "NotifyPower" with {"power": 120}. Returns an error message,
    // empty on success.
    std::string Notify(const std::string& name, const std::string& json);

  private:
    class Implementation;
    std::unique_ptr<Implementation> implementation_;
};

}  // namespace server
