/*
 * Carries many connections over one byte stream by putting a length and a connection ID before
 * each message. Loop() must be running for dials to be accepted and messages to arrive: it reads
 * frames, and HandleMessage() either executes a gateway command or queues the content in a Conn
 * until Receive() takes it. Outgoing messages become frames in Send() and are written in the
 * background. An error while reading or writing ends in Close(), which also marks the connections
 * in connections_ as closed.
 */
#include "net/transport/end_point.h"

#include <stdexcept>

#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "net/codec/pindle.h"

namespace Trelmo {
namespace {

// Limits for the data from the gateway: the length of a frame, the size of all unread messages, and
// the number of connections. If one of them is exceeded, the stream is closed.
constexpr std::uint32_t MaxFrameLength = 16 << 20;
constexpr std::size_t MaxWaitingBytes = 64 << 20;
constexpr std::size_t MaxConnections = 10'000;
// After reading this many data frames, the loop waits for the next frame of the game. Otherwise, a
// lot of data would freeze the game.
constexpr int MaxFramesPerUpdate = 1000;

// Counts the string object as well as its characters, so that a flood of tiny messages also
// reaches the limit. The same sum is added in HandleMessage() and subtracted in Receive() or
// Conn::Close().
std::size_t SizeOf(const std::string& body) {
    return sizeof body + body.size();
}

}  // namespace

Conn::Conn(EndPoint& p, std::uint32_t id, std::uint32_t remoteID)
    : endPoint_(&p), id_(id), remoteID_(remoteID) {}

// The queue is checked before closed_, so Closed is reported only when no message is left.
// endPoint_ is tested because a Conn has shared owners and can outlive the EndPoint.
Conn::Received Conn::Receive(std::string& body) {
    if (waitRecv_.empty()) return closed_ ? Received::Closed : Received::NoMsg;
    body = std::move(waitRecv_.front());
    waitRecv_.pop_front();
    if (endPoint_) endPoint_->waitingBytes_ -= SizeOf(body);
    return Received::Body;
}

bool Conn::Send(std::string_view msg) {
    if (closed_) return false;
    if (id_ == 0)
        waitSend_.emplace_back(msg);
    else if (endPoint_)
        endPoint_->Send(id_, msg);
    return true;
}

void Conn::Close() {
    for (const std::string& body : std::exchange(waitRecv_, {}))
        if (endPoint_) endPoint_->waitingBytes_ -= SizeOf(body);
    // If the service or the EndPoint has already closed the connection, no Close command is sent.
    if (!std::exchange(closed_, true) && endPoint_) endPoint_->Close(*this);
}

EndPoint::EndPoint(std::shared_ptr<ByteStream> stream) : stream_(std::move(stream)) {}

engine::Task<> EndPoint::Loop(double pingInterval, double pingTimeout,
                              PingTimeoutAction timeoutCallback) {
    KeepAlive(pingInterval, pingTimeout, std::move(timeoutCallback));
    try {
        co_await ReadFrames();
    } catch (const std::exception& error) {
        if (!closed_) engine::Log::Info("Gateway", "{}", error.what());
    }
    Close();
}

engine::Task<> EndPoint::ReadFrames() {
    std::array<char, 8> head;
    for (int count = 1; !closed_; ++count) {
        if (count % MaxFramesPerUpdate == 0) co_await engine::NextFrame();
        if (!co_await stream_->ReadAll(head)) co_return;
        int offset = 0;
        const std::uint32_t length = Pindle::ReadUint32(head, offset);
        const std::uint32_t connID = Pindle::ReadUint32(head, offset);
        // The length includes the connection ID, which has 4 bytes, and at least one byte of
        // content.
        if (length < 5 || length > MaxFrameLength)
            throw std::runtime_error(fmt::format("invalid frame length: {}", length));
        // The ID is already read, so a length of 10 leaves 6 bytes. The minimum length of 5
        // guarantees one byte, which HandleCommand() needs for body.front().
        std::string body(length - 4, '\0');
        if (!co_await stream_->ReadAll(body)) co_return;
        HandleMessage(connID, std::move(body));
    }
}

void EndPoint::HandleMessage(std::uint32_t connID, std::string body) {
    lastActive_ = engine::Clock::UtcMilliseconds();
    if (connID == 0) return HandleCommand(body);
    const auto found = connections_.find(connID);
    // Data can still be on its way when Close() removes a connection here, so an unknown ID is
    // answered with another Close command and is not an error.
    if (found == connections_.end()) return SendCommand(Command::Close, connID);
    Conn& conn = *found->second;
    if (conn.closed_) return;
    waitingBytes_ += SizeOf(body);
    if (waitingBytes_ > MaxWaitingBytes) throw std::runtime_error("too many unread messages");
    conn.waitRecv_.push_back(std::move(body));
}

void EndPoint::HandleCommand(std::string_view body) {
    int offset = 1;
    const auto next = [&] { return Pindle::ReadUint32(body, offset); };
    switch (static_cast<Command>(body.front())) {
        case Command::Accept: {
            // Read in its own statement, because C++ does not fix the order in which arguments are
            // evaluated: with two next() calls in one argument list, the IDs could be swapped.
            const std::uint32_t connID = next();
            return HandleAcceptCmd(connID, next());
        }
        case Command::Connect: {
            const std::uint32_t connID = next();
            return HandleConnectCmd(connID, next());
        }
        case Command::Refuse:
            if (const auto conn = TakeDial(next())) conn->closed_ = true;
            return;
        case Command::Close:
            if (const auto found = connections_.find(next()); found != connections_.end())
                found->second->closed_ = true;
            return;
        case Command::Ping:
            return HandlePingReply();
        default:
            throw std::runtime_error("Unsupported Gateway Command");
    }
}

// The command names only the service, so it is matched with the oldest dial to that remote ID. If
// the client has given up that dial, the new connection is closed again. Otherwise, the kept
// messages are sent in their original order.
void EndPoint::HandleAcceptCmd(std::uint32_t connID, std::uint32_t remoteID) {
    const auto conn = TakeDial(remoteID);
    if (!conn) return SendCommand(Command::Close, connID);
    Add(connID, conn);
    conn->id_ = connID;
    for (const std::string& msg : std::exchange(conn->waitSend_, {})) Send(connID, msg);
}

// The connection is registered at once and not first in Accept(), so messages that arrive in
// between are queued.
void EndPoint::HandleConnectCmd(std::uint32_t connID, std::uint32_t remoteID) {
    auto conn = std::make_shared<Conn>(*this, connID, remoteID);
    Add(connID, conn);
    waitAccept_.push_back(std::move(conn));
}

// Throws for ID 0, which is reserved for commands and marks a Conn that is not accepted yet. The
// exception passes through ReadFrames() to Loop(), which closes the stream.
void EndPoint::Add(std::uint32_t connID, std::shared_ptr<Conn> conn) {
    if (connID == 0 || connections_.size() == MaxConnections ||
        !connections_.try_emplace(connID, std::move(conn)).second)
        throw std::runtime_error(
            fmt::format("invalid or duplicate connection ID {}, or too many connections", connID));
}

std::shared_ptr<Conn> EndPoint::TakeDial(std::uint32_t remoteID) {
    const auto dials = dialWait_.find(remoteID);
    if (dials == dialWait_.end() || dials->second.empty()) return nullptr;
    const auto oldest = std::move(dials->second.front());
    dials->second.pop_front();
    return oldest;
}

std::shared_ptr<Conn> EndPoint::Dial(std::uint32_t remoteID) {
    if (closed_) return nullptr;
    const auto conn = std::make_shared<Conn>(*this, 0, remoteID);
    dialWait_[remoteID].push_back(conn);
    SendCommand(Command::Dial, remoteID);
    // A failed write calls Close(), so closed_ is checked again after sending.
    return closed_ ? nullptr : conn;
}

std::shared_ptr<Conn> EndPoint::Accept() {
    if (closed_ || waitAccept_.empty()) return nullptr;
    const auto oldest = std::move(waitAccept_.front());
    waitAccept_.pop_front();
    return oldest;
}

void EndPoint::Close(const Conn& conn) {
    if (closed_) return;
    // A connection without an ID is still in dialWait_. It is found by its address, because
    // several dials can have the same remote ID.
    if (conn.id_ != 0)
        connections_.erase(conn.id_);
    else
        std::erase_if(dialWait_[conn.remoteID_], [&](const auto& dial) { return &*dial == &conn; });
    SendCommand(Command::Close, conn.id_);
}

void EndPoint::Close() {
    if (keepAliveTimer_) keepAliveTimer_->Stop();
    if (pingWatchTimer_) pingWatchTimer_->Stop();
    // Set before the stream is closed: the interrupted read may throw, and Loop() logs errors only
    // while closed_ is false.
    closed_ = true;
    for (const auto& [id, conn] : connections_) conn->closed_ = true;
    stream_->Close();
}

// A message of 3 bytes for connection 2 becomes a frame of 11 bytes: the length 7, the ID 2 and
// the content. It is copied because the write may finish after `msg` is gone; TrySend() owns the
// frame until then.
void EndPoint::Send(std::uint32_t connID, std::string_view msg) {
    std::string frame(msg.size() + 8, '\0');
    int offset = 0;
    Pindle::WriteUint32(static_cast<std::uint32_t>(msg.size() + 4), frame, offset);
    Pindle::WriteUint32(connID, frame, offset);
    msg.copy(frame.data() + offset, msg.size());
    engine::Detach(TrySend(std::move(frame)), "sending to the gateway", GetLife());
}

// Fills the body with the command code and then overwrites bytes 1 to 4 with the ID. Close for
// connection 9 gives 04 09 00 00 00, while a ping is the single byte 05.
void EndPoint::SendCommand(Command command, std::uint32_t id) {
    std::string body(command == Command::Ping ? 1 : 5, static_cast<char>(command));
    int offset = 1;
    if (command != Command::Ping) Pindle::WriteUint32(id, body, offset);
    Send(0, body);
}

engine::Task<> EndPoint::TrySend(std::string frame) {
    try {
        co_await stream_->WriteAsync(frame);
    } catch (const std::exception& error) {
        engine::Log::Info("Gateway", "{}", error.what());
        Close();
    }
}

// The two timers take turns: keepAliveTimer_ runs between pings, and pingWatchTimer_ while a reply
// is awaited. Each is stopped when it fires, because it would otherwise repeat, and because
// Start() does nothing while a timer is enabled. With a pingInterval of 0 both stay null, so
// Close() and HandlePingReply() test for that.
void EndPoint::KeepAlive(double pingInterval, double pingTimeout,
                         PingTimeoutAction timeoutCallback) {
    if (pingInterval <= 0) return;
    if (pingTimeout <= 0) throw std::invalid_argument("pingTimeout <= 0");
    pingWatchTimer_ = std::make_unique<AsyncTimer>(pingTimeout, true);
    pingWatchTimer_->Elapsed.Add(GetLife(), [this, callback = std::move(timeoutCallback)] {
        pingWatchTimer_->Stop();
        engine::Detach(OnPingTimeout(callback), "the end of a ping", GetLife());
    });
    keepAliveTimer_ = std::make_unique<AsyncTimer>(pingInterval, true);
    keepAliveTimer_->Elapsed.Add(GetLife(), [this] { Ping(); });
    keepAliveTimer_->Start();
}

void EndPoint::Ping() {
    keepAliveTimer_->Stop();
    pingWatchTimer_->Start();
    pingStartTime_ = engine::Clock::UnscaledTime();
    SendCommand(Command::Ping, 0);
}

void EndPoint::HandlePingReply() {
    // Converts seconds to milliseconds and rounds to the nearest number: 0.0427 s gives 43.2 and
    // is stored as 43.
    latency_ = static_cast<int>((engine::Clock::UnscaledTime() - pingStartTime_) * 1000 + 0.5);
    if (!keepAliveTimer_) return;
    pingWatchTimer_->Stop();
    keepAliveTimer_->Start();
}

engine::Task<> EndPoint::OnPingTimeout(PingTimeoutAction timeoutCallback) {
    bool keepsConnection = false;
    if (timeoutCallback) keepsConnection = co_await timeoutCallback();
    // If a late reply has already restarted the timer during the callback, Start() has no effect.
    if (keepsConnection)
        keepAliveTimer_->Start();
    else
        Close();
}

}  // namespace Trelmo
