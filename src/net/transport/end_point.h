// Connects to several services through one stream to the gateway. The gateway knows each service by
// its remote ID. The data is sent in frames with little-endian numbers:
//
//   u32 length of the rest | u32 connection ID | content
//
// Connection 0 is for commands between the client and the gateway, such as opening a connection.
// They consist of a code (see EndPoint::Command) and one or two IDs.
#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "net/transport/async_timer.h"
#include "net/transport/byte_stream.h"

namespace Trelmo {

class EndPoint;

// A connection to a service. Messages that are sent before the gateway accepts the connection are
// kept, and sent then.
class Conn {
  public:
    enum class Received { NoMsg, Body, Closed };

    // An ID of 0 means that the gateway has not accepted the connection yet.
    Conn(EndPoint& p, std::uint32_t id, std::uint32_t remoteID);

    std::uint32_t ID() const { return id_; }
    std::uint32_t RemoteID() const { return remoteID_; }
    int WaitRecvCount() const { return static_cast<int>(waitRecv_.size()); }

    // Takes the oldest received message. Messages can still be taken after the service has closed
    // the connection.
    Received Receive(std::string& body);
    // Returns false if the connection is closed.
    bool Send(std::string_view msg);
    void Close();

  private:
    friend class EndPoint;

    engine::Ref<EndPoint> endPoint_;
    std::uint32_t id_;
    std::uint32_t remoteID_;
    bool closed_ = false;
    std::deque<std::string> waitRecv_;
    std::deque<std::string> waitSend_;
};

class EndPoint : public engine::Owner {
  public:
    // A function that is called if the gateway does not answer a ping. If it returns false, the
    // stream is closed.
    using PingTimeoutAction = std::function<engine::Task<bool>()>;

    explicit EndPoint(std::shared_ptr<ByteStream> stream);
    EndPoint(const EndPoint&) = delete;

    // Receives data until the stream ends. Times are in milliseconds. With a pingInterval of 0, no
    // pings are sent.
    engine::Task<> Loop(double pingInterval, double pingTimeout,
                        PingTimeoutAction timeoutCallback = {});

    // Connects to a service. Returns null if this object is closed.
    std::shared_ptr<Conn> Dial(std::uint32_t remoteID);
    // Returns the oldest connection that a service has opened and that was not returned before.
    // Null if there is none.
    std::shared_ptr<Conn> Accept();
    void Close();

    int Latency() const { return latency_; }  // duration of the last ping, milliseconds
    std::int64_t LastActive() const { return lastActive_; }  // milliseconds since 1970

  private:
    friend class Conn;

    enum class Command : char { Dial, Accept, Connect, Refuse, Close, Ping };

    void KeepAlive(double pingInterval, double pingTimeout, PingTimeoutAction timeoutCallback);
    void Ping();
    engine::Task<> OnPingTimeout(PingTimeoutAction timeoutCallback);

    engine::Task<> ReadFrames();
    void HandleMessage(std::uint32_t connID, std::string body);
    void HandleCommand(std::string_view body);
    void HandleAcceptCmd(std::uint32_t connID, std::uint32_t remoteID);
    void HandleConnectCmd(std::uint32_t connID, std::uint32_t remoteID);
    void HandlePingReply();

    void Add(std::uint32_t connID, std::shared_ptr<Conn> conn);
    std::shared_ptr<Conn> TakeDial(std::uint32_t remoteID);
    void Close(const Conn& conn);

    void Send(std::uint32_t connID, std::string_view msg);
    void SendCommand(Command command, std::uint32_t id);
    engine::Task<> TrySend(std::string frame);

    std::shared_ptr<ByteStream> stream_;
    std::unique_ptr<AsyncTimer> keepAliveTimer_;
    std::unique_ptr<AsyncTimer> pingWatchTimer_;
    std::int64_t lastActive_ = 0;
    double pingStartTime_ = 0;
    int latency_ = 0;
    bool closed_ = false;
    std::size_t waitingBytes_ = 0;  // bytes of received messages that no connection has taken yet
    std::deque<std::shared_ptr<Conn>> waitAccept_;
    std::map<std::uint32_t, std::deque<std::shared_ptr<Conn>>> dialWait_;
    std::map<std::uint32_t, std::shared_ptr<Conn>> connections_;
};

}  // namespace Trelmo
