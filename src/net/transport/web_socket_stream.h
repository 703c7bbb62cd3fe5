// A WebSocket as a plain stream of bytes: the borders between its messages mean nothing.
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

    // Once only. Throws when the socket has not opened in that many milliseconds.
    engine::Task<> Connect(int connectTimeout);
    bool IsOpen() const;

    // What had arrived before the far side closed can still be read; after our own Close nothing.
    engine::Task<std::size_t> ReadAsync(std::span<char> buffer) override;
    engine::Task<> WriteAsync(std::span<char> bytes) override;
    void Close() override;

  private:
    void OnMessage(const std::string& bytes, bool binary);
    void OnClose();

    std::string address_;
    std::unique_ptr<engine::WebSocket> webSocket_;
    std::string received_;
    std::size_t read_ = 0;  // of what was received
    engine::CompletionSource<> dataAvailable_;
    bool closed_ = false;
};
