// A connection over which both sides send messages at any time.
//
//   socket.onMessage.Add(GetLife(), [this](const std::string& bytes, bool binary) { ... });
//   socket.Connect();
//
// Everything happens inside Pump, once a frame. Destroying a socket closes it without a word.
#pragma once

#include <memory>
#include <string>

#include "engine/tasks/life.h"

namespace engine {

struct WebSocketOptions {
    std::size_t maxMessage = 16 << 20;  // a peer that sends more is cut off
    std::string trustedCertificate;     // a file with authorities beside those of the system
};

class WebSocket {
  public:
    enum class State { Connecting, Open, Closing, Closed };

    // ws://host:port/path, or wss:// with the certificate and its host name checked.
    explicit WebSocket(std::string url, WebSocketOptions options = {});
    WebSocket(const WebSocket&) = delete;
    ~WebSocket();

    void Connect();
    void Send(std::string bytes);  // one binary message; kept until it can leave
    void Close();
    State GetState() const;

    Signal<> onOpen;
    Signal<const std::string& /*bytes*/, bool /*binary*/> onMessage;
    Signal<const std::string&> onError;  // always followed by onClose
    Signal<> onClose;                    // once, whoever closed it

    // Lets all sockets send, receive and tell.
    static void Pump();

  private:
    class Link;
    template <class Stream>
    class LinkOf;

    std::shared_ptr<void> io_;  // what the link needs to its last moment
    std::shared_ptr<Link> link_;
};

}  // namespace engine
