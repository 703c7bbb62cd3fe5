// A stream that survives broken connections. It opens a new connection and proves that it is the
// same client. Then the client and the server send again what the other has missed. Code that reads
// or writes only notices a delay. The data can be encrypted.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "net/reconnectable/async_locks.h"
#include "net/reconnectable/rc4.h"
#include "net/reconnectable/resend_buffers.h"

class VaskStream : public ByteStream, public engine::Owner {
  public:
    // A function that opens a connection to an address.
    using GetWebSocketStream =
        std::function<engine::Task<std::shared_ptr<ByteStream>>(std::string address)>;

    // `timeout` is the time for opening a connection, in milliseconds. `size` is the number of sent
    // bytes that are kept, so that they can be sent again.
    VaskStream(int timeout, int size, bool enableCrypt);

    engine::Task<> Connect(std::string address);  // can be called only once
    // Replaces the connection, even if it still works. Returns whether the stream works again.
    engine::Task<bool> TryReconn();

    engine::Task<std::size_t> ReadAsync(std::span<char> buffer) override;
    engine::Task<> WriteAsync(std::span<char> bytes) override;
    void Close() override;

    void Log(const std::string& content) const;

    int ConnectTimeout;
    GetWebSocketStream GetStream;  // null: opens a WebSocket
    std::function<void(const std::string&)> GetLog;

  private:
    using Stream = std::shared_ptr<ByteStream>;
    enum class Attempt { Succeeded, Failed, Refused };
    struct Counts {
        std::uint64_t written, read;
    };

    engine::Task<Stream> Open();
    engine::Task<> Handshake();
    engine::Task<> Write(ByteStream& stream, std::string bytes);
    std::string AnswerChallenge(std::string_view challenge) const;

    engine::Task<std::size_t> TryRead(std::span<char> buffer);
    engine::Task<bool> Reconnect(Stream badStream);
    engine::Task<bool> TryConnections();
    engine::Task<Attempt> TryConnection(const std::string& request, Counts own);
    engine::Task<Attempt> Resynchronise(Stream stream, Counts own, Counts server);

    std::string address_;
    std::uint64_t id_ = 0;
    std::string key_;
    bool enableCrypt_;
    std::optional<RC4Cipher> readCipher_, writeCipher_;

    // A task locks readLock_ or writeLock_ first, then reconnLock_. Tasks that read or write data
    // hold reconnLock_ as readers. A task that replaces the connection holds it as the writer, so
    // that no other task uses the connection meanwhile.
    AsyncMutex readLock_, writeLock_;
    AsyncReaderWriterLock reconnLock_;

    Stream baseStream_;
    Stream newStream_;  // will replace baseStream_ after the reconnection; null: none is open
    bool reconnectOK_ = false;
    bool closed_ = false;
    Rewriter rewriter_;
    Rereader rereader_;
    std::uint64_t readCount_ = 0;    // number of bytes that ReadAsync() has returned
    std::uint64_t writerCount_ = 0;  // number of bytes that were passed to WriteAsync()
};
