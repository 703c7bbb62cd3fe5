// One client's WebSocket: what arrives goes to the gateway, what the gateway sends goes out, late,
// twice or not at all if the server behaves so.
#pragma once

#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/message.hpp>
#include <boost/beast/http/string_body.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <deque>

#include "local_server/gateway.h"

namespace server {

class Link : public std::enable_shared_from_this<Link> {
  public:
    Link(boost::asio::ip::tcp::socket socket, GameServer& game, std::uint32_t gameId);

    boost::asio::awaitable<void> Run(
        boost::beast::http::request<boost::beast::http::string_body> upgrade);
    void Cut();  // at once and without a word

  private:
    struct Message {
        std::chrono::steady_clock::time_point due;
        std::string bytes;
    };

    void Send(std::string bytes);
    boost::asio::awaitable<void> Write();

    boost::beast::websocket::stream<boost::asio::ip::tcp::socket> stream_;
    GameServer& game_;
    Gateway gateway_;
    std::deque<Message> messages_;
    boost::asio::steady_timer wake_;
    std::size_t written_ = 0;
    bool isOver_ = false;
};

}  // namespace server
