// A WebSocket connection, over which both sides can send messages at any time.
//
//   socket.onMessage.Add(GetLife(), [this](const std::string& bytes, bool binary) { ... });
//   socket.Connect();
//
// Everything happens inside Pump(), once per frame. Destroying a socket closes it without events.
#pragma once

#include <memory>
#include <string>

#include "engine/tasks/life.h"

namespace engine {

struct WebSocketOptions {
    std::size_t maxMessage = 16 << 20;  // bytes; a longer message ends the connection
    std::string trustedCertificate;     // file with additional certificate authorities
};

class WebSocket {
  public:
    enum class State { Connecting, Open, Closing, Closed };

    // The URL is ws://host:port/path, or wss:// to check the server's certificate and host name.
    explicit WebSocket(std::string url, WebSocketOptions options = {});
    WebSocket(const WebSocket&) = delete;
    ~WebSocket();

    void Connect();
    // Sends the bytes as one binary message. Before the connection is open, messages are kept and
    // sent later.
    void Send(std::string bytes);
    void Close();
    State GetState() const;

    Signal<> onOpen;
    Signal<const std::string& /*bytes*/, bool /*binary*/> onMessage;
    Signal<const std::string&> onError;  // always followed by onClose
    Signal<> onClose;                    // called once, whichever side closes the connection

    // Lets all sockets send, receive and call their listeners.
    static void Pump();
    // While the network is delayed, Pump() does nothing, and messages wait. For tools and tests.
    static void SetDelayed(bool isDelayed);

  private:
    class Connection;

    std::shared_ptr<void> io_;  // the I/O context, which the connection needs until its end
    std::shared_ptr<Connection> connection_;
};

}  // namespace engine
