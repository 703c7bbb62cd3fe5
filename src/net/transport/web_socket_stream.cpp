#include "net/transport/web_socket_stream.h"

#include <algorithm>
#include <stdexcept>

#include "engine/net/web_socket.h"
#include "engine/tasks/log.h"

namespace {

// The maximum size of a message: the longest data frame that the gateway may send (see
// end_point.cpp), and 4 bytes for the length of this frame.
const engine::WebSocketOptions Options{.maxMessage = (16 << 20) + 4};
constexpr std::size_t MaxUnreadBytes = 64 << 20;

}  // namespace

WebSocketStream::WebSocketStream(std::string address) : address_(std::move(address)) {}
WebSocketStream::~WebSocketStream() = default;

engine::Task<> WebSocketStream::Connect(int connectTimeout) {
    if (webSocket_) throw std::logic_error("_webSocket isn't null.");
    webSocket_ = std::make_unique<engine::WebSocket>(address_, Options);
    webSocket_->onMessage.Add(
        GetLife(), [this](const std::string& bytes, bool binary) { OnMessage(bytes, binary); });
    webSocket_->onError.Add(GetLife(), [this](const std::string& what) {
        engine::Log::Info("WebSocketStream", "{}: {}", address_, what);
    });
    webSocket_->onClose.Add(GetLife(), [this] { OnClose(); });
    const engine::CompletionSource<> opened;
    webSocket_->onOpen.Add(GetLife(), [opened] { opened.SetResult(); });
    webSocket_->Connect();
    engine::Task<> opening = opened.Wait();
    if (!co_await engine::FinishedWithin(opening, connectTimeout))
        throw std::runtime_error(address_ + ": the connection timed out");
}

bool WebSocketStream::IsOpen() const {
    return webSocket_ && webSocket_->GetState() == engine::WebSocket::State::Open;
}

void WebSocketStream::OnMessage(const std::string& bytes, bool binary) {
    if (closed_) return;
    if (!binary)
        return engine::Log::Warning("WebSocketStream", "Receive String Message: {}",
                                    bytes.substr(0, 200));
    if (read_ > received_.size() / 2) received_.erase(0, std::exchange(read_, 0));
    received_ += bytes;
    if (received_.size() - read_ > MaxUnreadBytes) {
        engine::Log::Warning("WebSocketStream", "{}: closed because of too many unread bytes",
                             address_);
        return Close();
    }
    dataAvailable_.SetResult();
}

void WebSocketStream::OnClose() {
    closed_ = true;
    dataAvailable_.Cancel();
}

engine::Task<std::size_t> WebSocketStream::ReadAsync(std::span<char> buffer) {
    while (read_ == received_.size()) {
        if (!webSocket_ || closed_) throw std::runtime_error("WebSocket is closed.");
        received_.clear();
        read_ = 0;
        if (dataAvailable_.Done()) dataAvailable_ = {};
        engine::Task<> arrival = dataAvailable_.Wait();
        co_await arrival;
    }
    const std::size_t count = std::min(buffer.size(), received_.size() - read_);
    std::copy_n(received_.data() + read_, count, buffer.data());
    read_ += count;
    co_return count;
}

engine::Task<> WebSocketStream::WriteAsync(std::span<char> bytes) {
    if (!webSocket_ || webSocket_->GetState() == engine::WebSocket::State::Closed)
        throw std::runtime_error("WebSocket is closed.");
    webSocket_->Send({bytes.begin(), bytes.end()});
    co_return;
}

void WebSocketStream::Close() {
    received_.clear();
    read_ = 0;
    if (webSocket_) webSocket_->Close();
    OnClose();
}
