// The server's side of the gateway protocol, for one WebSocket: splits the received bytes into
// frames and passes the messages of each connection to the game server. Frames have little-endian
// numbers:
//
//   u32 length of the rest | u32 connection | body
//
// Frames of connection 0 contain commands. The client sends 0 (dial: open a connection) and 4
// (close), the server 1 (accept), 3 (refuse) and 4 (close). Both send 5 (ping).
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

    // Returns false if the data is invalid. The caller then closes the WebSocket.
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
