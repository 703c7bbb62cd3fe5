// The connection to the gateway, through which the client reaches all services. Errors are not
// reported, so the owner has to check Status() in each frame.
//
//   Network network("", 2000);
//   co_await network.Connect("ws://127.0.0.1:9000/", 2000, 3000, 1000);
//   const auto conn = network.Dial(1, protocol, onMessage);  // if Status() is Connected
#pragma once

#include <memory>
#include <string>

#include "engine/tasks/task.h"
#include "net/transport/virtual_conn.h"

class ByteStream;
class VaskStream;
class WebSocketStream;
namespace Trelmo {
class EndPoint;
}

enum class NetworkStatus : int {
    Disconnected,
    Connecting,
    Connected,
    ConnectFailed,
    TryReconn,
    TryReconnFailed,
};

// Connect() can be called only once. All times are in milliseconds.
class Network : public engine::Owner {
  public:
    // Creates a network that uses a simple WebSocket. `address` has no effect, because Connect()
    // receives the address to use.
    Network(std::string address, int timeout);
    // Creates a network that uses a VaskStream, which survives broken connections.
    Network(int timeout, int maxMessageSize, bool isEncrypt);
    ~Network() override;

    NetworkStatus Status() const { return status_; }
    int Latency() const;

    engine::Task<> Connect(std::string address, int reconnWait, int pingIntv, int pingTmo);
    // Only for a network with a VaskStream: see the second constructor.
    engine::Task<bool> TryReconn();
    void SetLog(std::function<void(const std::string&)> logMethod);

    // Connect to a service. `onProcess` receives its messages. Return null if the network is
    // closed.
    std::shared_ptr<VirtualConn> Dial(std::uint32_t remoteID, const IProtocol& protocol,
                                      VirtualConn::OnMessage onProcess);
    std::shared_ptr<VirtualConn> Dial(std::uint32_t remoteID, VirtualConn::OnBytes onProcess);
    void Close();

  private:
    engine::Task<std::shared_ptr<ByteStream>> Open(std::string address);
    engine::Task<> RunGateway(int pingInterval, int pingTimeout);

    std::shared_ptr<VaskStream> vaskStream_;
    std::shared_ptr<WebSocketStream> webSocketStream_;
    std::shared_ptr<Trelmo::EndPoint> endPoint_;
    int connectTimeout_ = 0;
    int reconnectWaitTime_ = 0;
    NetworkStatus status_ = NetworkStatus::Disconnected;
};
