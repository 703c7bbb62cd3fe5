// A connection to one service behind the gateway, which speaks in messages. Each travels as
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
    // Hands out what arrives as it is.
    VirtualConn(std::shared_ptr<Trelmo::Conn> conn, OnBytes process);

    // Known from the first Process that finds nothing more.
    bool Closed() const { return closed_; }
    // Until the gateway has let it through, what is sent waits here.
    bool IsAccepted() const;
    int WaitRecvCount() const;

    void Send(const IRequest& message);
    void Send(std::string_view bytes);
    // Hands on the oldest message that waits, if any, and tells how many are left. One that makes
    // no sense ends the connection.
    int Process();
    void Close();

  private:
    const IProtocol* protocol_ = nullptr;
    std::shared_ptr<Trelmo::Conn> conn_;
    OnMessage onProcess_;
    OnBytes onProcessBytes_;
    bool closed_ = false;
};
