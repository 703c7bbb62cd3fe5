/*
 * Opens a stream to the gateway, puts an EndPoint on it and records the progress in status_.
 * Connect() gets the stream from Open() and leaves RunGateway() running in the background for as
 * long as the EndPoint reads frames. Dial() needs the EndPoint, so it throws until Connect() has
 * opened the stream. Each dialled connection is wrapped in a VirtualConn, which gets the callback
 * for its messages.
 */
#include "net/transport/network.h"

#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "net/reconnectable/vask_stream.h"
#include "net/transport/end_point.h"
#include "net/transport/web_socket_stream.h"

Network::Network(std::string address, int timeout)
    : webSocketStream_(std::make_shared<WebSocketStream>(std::move(address))),
      connectTimeout_(timeout) {}

// A non-null vaskStream_ marks this kind of network: Open(), RunGateway() and SetLog() depend on
// it. connectTimeout_ stays 0, because the stream receives the timeout itself.
Network::Network(int timeout, int maxMessageSize, bool isEncrypt)
    : vaskStream_(std::make_shared<VaskStream>(timeout, maxMessageSize, isEncrypt)) {}

Network::~Network() = default;

int Network::Latency() const {
    return endPoint_ ? endPoint_->Latency() : 0;
}

engine::Task<> Network::Connect(std::string address, int reconnWait, int pingIntv, int pingTmo) {
    status_ = NetworkStatus::Connecting;
    reconnectWaitTime_ = reconnWait;
    try {
        engine::Task<std::shared_ptr<ByteStream>> opening = Open(std::move(address));
        std::shared_ptr<ByteStream> stream = co_await opening;
        endPoint_ = std::make_shared<Trelmo::EndPoint>(std::move(stream));
        engine::Detach(RunGateway(pingIntv, pingTmo), "the gateway's frames", GetLife());
    } catch (const std::exception& error) {
        engine::Log::Warning("Network", "cannot connect: {}", error.what());
        status_ = NetworkStatus::ConnectFailed;
    }
}

engine::Task<std::shared_ptr<ByteStream>> Network::Open(std::string address) {
    if (vaskStream_) {
        co_await vaskStream_->Connect(std::move(address));
        co_return vaskStream_;
    }
    // Replaces the stream from the constructor, which was created with a different `address`
    // argument.
    webSocketStream_ = std::make_shared<WebSocketStream>(std::move(address));
    co_await webSocketStream_->Connect(connectTimeout_);
    co_return webSocketStream_;
}

engine::Task<> Network::RunGateway(int pingInterval, int pingTimeout) {
    status_ = NetworkStatus::Connected;
    Trelmo::EndPoint::PingTimeoutAction onPingTimeout;
    if (vaskStream_) onPingTimeout = [this] { return TryReconn(); };
    co_await endPoint_->Loop(pingInterval, pingTimeout, onPingTimeout);
    // Reached when the stream has ended for whatever reason the loop handles. It also replaces
    // TryReconnFailed after a failed reconnection.
    status_ = NetworkStatus::Disconnected;
}

// Serves as the ping timeout callback, where false makes the EndPoint close. With a
// reconnectWaitTime_ of 2000, an attempt that needs 2.5 seconds counts as failed. If the attempt
// itself returns false in time, status_ is left alone here, and RunGateway() sets Disconnected
// when the loop ends.
engine::Task<bool> Network::TryReconn() {
    status_ = NetworkStatus::TryReconn;
    engine::Task<bool> attempt = vaskStream_->TryReconn();
    if (!co_await engine::FinishedWithin(attempt, reconnectWaitTime_)) {
        // The stream keeps trying to reconnect in the background.
        engine::Detach(std::move(attempt), "reconnecting", vaskStream_->GetLife());
        status_ = NetworkStatus::TryReconnFailed;
        co_return false;
    }
    const bool reconnected = co_await attempt;
    if (reconnected) status_ = NetworkStatus::Connected;
    co_return reconnected;
}

void Network::SetLog(std::function<void(const std::string&)> logMethod) {
    if (!vaskStream_)
        throw std::logic_error("Network::SetLog: only the reconnectable stream has a log");
    vaskStream_->GetLog = std::move(logMethod);
}

std::shared_ptr<VirtualConn> Network::Dial(std::uint32_t remoteID, const IProtocol& protocol,
                                           VirtualConn::OnMessage onProcess) {
    // endPoint_ is kept after a disconnect, so a later call returns null and does not throw.
    if (!endPoint_) throw std::logic_error("Network::Dial: not connected");
    auto conn = endPoint_->Dial(remoteID);
    if (!conn) return nullptr;
    return std::make_shared<VirtualConn>(protocol, std::move(conn), std::move(onProcess));
}

std::shared_ptr<VirtualConn> Network::Dial(std::uint32_t remoteID, VirtualConn::OnBytes onProcess) {
    if (!endPoint_) throw std::logic_error("Network::Dial: not connected");
    auto conn = endPoint_->Dial(remoteID);
    return conn ? std::make_shared<VirtualConn>(std::move(conn), std::move(onProcess)) : nullptr;
}

void Network::Close() {
    status_ = NetworkStatus::Disconnected;
    if (endPoint_) endPoint_->Close();
    // The streams are also closed directly, because endPoint_ is still null while Connect() is
    // opening one. Closing a stream twice is allowed by ByteStream.
    if (vaskStream_) vaskStream_->Close();
    if (webSocketStream_) webSocketStream_->Close();
}
