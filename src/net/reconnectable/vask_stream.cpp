#include "net/reconnectable/vask_stream.h"

#include <algorithm>
#include <stdexcept>

#include "engine/files/digest.h"
#include "net/codec/pindle.h"
#include "net/reconnectable/dh64.h"
#include "net/transport/web_socket_stream.h"

namespace {

// The first byte that the client sends over a connection. It says whether the client opens a new
// stream or continues an existing one.
const std::string NEW_CONNECTION(1, '\x00');
const std::string RECONNECTION(1, '\xFF');

template <class... Numbers>
std::string Bytes(Numbers... numbers) {
    std::string bytes(8 * sizeof...(numbers), '\0');
    int offset = 0;
    (Pindle::WriteUint64(numbers, bytes, offset), ...);
    return bytes;
}

engine::Task<std::string> ReadAnswer(ByteStream& stream) {
    std::string answer(24, '\0');
    if (!co_await stream.ReadAll(answer))
        throw std::runtime_error("the connection ended during the handshake");
    co_return answer;
}

}  // namespace

VaskStream::VaskStream(int timeout, int size, bool enableCrypt)
    : ConnectTimeout(timeout), enableCrypt_(enableCrypt), rewriter_(size) {}

engine::Task<> VaskStream::Connect(std::string address) {
    if (baseStream_) throw std::logic_error("VaskStream::Connect: already connected");
    address_ = std::move(address);
    baseStream_ = co_await Open();
    if (closed_) {  // Close() was called meanwhile
        baseStream_->Close();
        throw std::runtime_error("the stream was closed before it was connected");
    }
    co_await Handshake();
}

engine::Task<VaskStream::Stream> VaskStream::Open() {
    if (GetStream) co_return co_await GetStream(address_);
    const auto stream = std::make_shared<WebSocketStream>(address_);
    co_await stream->Connect(ConnectTimeout);
    co_return stream;
}

engine::Task<> VaskStream::Handshake() {
    const DH64::Keys keys = DH64::KeyPair();
    co_await Write(*baseStream_, NEW_CONNECTION);
    co_await Write(*baseStream_, Bytes(keys.publicKey));
    std::string answer = co_await ReadAnswer(*baseStream_);

    int offset = 0;
    key_ = Bytes(DH64::Secret(keys.privateKey, Pindle::ReadUint64(answer, offset)));
    readCipher_.emplace(key_);
    writeCipher_.emplace(key_);
    readCipher_->XORKeyStream(std::span(answer).subspan(8, 8));
    id_ = Pindle::ReadUint64(answer, offset);
    co_await Write(*baseStream_, AnswerChallenge(std::string_view(answer).substr(16)));
}

std::string VaskStream::AnswerChallenge(std::string_view challenge) const {
    return engine::Md5(std::string(challenge) + key_);
}

engine::Task<> VaskStream::Write(ByteStream& stream, std::string bytes) {
    co_await stream.WriteAsync(bytes);
}

engine::Task<std::size_t> VaskStream::ReadAsync(std::span<char> buffer) {
    co_await readLock_.WaitOne();
    co_await reconnLock_.EnterReadLock();
    std::size_t count = 0;
    std::exception_ptr error;
    try {
        while (count == 0) count = co_await TryRead(buffer);
    } catch (...) {
        error = std::current_exception();
    }
    if (enableCrypt_) readCipher_->XORKeyStream(buffer.first(count));
    readCount_ += count;
    reconnLock_.ExitReadLock();
    readLock_.ReleaseMutex();
    if (error) std::rethrow_exception(error);
    co_return count;
}

// Reads from the current connection. If it is broken, reconnects and returns 0.
engine::Task<std::size_t> VaskStream::TryRead(std::span<char> buffer) {
    if (const std::size_t count = rereader_.Pull(buffer)) co_return count;
    std::exception_ptr error;
    try {
        const std::size_t count = co_await baseStream_->ReadAsync(buffer);
        if (count == 0) throw std::runtime_error("the connection has ended");
        co_return count;
    } catch (...) {
        error = std::current_exception();
    }
    if (!co_await Reconnect(baseStream_)) std::rethrow_exception(error);
    co_return 0;
}

engine::Task<> VaskStream::WriteAsync(std::span<char> bytes) {
    if (bytes.empty()) co_return;
    co_await writeLock_.WaitOne();
    co_await reconnLock_.EnterReadLock();
    // Count and store the bytes before they are sent. If sending fails, they are sent again after
    // the reconnection.
    if (enableCrypt_) writeCipher_->XORKeyStream(bytes);
    rewriter_.Push({bytes.data(), bytes.size()});
    writerCount_ += bytes.size();
    std::exception_ptr error;
    try {
        co_await baseStream_->WriteAsync(bytes);
    } catch (...) {
        error = std::current_exception();
    }
    if (error) {
        if (co_await Reconnect(baseStream_)) error = nullptr;
    }
    reconnLock_.ExitReadLock();
    writeLock_.ReleaseMutex();
    if (error) std::rethrow_exception(error);
}

engine::Task<bool> VaskStream::TryReconn() {
    co_await reconnLock_.EnterReadLock();
    const bool reconnected = co_await Reconnect(baseStream_);
    reconnLock_.ExitReadLock();
    co_return reconnected;
}

// Replaces a broken connection, unless another task has already done so. Returns whether the stream
// works again. The caller must hold the read lock of reconnLock_. This function releases it while
// it connects, and takes it again before it returns.
engine::Task<bool> VaskStream::Reconnect(Stream badStream) {
    if (badStream != baseStream_) co_return reconnectOK_;
    badStream->Close();  // ends waiting reads and writes, so that they release the read lock
    reconnLock_.ExitReadLock();
    co_await reconnLock_.EnterWriteLock();
    // Another task may have reconnected while this one waited for the lock.
    bool reconnected = badStream != baseStream_ && reconnectOK_;
    if (!reconnected) reconnected = co_await TryConnections();
    reconnLock_.ExitWriteLock();
    co_await reconnLock_.EnterReadLock();
    co_return reconnected;
}

engine::Task<bool> VaskStream::TryConnections() {
    reconnectOK_ = false;
    const Counts own{writerCount_, readCount_ + rereader_.Count()};
    std::string request = Bytes(id_, own.written, own.read);
    request += AnswerChallenge(request);
    for (bool first = true; !closed_; first = false) {
        if (!first) co_await engine::Delay(1000);
        if (closed_) break;
        Attempt attempt = Attempt::Failed;
        try {
            attempt = co_await TryConnection(request, own);
        } catch (const std::exception&) {  // the next attempt may succeed
        }
        const Stream stream = std::exchange(newStream_, nullptr);
        if (attempt == Attempt::Succeeded) co_return true;
        if (stream) stream->Close();
        if (attempt == Attempt::Refused) co_return false;
    }
    co_return false;
}

engine::Task<VaskStream::Attempt> VaskStream::TryConnection(const std::string& request,
                                                            Counts own) {
    const Stream stream = newStream_ = co_await Open();
    if (closed_) co_return Attempt::Failed;
    co_await Write(*stream, RECONNECTION);
    co_await Write(*stream, request);
    const std::string answer = co_await ReadAnswer(*stream);
    if (std::ranges::count(answer, '\0') == 24) co_return Attempt::Refused;
    int offset = 0;
    const std::uint64_t written = Pindle::ReadUint64(answer, offset);
    const std::uint64_t read = Pindle::ReadUint64(answer, offset);
    co_await Write(*stream, AnswerChallenge(std::string_view(answer).substr(16)));
    if (written < own.read || own.written < read) co_return Attempt::Refused;
    co_return co_await Resynchronise(stream, own, {written, read});
}

// Sends the bytes that the server has missed, and receives those that the client has missed. Both
// happen at the same time, so that neither side has to wait for the other.
engine::Task<VaskStream::Attempt> VaskStream::Resynchronise(Stream stream, Counts own,
                                                            Counts server) {
    Rereader missed;
    engine::Task<bool> rereading = missed.Reread(*stream, server.written - own.read);
    if (!co_await rewriter_.Rewrite(*stream, own.written, server.read)) co_return Attempt::Failed;
    if (!co_await rereading) co_return Attempt::Failed;
    if (closed_) co_return Attempt::Failed;
    rereader_.Append(std::move(missed));
    baseStream_ = std::move(stream);
    reconnectOK_ = true;
    co_return Attempt::Succeeded;
}

void VaskStream::Close() {
    closed_ = true;
    if (baseStream_) baseStream_->Close();
    if (const Stream stream = newStream_) stream->Close();
    readLock_.Dispose();
    writeLock_.Dispose();
}

void VaskStream::Log(const std::string& content) const {
    if (GetLog) GetLog("VaskStream Error : " + content);
}
