// A connection to one service behind the gateway, for messages in this format:
//
//   u8 service number | u8 message number | Protocol Buffers
//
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
    // Passes on the received bytes unchanged.
    VirtualConn(std::shared_ptr<Trelmo::Conn> conn, OnBytes process);

    // True after Close(), or when Process() has found the connection closed and no message left.
    bool Closed() const { return closed_; }
    // Returns whether the gateway has accepted the connection. Until then, sent messages wait.
    bool IsAccepted() const;
    int WaitRecvCount() const;

    void Send(const IRequest& message);
    void Send(std::string_view bytes);
    // Handles the oldest received message, if any, and returns how many are left. An invalid
    // message closes the connection.
    int Process();
    void Close();

  private:
    const IProtocol* protocol_ = nullptr;
    std::shared_ptr<Trelmo::Conn> conn_;
    OnMessage onProcess_;
    OnBytes onProcessBytes_;
    bool closed_ = false;
};
