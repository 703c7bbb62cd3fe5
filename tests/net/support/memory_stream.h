// A stream without a network: the test reads what the client writes, and decides what it receives.
// Also converts between bytes and hexadecimal text.
#pragma once

#include <algorithm>
#include <sstream>
#include <stdexcept>
#include <string>

#include "engine/tasks/wait.h"
#include "net/transport/byte_stream.h"

// Convert a text such as "05 00 0A" to bytes, and back.
inline std::string Bytes(const std::string& digits) {
    std::string bytes;
    std::istringstream stream(digits);
    for (unsigned byte; stream >> std::hex >> byte;) bytes += static_cast<char>(byte);
    return bytes;
}
inline std::string Digits(const std::string& bytes) {
    std::string digits;
    for (const unsigned char byte : bytes)
        digits += fmt::format("{}{:02X}", digits.empty() ? "" : " ", byte);
    return digits;
}

class MemoryStream : public ByteStream {
  public:
    void Receive(const std::string& bytes) {
        arrived += bytes;
        Wake();
    }
    // Ends the stream. The client can still read the bytes that have already arrived.
    void End() {
        ended = true;
        Wake();
    }
    std::string TakeWritten() { return Digits(std::exchange(written, {})); }

    engine::Task<std::size_t> ReadAsync(std::span<char> buffer) override {
        while (arrived.empty() && !ended && !closed) {
            if (change.Done()) change = {};
            engine::Task<> waiting = change.Wait();
            co_await waiting;
        }
        if (closed) throw std::runtime_error("the stream is closed");
        const std::size_t count = std::min({buffer.size(), arrived.size(), maxReadSize});
        arrived.copy(buffer.data(), count);
        arrived.erase(0, count);
        co_return count;
    }
    engine::Task<> WriteAsync(std::span<char> bytes) override {
        if (closed || refusesWrites) throw std::runtime_error("the stream is closed");
        written.append(bytes.data(), bytes.size());
        co_return;
    }
    void Close() override {
        closed = true;
        Wake();
    }

    std::string arrived, written;
    std::size_t maxReadSize = 1000;
    bool ended = false, closed = false, refusesWrites = false;

  private:
    void Wake() {
        const auto waiting = change;
        waiting.SetResult();
    }

    engine::CompletionSource<> change;
};
