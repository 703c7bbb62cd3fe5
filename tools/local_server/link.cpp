/*
 * Runs one WebSocket with two coroutines: Run reads messages and hands them to the gateway, Write
 * sends what Send has queued. They share the queue, the timer that wakes Write and the flag that
 * ends it. Write starts only after the handshake, and Cut ends both.
 */
#include "local_server/link.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/buffers_to_string.hpp>

namespace asio = boost::asio;

namespace server {

Link::Link(asio::ip::tcp::socket socket, GameServer& game, std::uint32_t gameId)
    : stream_(std::move(socket)),
      game_(game),
      gateway_(game, gameId, [this](std::string bytes) { Send(std::move(bytes)); }),
      wake_(stream_.get_executor()) {
    stream_.next_layer().set_option(asio::ip::tcp::no_delay(true));
}

asio::awaitable<void> Link::Run(
    boost::beast::http::request<boost::beast::http::string_body> upgrade) {
    // Held in the coroutine's frame, this keeps the link alive until reading ends; it needs a link
    // that a shared_ptr owns.
    const auto self = shared_from_this();
    co_await stream_.async_accept(upgrade, asio::use_awaitable);
    asio::co_spawn(
        stream_.get_executor(), [self] { return self->Write(); }, asio::detached);
    try {
        for (boost::beast::flat_buffer buffer;; buffer.clear()) {
            co_await stream_.async_read(buffer, asio::use_awaitable);
            if (!gateway_.Receive(boost::beast::buffers_to_string(buffer.data()))) break;
        }
    } catch (const std::exception&) {  // the client has gone
    }
    Cut();
}

// Closing the socket makes a pending read or write fail, and cancelling the timer lets a sleeping
// Write see the flag. A second call does no harm.
void Link::Cut() {
    isOver_ = true;
    boost::system::error_code ignored;
    stream_.next_layer().close(ignored);
    wake_.cancel();
}

void Link::Send(std::string bytes) {
    const auto due =
        std::chrono::steady_clock::now() + std::chrono::milliseconds(game_.behaviour.delay);
    messages_.push_back({due, std::move(bytes)});
    wake_.cancel();
}

asio::awaitable<void> Link::Write() {
    const auto self = shared_from_this();
    boost::system::error_code error;
    while (!isOver_) {
        const auto now = std::chrono::steady_clock::now();
        if (messages_.empty() || messages_.front().due > now) {
            // An hour stands for no deadline. Send and Cut cancel the wait, and its error only
            // leads to another look at the queue.
            wake_.expires_at(messages_.empty() ? now + std::chrono::hours(1)
                                               : messages_.front().due);
            co_await wake_.async_wait(asio::redirect_error(asio::use_awaitable, error));
            continue;
        }
        std::string bytes = std::move(messages_.front().bytes);
        messages_.pop_front();
        const int cut = game_.behaviour.cut;
        const bool isLast = cut >= 0 && written_ + bytes.size() >= static_cast<std::size_t>(cut);
        // With a cut at 100 and 80 bytes written, a message of 30 shrinks to 20 and is the last.
        // Nothing is left of it if the cut was lowered below what is written.
        if (isLast) bytes.resize(cut - std::min<std::size_t>(written_, cut));
        written_ += bytes.size();
        stream_.binary(game_.behaviour.nonsense != "text");
        if (game_.behaviour.nonsense == "text") bytes = "no bytes today";
        co_await stream_.async_write(asio::buffer(bytes),
                                     asio::redirect_error(asio::use_awaitable, error));
        if (error || isLast) Cut();
    }
}

}  // namespace server
