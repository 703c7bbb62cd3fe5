// A WebSocket as a stream of bytes, without borders between messages.
#pragma once

#include <memory>
#include <string>

#include "engine/tasks/wait.h"
#include "net/transport/byte_stream.h"

namespace engine {
class WebSocket;
}

class WebSocketStream : public ByteStream, public engine::Owner {
  public:
    explicit WebSocketStream(std::string address);
    ~WebSocketStream() override;

    // Can be called only once. Throws if the socket is not open after this number of milliseconds.
    engine::Task<> Connect(int connectTimeout);
    bool IsOpen() const;

    // Data from before the server closed the connection can still be read. After Close(), none can.
    engine::Task<std::size_t> ReadAsync(std::span<char> buffer) override;
    engine::Task<> WriteAsync(std::span<char> bytes) override;
    void Close() override;

  private:
    void OnMessage(const std::string& bytes, bool binary);
    void OnClose();

    std::string address_;
    std::unique_ptr<engine::WebSocket> webSocket_;
    std::string received_;
    std::size_t read_ = 0;  // bytes of received_ that were already read
    engine::CompletionSource<> dataAvailable_;
    bool closed_ = false;
};
