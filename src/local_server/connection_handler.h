// Handles the HTTP and WebSocket connections of the built-in server. Two functions answer the HTTP
// requests. Data from a WebSocket is passed to a Gateway, which receives the messages for the game
// server. The responses of the game server are sent with simulated faults, such as a delay.
#pragma once

#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <deque>
#include <functional>
#include <memory>
#include <vector>

#include "local_server/game_server.h"
#include "local_server/sdk_services.h"

namespace server {

class ConnectionHandler {
  public:
    using Answer = std::function<HttpResponse(HttpRequest request, const std::string& target)>;
    using Page = std::function<HttpResponse(const std::string& target)>;

    // Each path that the client requests starts with the secret key, such as "/0c5e". The function
    // `answer` answers these requests. `page` answers all other requests, and returns only web
    // pages.
    ConnectionHandler(std::string key, GameServer& game, std::uint32_t gameId, Answer answer,
                      Page page)
        : key_(std::move(key)),
          game_(game),
          gameId_(gameId),
          answer_(std::move(answer)),
          page_(std::move(page)) {}

    boost::asio::awaitable<void> Serve(boost::asio::ip::tcp::socket socket);
    // Closes all WebSockets without a closing handshake, as if the network had failed.
    void DropWebSockets();
    bool IsDelayingResponses() const;

  private:
    class WebSocketSession;

    // Waits before a response is sent. HttpResponse::Never: so long that the client gives up.
    boost::asio::awaitable<void> Delay(int milliseconds);

    std::string key_;
    GameServer& game_;
    std::uint32_t gameId_;
    int delayedResponses_ = 0;  // of HTTP, except those that never arrive
    Answer answer_;
    Page page_;
    std::vector<std::weak_ptr<WebSocketSession>> sessions_;
    // Connections that have not sent the key yet, oldest first.
    std::deque<std::weak_ptr<boost::beast::tcp_stream>> unidentified_;
};

}  // namespace server
