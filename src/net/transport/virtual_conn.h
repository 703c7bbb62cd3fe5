// Sends and receives messages over the connection to one service. The messages have this format:
//
//   u8 service number | u8 message number | Protocol Buffers
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

class IProtocol;
class IRequest;
class IResponse;
namespace Trelmo {
class Conn;
}

class VirtualConn {
  public:
    using OnMessage = std::function<void(const std::shared_ptr<IResponse>&)>;
    using OnBytes = std::function<void(const std::string&)>;

    VirtualConn(const IProtocol& protocol, std::shared_ptr<Trelmo::Conn> conn, OnMessage process);
    // Creates a connection that does not decode messages: `process` receives their bytes.
    VirtualConn(std::shared_ptr<Trelmo::Conn> conn, OnBytes process);

    // Returns true after Close(), or when the service has closed the connection and Process() has
    // handled all messages.
    bool Closed() const { return closed_; }
    // Returns whether the gateway has accepted the connection. Messages are only sent after that.
    bool IsAccepted() const;
    int WaitRecvCount() const;

    void Send(const IRequest& message);
    void Send(std::string_view bytes);
    // Handles the oldest received message, if there is one. Returns how many more are waiting. If
    // the message is invalid, closes the connection.
    int Process();
    void Close();

  private:
    const IProtocol* protocol_ = nullptr;
    std::shared_ptr<Trelmo::Conn> conn_;
    OnMessage onProcess_;
    OnBytes onProcessBytes_;
    bool closed_ = false;
};
