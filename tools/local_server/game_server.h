// The game server itself: knows who is logged in, answers each request once however often it comes,
// and sends what the account has to tell. A message is its service's number, its own and its
// Protocol Buffers.
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "local_server/behaviour.h"
#include "local_server/liar.h"
#include "local_server/player_account.h"
#include "local_server/rules.h"

namespace server {

class GameServer {
  public:
    // A client, as far as the gateway tells.
    class Peer {
      public:
        virtual ~Peer() = default;
        virtual void Send(std::string message) = 0;
    };

    // The token lets the first player in. With "_100002" behind it, it is that player's whom the
    // maker's accounts know by this number.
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

    // False when the client talks nonsense.
    bool Receive(Peer& peer, std::string_view message);
    void Forget(const Peer& peer);
    void Push(const IResponse& push);
    // The player is still there, and may have asked for nothing since midnight.
    void OnPing();

    PlayerAccount& Player() { return *account_; }  // who is logged in, or was last
    bool IsNewPlayer(const std::string& player) { return AccountOf(player).Snapshot().sex() > 1; }

    Behaviour behaviour;
    int Delay() const { return isConcerned_ ? behaviour.delay : 0; }

  private:
    void Login(Peer& peer, const IRequest& request, IResponse& answer);
    std::string Answer(Peer& peer, const IRequest& request);
    void AnswerPlayer(const IRequest& request, IResponse& answer);
    void Save();  // the account; the player hears it when that fails
    std::optional<std::string> PlayerOf(const std::string& token) const;
    PlayerAccount& AccountOf(const std::string& player);
    PlayerAccount& Add(const std::string& player, PlayerAccount account);
    std::string WritePush(const IResponse& push);
    std::string Write(const IMessage& message);

    std::map<std::string, PlayerAccount> accounts_;
    PlayerAccount* account_ = nullptr;  // of who is logged in, or was last
    std::string loginToken_;
    std::function<void(const std::string&)> log_;
    std::function<void()> cannotKeep_;
    std::function<void(const std::string&)> lost_;
    Rules rules_;
    Peer* player_ = nullptr;  // who is logged in
    int logins_ = 0;
    bool isConcerned_ = true;  // the behaviour holds for the request that is answered now
    Liar liar_{0};
    int lies_ = 0;  // which liar that is

    // With the pushes before and behind it: a lost link may have lost all of them.
    struct Answered {
        int identity;
        std::vector<std::string> messages;
        std::size_t answer;  // which of them it is
        int login;           // the last that carried them
    };
    std::map<int, Answered> answered_;  // by the client's number for the request
};

}  // namespace server
