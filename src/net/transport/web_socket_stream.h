// Uses a WebSocket as a stream of bytes. The content of all received messages is joined.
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

    // Opens the connection. Can be called only once. Throws if this takes longer than
    // connectTimeout milliseconds.
    engine::Task<> Connect(int connectTimeout);
    bool IsOpen() const;

    // If the server has closed the connection, the data that arrived before can still be read.
    // After Close(), nothing can be read.
    engine::Task<std::size_t> ReadAsync(std::span<char> buffer) override;
    engine::Task<> WriteAsync(std::span<char> bytes) override;
    void Close() override;

  private:
    void OnMessage(const std::string& bytes, bool binary);
    void OnClose();

    std::string address_;
    std::unique_ptr<engine::WebSocket> webSocket_;
    std::string received_;
    std::size_t read_ = 0;  // how many bytes of received_ were already read
    engine::CompletionSource<> dataAvailable_;
    bool closed_ = false;
};
