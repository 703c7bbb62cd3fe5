// The game server: answers the requests of the logged-in player and sends notifications about the
// account. A repeated request gets the same response again.
//
// A message is one byte with the service's number, one byte with the message's number, and a
// Protocol Buffers body.
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "local_server/message_fuzzer.h"
#include "local_server/player_account.h"
#include "local_server/rules.h"
#include "local_server/simulated_faults.h"

namespace server {

class GameServer {
  public:
    // A client's connection, which the gateway provides.
    class Peer {
      public:
        virtual ~Peer() = default;
        virtual void Send(std::string message) = 0;
    };

    // The first player logs in with `loginToken`. Other players append their id in the account
    // service to this token, such as "_100002".
    //
    // The callbacks write a log line, report that an account can't be saved, and report the damaged
    // file of an account that had to be reset.
    GameServer(PlayerAccount account, std::string loginToken,
               std::function<void(const std::string&)> log,
               std::function<void()> onSaveFailed = nullptr,
               std::function<void(const std::string&)> onAccountReset = nullptr)
        : loginToken_(std::move(loginToken)),
          log_(std::move(log)),
          onSaveFailed_(std::move(onSaveFailed)),
          onAccountReset_(std::move(onAccountReset)) {
        account_ = &Add("", std::move(account));
    }
    // Tries again to save the accounts that could not be saved before.
    ~GameServer();

    // Returns false if the message is invalid.
    bool Receive(Peer& peer, std::string_view message);
    // To be called when a client has disconnected.
    void Disconnect(const Peer& peer);
    // Sends a notification to the client, if one is logged in.
    void Notify(const IResponse& notification);
    // To be called when the client sends a ping. Starts a new day if midnight has passed, even if
    // the player sends no request. If the account could not be saved, tries again.
    void OnPing();

    PlayerAccount& Player() { return *account_; }  // the account that logged in last
    // Deletes the account of a player, by id in the account service. If the player is still logged
    // in, they have to log in again.
    void DeletePlayer(const std::string& player);
    // Returns whether the player has not chosen a character yet.
    bool IsNewPlayer(const std::string& player);

    // Called when a player enters or leaves the game, with the player's id in the account service.
    std::function<void(const std::string& player, bool isPlaying)> onPlaying;

    SimulatedFaults faults;
    // Returns the simulated delay of the messages for the current request, in milliseconds.
    int Delay() const { return isAffected_ ? faults.delay : 0; }

  private:
    void Login(Peer& peer, const IRequest& request, IResponse& response);
    void SetClient(Peer* client, const std::string& player);
    std::string Answer(Peer& peer, const IRequest& request);
    void AnswerPlayer(const IRequest& request, IResponse& response);
    // Saves the account. Reports a failure once, and again after each match, so that the player
    // does not go on playing without knowing that nothing is saved.
    void Save();
    std::optional<std::string> PlayerIdOf(const std::string& token) const;
    PlayerAccount& AccountOf(const std::string& player);
    PlayerAccount& Add(const std::string& player, PlayerAccount account);
    std::string WriteNotification(const IResponse& notification);
    std::string Write(const IMessage& message);

    std::map<std::string, PlayerAccount> accounts_;
    PlayerAccount* account_ = nullptr;  // the account that logged in last
    std::string loginToken_;
    std::function<void(const std::string&)> log_;
    std::function<void()> onSaveFailed_;
    std::function<void(const std::string&)> onAccountReset_;
    Rules rules_;
    Peer* client_ = nullptr;  // the logged-in client, or null
    std::string player_;      // the player who uses it, by id in the account service
    int logins_ = 0;
    // The number of pings after the login since the last notification of each kind, by identity.
    // From the second ping on, the client has received it, because it sends each ping after the
    // response to the previous one.
    std::map<int, int> pingsSince_;
    bool isAffected_ = true;  // whether `faults` affects the current request
    MessageFuzzer fuzzer_{0};
    int fuzzSeed_ = 0;  // the seed with which fuzzer_ was created

    // A response, and the notifications that were sent before and after it. If the client repeats
    // the request on a new connection, all of them are sent again, because the old connection may
    // have lost them.
    struct SentResponse {
        int identity;
        std::vector<std::string> messages;
        int login;  // value of logins_ when `messages` were last sent
    };
    std::map<int, SentResponse> sentResponses_;  // by request id
};

}  // namespace server
