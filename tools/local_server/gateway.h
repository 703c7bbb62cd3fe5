// The gateway's end of one link: cuts the client's bytes into frames, and carries connections to
// the game server. All numbers are little-endian:
//
//   u32 length of the rest | u32 connection | body
//
// Bodies of connection 0 are commands: 0 dial, 1 accept, 2 connect, 3 refuse, 4 close, 5 ping.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "local_server/game_server.h"

namespace server {

class Gateway {
  public:
    Gateway(GameServer& game, std::uint32_t gameId, std::function<void(std::string)> send)
        : game_(game), gameId_(gameId), send_(std::move(send)) {}
    Gateway(const Gateway&) = delete;
    ~Gateway();

    // False when the client sends what no client would: the link is over.
    bool Receive(std::string_view bytes);

  private:
    struct Connection : GameServer::Peer {
        Connection(Gateway& gateway, std::uint32_t id) : gateway(gateway), id(id) {}
        void Send(std::string message) override { gateway.SendFrame(id, std::move(message)); }

        Gateway& gateway;
        std::uint32_t id;
    };

    bool Handle(std::uint32_t connection, std::string_view body);
    bool HandleCommand(std::string_view body);
    void SendFrame(std::uint32_t connection, std::string body);

    GameServer& game_;
    std::uint32_t gameId_;
    std::function<void(std::string)> send_;
    std::string received_;
    std::map<std::uint32_t, Connection> connections_;
    std::uint32_t lastId_ = 0;
};

}  // namespace server
