// The server's door: a client asks over HTTP until it wants a WebSocket. From then on what arrives
// goes to the gateway, and what the gateway sends goes out, late, twice or not at all if the server
// behaves so.
#pragma once

#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <deque>
#include <functional>
#include <memory>
#include <vector>

#include "local_server/game_server.h"
#include "local_server/maker.h"

namespace server {

class Door {
  public:
    using Answer = std::function<MakerAnswer(MakerRequest request, const std::string& target)>;
    using Page = std::function<MakerAnswer(const std::string& target)>;

    // Only who knows the key, with which his targets begin, is let in. Others may read pages.
    Door(std::string key, GameServer& game, std::uint32_t gameId, Answer answer, Page page)
        : key_(std::move(key)),
          game_(game),
          gameId_(gameId),
          answer_(std::move(answer)),
          page_(std::move(page)) {}

    boost::asio::awaitable<void> Serve(boost::asio::ip::tcp::socket socket);
    void CutLinks();  // at once and without a word

  private:
    class Link;

    std::string key_;
    GameServer& game_;
    std::uint32_t gameId_;
    Answer answer_;
    Page page_;
    std::vector<std::weak_ptr<Link>> links_;
    // Who has not shown the key yet; whoever came first stands first.
    std::deque<std::weak_ptr<boost::beast::tcp_stream>> strangers_;
};

}  // namespace server
