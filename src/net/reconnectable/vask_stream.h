// A stream that survives its connections. When one breaks, it opens another, proves that it is the
// same client, and both sides repeat what the other has missed; whoever reads and writes notices
// nothing but the time. What travels can be enciphered.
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
    // An open connection to that address.
    using GetWebSocketStream =
        std::function<engine::Task<std::shared_ptr<ByteStream>>(std::string address)>;

    // Milliseconds for each connection to open, and the bytes that are kept for repeating.
    VaskStream(int timeout, int size, bool enableCrypt);

    engine::Task<> Connect(std::string address);  // once only
    // Changes the connection, whatever state it is in. Whether the stream works again.
    engine::Task<bool> TryReconn();

    engine::Task<std::size_t> ReadAsync(std::span<char> buffer) override;
    engine::Task<> WriteAsync(std::span<char> bytes) override;
    void Close() override;

    void Log(const std::string& content) const;

    int ConnectTimeout;
    GetWebSocketStream GetStream;  // opens a WebSocket when there is none
    std::function<void(const std::string&)> GetLog;

  private:
    using Stream = std::shared_ptr<ByteStream>;
    enum class Attempt { Succeeded, Failed, Refused };
    struct Counts {
        std::uint64_t written, read;
    };

    engine::Task<Stream> Open();
    engine::Task<> ShakeHands();
    engine::Task<> Write(ByteStream& stream, std::string bytes);
    std::string Prove(std::string_view challenge) const;

    engine::Task<std::size_t> TryRead(std::span<char> buffer);
    engine::Task<bool> Reconnect(Stream badStream);
    engine::Task<bool> TryConnections();
    engine::Task<Attempt> TryConnection(const std::string& request, Counts own, Stream& stream);
    engine::Task<Attempt> Resynchronise(Stream stream, Counts own, Counts server);

    std::string address_;
    std::uint64_t id_ = 0;
    std::string key_;
    bool enableCrypt_;
    std::optional<RC4Cipher> readCipher_, writeCipher_;

    // Taken in this order. A reconnection has the write side, everything else the read side.
    AsyncMutex readLock_, writeLock_;
    AsyncReaderWriterLock reconnLock_;

    Stream baseStream_;
    bool reconnectOK_ = false;
    bool closed_ = false;
    Rewriter rewriter_;
    Rereader rereader_;
    std::uint64_t readCount_ = 0;    // payload only, handed to readers
    std::uint64_t writerCount_ = 0;  // and accepted from writers
};
