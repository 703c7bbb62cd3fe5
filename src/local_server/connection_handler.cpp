/*
 * Reads HTTP requests from a connection and answers them, or turns the connection into a WebSocket
 * that feeds a Gateway. Serve() tells the client from other programs by the secret key at the
 * start of the target; without it, there is one answer from page_ and the connection ends. In a
 * WebSocketSession, Run() receives while Write() sends what Send() has queued, and this is where
 * simulated delays, cuts and text frames take effect. The lists of connections and sessions hold
 * weak pointers, so they keep nothing alive.
 */
#include "local_server/connection_handler.h"

#include <algorithm>
#include <boost/algorithm/string/case_conv.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>

#include "local_server/gateway.h"

namespace asio = boost::asio;
namespace http = boost::beast::http;

namespace server {
namespace {

using Request = http::request<http::string_body>;

// The client's first request contains the server's secret key. Connections without the key are
// limited in time and number. Otherwise, other programs could use up the connections that the
// client needs. The time is long, because the client connects in one frame and sends the request in
// the next one, which takes many seconds on a busy machine or in a debugger.
constexpr std::chrono::seconds KeyTimeout{60};
constexpr std::size_t MaxUnidentified = 50;

// Lower-case names let a header be found whatever spelling the client uses. If a header occurs
// twice, the last one wins.
HttpRequest Convert(const Request& request) {
    HttpRequest converted{.method = request.method_string(), .body = request.body()};
    for (const auto& field : request)
        converted.headers[boost::to_lower_copy(std::string(field.name_string()))] = field.value();
    return converted;
}

// The version is set before keep_alive(), which depends on it, and prepare_payload() comes after
// the body, whose size it puts into the headers.
http::response<http::string_body> Convert(HttpResponse answer, const Request& request,
                                          bool keepsAlive) {
    http::response<http::string_body> response;
    response.version(request.version());
    response.result(answer.status);
    response.keep_alive(keepsAlive);
    response.set(http::field::content_type, answer.type);
    response.body() = std::move(answer.body);
    response.prepare_payload();
    return response;
}

}  // namespace

// Run() and Write() each hold a shared pointer to the session, so it lives until both have ended.
class ConnectionHandler::WebSocketSession : public std::enable_shared_from_this<WebSocketSession> {
  public:
    WebSocketSession(asio::ip::tcp::socket socket, GameServer& game, std::uint32_t gameId);

    asio::awaitable<void> Run(Request upgrade);
    void Drop();
    bool HasMessages() const { return !isClosed_ && !messages_.empty(); }

  private:
    struct Message {
        std::chrono::steady_clock::time_point due;
        std::string bytes;
    };

    void Send(std::string bytes);
    asio::awaitable<void> Write();

    boost::beast::websocket::stream<asio::ip::tcp::socket> stream_;
    GameServer& game_;
    Gateway gateway_;
    std::deque<Message> messages_;  // not sent yet
    asio::steady_timer timer_;      // runs until the next message is due, or a new one is added
    std::size_t written_ = 0;       // bytes sent so far
    bool isClosed_ = false;
};

ConnectionHandler::WebSocketSession::WebSocketSession(asio::ip::tcp::socket socket,
                                                      GameServer& game, std::uint32_t gameId)
    : stream_(std::move(socket)),
      game_(game),
      gateway_(game, gameId, [this](std::string bytes) { Send(std::move(bytes)); }),
      timer_(stream_.get_executor()) {
    stream_.next_layer().set_option(asio::ip::tcp::no_delay(true));
}

asio::awaitable<void> ConnectionHandler::WebSocketSession::Run(Request upgrade) {
    const auto self = shared_from_this();
    co_await stream_.async_accept(upgrade, asio::use_awaitable);
    // Write() starts only after the handshake, since no message may be sent before it.
    asio::co_spawn(
        stream_.get_executor(), [self] { return self->Write(); }, asio::detached);
    try {
        // async_read() appends to the buffer, so it has to be emptied after each message.
        for (boost::beast::flat_buffer buffer;; buffer.clear()) {
            co_await stream_.async_read(buffer, asio::use_awaitable);
            if (!gateway_.Receive(boost::beast::buffers_to_string(buffer.data()))) break;
        }
    } catch (const std::exception&) {  // the client has disconnected
    }
    Drop();
}

// Ends both coroutines: closing the socket makes the pending read in Run() fail, and cancelling
// the timer wakes Write(), which then sees isClosed_. It may be called repeatedly; Run() calls it
// once more at its end.
void ConnectionHandler::WebSocketSession::Drop() {
    isClosed_ = true;
    boost::system::error_code ignored;
    stream_.next_layer().close(ignored);
    timer_.cancel();
}

// Write() only looks at the front of the queue, so messages keep their order even if the delay
// drops from 500 to 0 in between. Cancelling the timer lets a waiting Write() look at the queue
// again.
void ConnectionHandler::WebSocketSession::Send(std::string bytes) {
    const auto due = std::chrono::steady_clock::now() + std::chrono::milliseconds(game_.Delay());
    messages_.push_back({due, std::move(bytes)});
    timer_.cancel();
}

asio::awaitable<void> ConnectionHandler::WebSocketSession::Write() {
    const auto self = shared_from_this();
    boost::system::error_code error;
    while (!isClosed_) {
        const auto now = std::chrono::steady_clock::now();
        if (messages_.empty() || messages_.front().due > now) {
            // With an empty queue the length of the wait hardly matters, because Send() and Drop()
            // end it early. A cancelled wait reports an error, which is ignored here and replaced
            // by the result of the next operation.
            timer_.expires_at(messages_.empty() ? now + std::chrono::hours(1)
                                                : messages_.front().due);
            co_await timer_.async_wait(asio::redirect_error(asio::use_awaitable, error));
            continue;
        }
        std::string bytes = std::move(messages_.front().bytes);
        messages_.pop_front();
        const int cut = game_.faults.cut;
        const bool isLast = cut >= 0 && written_ + bytes.size() >= static_cast<std::size_t>(cut);
        // With a cut of 37 and 30 bytes written, a message of 20 bytes is shortened to 7 and the
        // connection is dropped after it. min() prevents a negative size if the cut is set below
        // what has already been sent.
        if (isLast) bytes.resize(cut - std::min<std::size_t>(written_, cut));
        written_ += bytes.size();
        stream_.binary(game_.faults.invalidPart != "text");
        if (game_.faults.invalidPart == "text") bytes = "text";
        co_await stream_.async_write(asio::buffer(bytes),
                                     asio::redirect_error(asio::use_awaitable, error));
        if (error || isLast) Drop();
    }
}

asio::awaitable<void> ConnectionHandler::Serve(asio::ip::tcp::socket socket) {
    const auto stream = std::make_shared<boost::beast::tcp_stream>(std::move(socket));
    // Expired entries have to go first: lock() below must not return null, and only open
    // connections should count towards the limit.
    std::erase_if(unidentified_, [](const auto& old) { return old.expired(); });
    if (unidentified_.size() == MaxUnidentified) {
        unidentified_.front().lock()->close();
        unidentified_.pop_front();
    }
    unidentified_.push_back(stream);
    stream->expires_after(KeyTimeout);
    boost::beast::flat_buffer buffer;
    for (;;) {
        http::request_parser<http::string_body> parser;
        // Only the headers are read at first; the body follows once the key has been found.
        co_await http::async_read_header(*stream, buffer, parser, asio::use_awaitable);
        const bool hasKey = parser.get().target().starts_with(key_);
        if (hasKey) {
            stream->expires_never();
            std::erase_if(unidentified_, [&](const auto& other) { return other.lock() == stream; });
            co_await http::async_read(*stream, buffer, parser, asio::use_awaitable);
        }
        Request request = parser.release();
        if (hasKey && boost::beast::websocket::is_upgrade(request)) {
            if (game_.faults.refuse) co_return;
            const auto session =
                std::make_shared<WebSocketSession>(stream->release_socket(), game_, gameId_);
            std::erase_if(sessions_, [](const auto& old) { return old.expired(); });
            sessions_.push_back(session);
            co_return co_await session->Run(std::move(request));
        }
        const std::string target(request.target());
        HttpResponse answer =
            hasKey ? answer_(Convert(request), target.substr(key_.size())) : page_(target);
        if (answer.delay != 0) co_await Delay(answer.delay);
        // Without the key the body was left unread, so the connection can't be reused: those bytes
        // would be taken for the next request.
        const bool keepsAlive = hasKey && request.keep_alive();
        const auto response = Convert(std::move(answer), request, keepsAlive);
        co_await http::async_write(*stream, response, asio::use_awaitable);
        if (!keepsAlive) co_return;
    }
}

// HttpResponse::Never becomes a wait of an hour. It isn't counted, so IsDelayingResponses()
// doesn't report it as pending.
asio::awaitable<void> ConnectionHandler::Delay(int milliseconds) {
    const bool isNever = milliseconds == HttpResponse::Never;
    delayedResponses_ += !isNever;
    asio::steady_timer timer(
        co_await asio::this_coro::executor,
        isNever ? std::chrono::hours(1) : std::chrono::milliseconds(milliseconds));
    co_await timer.async_wait(asio::use_awaitable);
    delayedResponses_ -= !isNever;
}

// A WebSocket message that is just being written has already left the queue and no longer counts.
bool ConnectionHandler::IsDelayingResponses() const {
    return delayedResponses_ > 0 || std::ranges::any_of(sessions_, [](const auto& weak) {
               const auto session = weak.lock();
               return session && session->HasMessages();
           });
}

void ConnectionHandler::DropWebSockets() {
    for (const auto& weak : std::exchange(sessions_, {}))
        if (const auto session = weak.lock()) session->Drop();
}

}  // namespace server
