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

#include "local_server/behaviour.h"
#include "local_server/message_fuzzer.h"
#include "local_server/player_account.h"
#include "local_server/rules.h"

namespace server {

class GameServer {
  public:
    // A client's connection, which the gateway provides.
    class Peer {
      public:
        virtual ~Peer() = default;
        virtual void Send(std::string message) = 0;
    };

    // The login token alone logs in the first player. With "_100002" appended, it logs in the
    // player who has this id in the account service.
    GameServer(PlayerAccount account, std::string loginToken,
               std::function<void(const std::string&)> log,
               std::function<void()> cannotKeep = nullptr,
               std::function<void(const std::string&)> lost = nullptr)
        : loginToken_(std::move(loginToken)),
          log_(std::move(log)),
          cannotKeep_(std::move(cannotKeep)),
          lost_(std::move(lost)) {
        account_ = &Add("", std::move(account));
    }

    // Returns false if the message is invalid.
    bool Receive(Peer& peer, std::string_view message);
    void Forget(const Peer& peer);
    void Push(const IResponse& push);
    // Starts a new day if midnight has passed and the player has sent no request since.
    void OnPing();

    PlayerAccount& Player() { return *account_; }  // the account that logged in last
    bool IsNewPlayer(const std::string& player) { return AccountOf(player).Snapshot().sex() > 1; }

    Behaviour behaviour;
    int Delay() const { return isConcerned_ ? behaviour.delay : 0; }

  private:
    void Login(Peer& peer, const IRequest& request, IResponse& answer);
    std::string Answer(Peer& peer, const IRequest& request);
    void AnswerPlayer(const IRequest& request, IResponse& answer);
    void Save();  // the account; calls cannotKeep_ on failure
    std::optional<std::string> PlayerOf(const std::string& token) const;
    PlayerAccount& AccountOf(const std::string& player);
    PlayerAccount& Add(const std::string& player, PlayerAccount account);
    std::string WritePush(const IResponse& push);
    std::string Write(const IMessage& message);

    std::map<std::string, PlayerAccount> accounts_;
    PlayerAccount* account_ = nullptr;  // the one that logged in last
    std::string loginToken_;
    std::function<void(const std::string&)> log_;
    std::function<void()> cannotKeep_;
    std::function<void(const std::string&)> lost_;
    Rules rules_;
    Peer* player_ = nullptr;  // the logged-in client, or null
    int logins_ = 0;
    bool isConcerned_ = true;  // whether the behaviour affects the current request
    MessageFuzzer fuzzer_{0};
    int lies_ = 0;  // the seed of fuzzer_

    // A response with the notifications around it. If the client repeats the request on a new
    // connection, all of them are sent again, because the old connection may have lost them.
    struct Answered {
        int identity;
        std::vector<std::string> messages;
        std::size_t answer;  // the response's index in messages
        int login;           // the number of the login that they were last sent to
    };
    std::map<int, Answered> answered_;  // by request id
};

}  // namespace server
