// The game server itself: knows who is logged in, answers each request once however often it comes,
// and sends what the account has to tell. A message is its service's number, its own and its
// Protocol Buffers.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "local_server/behaviour.h"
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

    GameServer(PlayerAccount account, std::string loginToken,
               std::function<void(const std::string&)> log)
        : account_(std::move(account)), loginToken_(std::move(loginToken)), log_(std::move(log)) {}

    // False when the client talks nonsense.
    bool Receive(Peer& peer, std::string_view message);
    void Forget(const Peer& peer);
    void Push(const IResponse& push);

    bool IsNewPlayer() { return account_.Snapshot().sex() > 1; }

    Behaviour behaviour;
    int Delay() const { return isConcerned_ ? behaviour.delay : 0; }

  private:
    void Login(Peer& peer, const IRequest& request, IResponse& answer);
    std::string Answer(Peer& peer, const IRequest& request);

    PlayerAccount account_;
    std::string loginToken_;
    std::function<void(const std::string&)> log_;
    Rules rules_;
    Peer* player_ = nullptr;   // who is logged in
    bool isConcerned_ = true;  // the behaviour holds for the request that is answered now

    struct Answered {
        int identity;
        std::string message;
    };
    std::map<int, Answered> answered_;  // by the client's number for the request
};

}  // namespace server
