#include "engine/net/web_socket.h"

#include <curl/curl.h>

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>

#include "engine/engine.h"
#include "engine/tasks/log.h"

namespace engine {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::ip::tcp;
using boost::system::error_code;

// Limits per frame, so that a server that sends without a pause cannot block the game.
constexpr std::size_t MaxBytes = 4 << 20;
constexpr int MaxEvents = 1000;

struct Io {
    std::shared_ptr<asio::io_context> context = std::make_shared<asio::io_context>();
    std::size_t received = 0;  // bytes that have arrived in this frame
    bool isDelayed = false;
};

struct Address {
    std::string host, port, path;  // `host` has no brackets around an IPv6 address
    bool secure = false;
    bool valid = false;

    std::string HostAndPort() const {
        return (host.find(':') == host.npos ? host : "[" + host + "]") + ":" + port;
    }
};

Address Parse(const std::string& url) {
    Address address;
    const std::unique_ptr<CURLU, void (*)(CURLU*)> parsed(curl_url(), curl_url_cleanup);
    const auto part = [&](CURLUPart which) {
        char* text = nullptr;
        if (curl_url_get(parsed.get(), which, &text, 0) != CURLUE_OK) return std::string();
        std::string copy = text;
        curl_free(text);
        return copy;
    };
    if (curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), CURLU_NON_SUPPORT_SCHEME))
        return address;
    const std::string scheme = part(CURLUPART_SCHEME);
    address.secure = scheme == "wss";
    address.host = part(CURLUPART_HOST);
    if (address.host.starts_with('['))
        address.host = address.host.substr(1, address.host.size() - 2);
    address.port = part(CURLUPART_PORT);
    if (address.port.empty()) address.port = address.secure ? "443" : "80";
    address.path = part(CURLUPART_PATH);
    if (const std::string query = part(CURLUPART_QUERY); !query.empty())
        address.path += "?" + query;
    address.valid = !address.host.empty() && (scheme == "ws" || address.secure);
    return address;
}

// Returns a TLS context that trusts the certificate authorities of the system and of the options.
asio::ssl::context TrustedContext(const WebSocketOptions& options) {
    asio::ssl::context context(asio::ssl::context::tls_client);
    error_code ignored;
    context.set_default_verify_paths(ignored);
    if (!options.trustedCertificate.empty()) context.load_verify_file(options.trustedCertificate);
    return context;
}

// A TCP connection, with or without TLS. Beast's WebSocket stream calls the functions with names in
// lower case. They convert its callbacks to std::function, because the templates of TCP and TLS
// would otherwise be compiled again for each callback. That doubled the time to compile this file.
class Transport {
  public:
    using executor_type = beast::tcp_stream::executor_type;

    explicit Transport(asio::io_context& io) : tcp_(io) {}

    void UseTls(const std::string& host, const WebSocketOptions& options) {
        // OpenSSL counts the references to a context, so this one may end before the stream.
        asio::ssl::context context = TrustedContext(options);
        tls_.emplace(tcp_, context);
        SSL_set_tlsext_host_name(tls_->native_handle(), host.c_str());
        tls_->set_verify_mode(asio::ssl::verify_peer);
        tls_->set_verify_callback(asio::ssl::host_name_verification(host));
    }
    template <class Callback>
    void StartTls(Callback callback) {
        tls_->async_handshake(asio::ssl::stream_base::client, std::move(callback));
    }

    executor_type get_executor() { return tcp_.get_executor(); }
    beast::tcp_stream& next_layer() { return tcp_; }
    template <class Buffers, class Callback>
    void async_read_some(const Buffers& buffers, Callback&& callback) {
        const asio::mutable_buffer buffer = beast::buffers_front(buffers);
        Use([&](auto& stream) {
            stream.async_read_some(buffer, Convert<std::size_t>(std::forward<Callback>(callback)));
        });
    }
    template <class Buffers, class Callback>
    void async_write_some(const Buffers& buffers, Callback&& callback) {
        const std::vector<asio::const_buffer> all(asio::buffer_sequence_begin(buffers),
                                                  asio::buffer_sequence_end(buffers));
        Use([&](auto& stream) {
            stream.async_write_some(all, Convert<std::size_t>(std::forward<Callback>(callback)));
        });
    }
    template <class Callback>
    friend void async_teardown(beast::role_type role, Transport& transport, Callback&& callback) {
        transport.Use([&](auto& stream) {
            using beast::websocket::async_teardown;
            async_teardown(role, stream, Convert<>(std::forward<Callback>(callback)));
        });
    }

  private:
    template <class Function>
    void Use(Function function) {
        tls_ ? function(*tls_) : function(tcp_);
    }
    // std::function needs a callback that can be copied, and Beast's callbacks can't.
    template <class... Result, class Callback>
    static std::function<void(error_code, Result...)> Convert(Callback callback) {
        return [shared = std::make_shared<Callback>(std::move(callback))](
                   const error_code& error, Result... result) { (*shared)(error, result...); };
    }

    beast::tcp_stream tcp_;
    std::optional<beast::ssl_stream<beast::tcp_stream&>> tls_;
};

}  // namespace

// The network connection of a WebSocket. It exists until its last operation has ended, but sends
// events only as long as the WebSocket exists.
class WebSocket::Connection : public std::enable_shared_from_this<Connection> {
    // Returns a callback for an asynchronous operation. It passes the result to `next`, or ends the
    // connection after an error.
    template <class Function>
    auto Then(const char* what, Function next) {
        return [ self = shared_from_this(), this, what, next ]<class... Result>(
            const error_code& error,
            const Result&... result) requires std::invocable<const Function&, const Result&...> {
            if (error || state == State::Closing || state == State::Closed)
                return OnEnded(error ? error : asio::error::operation_aborted, what);
            next(result...);
        };
    }

  public:
    Connection(Address address, const WebSocketOptions& options)
        : address_(std::move(address)),
          resolver_(*Engine::Part<Io>().context),
          stream_(*Engine::Part<Io>().context) {
        if (address_.secure) stream_.next_layer().UseTls(address_.host, options);
        stream_.read_message_max(options.maxMessage);
        stream_.set_option(
            beast::websocket::stream_base::timeout::suggested(beast::role_type::client));
    }

    void Start() {
        state = State::Connecting;
        // An IP address is known at once. For a host name, another thread asks the system. If the
        // machine is busy, this can take longer than a simulated game waits.
        error_code isName;
        const auto known =
            resolver_.resolve(address_.host, address_.port, tcp::resolver::numeric_host, isName);
        if (!isName) return ConnectTo(known);
        resolver_.async_resolve(address_.host, address_.port,
                                Then("resolving", [this](const tcp::resolver::results_type& found) {
                                    ConnectTo(found);
                                }));
    }

    void Send(std::string bytes) {
        sending_.push_back(std::move(bytes));
        if (sending_.size() == 1 && state == State::Open) Write();
    }

    void Close() {
        if (state == State::Closed || state == State::Closing) return;
        const bool open = state == State::Open;
        state = State::Closing;
        // While a message is being written, nothing is done here: Write() closes the connection
        // after the last message.
        if (open && !writing_) {
            stream_.async_close(beast::websocket::close_code::normal,
                                [self = shared_from_this(), this](const error_code& error) {
                                    OnEnded(error, "closing");
                                });
        } else if (!open) {
            resolver_.cancel();
            beast::get_lowest_layer(stream_).cancel();
        }
    }

    WebSocket* socket = nullptr;
    State state = State::Closed;

  private:
    template <class Event>
    void Notify(Event&& event) {
        if (socket) CallAndLogErrors("WebSocket", "a listener", [&] { event(*socket); });
    }
    void OnOpened() {
        state = State::Open;
        Notify([](WebSocket& socket) { socket.onOpen.Call(); });
    }
    void OnEnded(const error_code& error, std::string_view what) {
        if (state == State::Closed) return;
        const bool expected = state == State::Closing || error == beast::websocket::error::closed;
        state = State::Closed;
        if (!expected)
            Notify([&](WebSocket& socket) {
                socket.onError.Call(fmt::format("{}: {}", what, error.message()));
            });
        Notify([](WebSocket& socket) { socket.onClose.Call(); });
    }

    void ConnectTo(const tcp::resolver::results_type& addresses) {
        beast::get_lowest_layer(stream_).expires_after(std::chrono::seconds(30));
        beast::get_lowest_layer(stream_).async_connect(
            addresses, Then("connecting", [this](const tcp::endpoint&) {
                // Without TCP_NODELAY, the system delays a small message until the other side has
                // confirmed the previous one.
                error_code ignored;
                beast::get_lowest_layer(stream_).socket().set_option(tcp::no_delay(true), ignored);
                if (!address_.secure) return StartWebSocket();
                stream_.next_layer().StartTls(
                    Then("checking the certificate", [this] { StartWebSocket(); }));
            }));
    }
    void StartWebSocket() {
        beast::get_lowest_layer(stream_)
            .expires_never();  // from here on, the WebSocket stream has its own timeouts
        stream_.async_handshake(address_.HostAndPort(), address_.path,
                                Then("opening the WebSocket", [this] {
                                    stream_.binary(true);
                                    OnOpened();
                                    Read();
                                    if (!sending_.empty() && !writing_ && state == State::Open)
                                        Write();
                                }));
    }

    void Read() {
        stream_.async_read(buffer_, [self = shared_from_this(), this](const error_code& error,
                                                                      std::size_t) {
            if (error) return OnEnded(error, "receiving");
            const std::string bytes = beast::buffers_to_string(buffer_.data());
            buffer_.consume(buffer_.size());
            Engine::Part<Io>().received += bytes.size();
            Notify([&](WebSocket& socket) { socket.onMessage.Call(bytes, stream_.got_binary()); });
            if (state != State::Closed) Read();
        });
    }

    void Write() {
        writing_ = true;
        stream_.async_write(
            asio::buffer(sending_.front()),
            [self = shared_from_this(), this](const error_code& error, std::size_t) {
                writing_ = false;
                if (error) return OnEnded(error, "sending");
                sending_.pop_front();
                if (!sending_.empty()) return Write();
                if (state != State::Closing) return;
                state = State::Open;
                Close();
            });
    }

    Address address_;
    tcp::resolver resolver_;
    beast::websocket::stream<Transport, false> stream_;  // false: without compression
    beast::flat_buffer buffer_;
    std::deque<std::string> sending_;
    bool writing_ = false;
};

WebSocket::WebSocket(std::string url, WebSocketOptions options) : io_(Engine::Part<Io>().context) {
    Address address = Parse(url);
    if (!address.valid)
        throw std::invalid_argument("not a WebSocket URL (ws:// or wss://): " + url);
    connection_ = std::make_shared<Connection>(std::move(address), options);
    connection_->socket = this;
}

WebSocket::~WebSocket() {
    connection_->socket = nullptr;
    connection_->Close();
}

void WebSocket::Connect() {
    connection_->Start();
}
void WebSocket::Send(std::string bytes) {
    connection_->Send(std::move(bytes));
}
void WebSocket::Close() {
    connection_->Close();
}
WebSocket::State WebSocket::GetState() const {
    return connection_->state;
}

void WebSocket::Pump() {
    Io& io = Engine::Part<Io>();
    if (io.isDelayed) return;
    io.received = 0;
    io.context->restart();
    for (int i = 0; i < MaxEvents && io.received < MaxBytes; ++i)
        if (io.context->poll_one() == 0) return;
}

void WebSocket::SetDelayed(bool isDelayed) {
    Engine::Part<Io>().isDelayed = isDelayed;
}

}  // namespace engine
