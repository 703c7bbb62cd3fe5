// The RC4 cipher, and a stream that is encrypted with it.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string_view>

#include "net/transport/byte_stream.h"

struct RC4KeySizeException : std::invalid_argument {
    explicit RC4KeySizeException(std::size_t size)
        : std::invalid_argument("RC4Stream: invalid key size " + std::to_string(size)) {}
};

class RC4Cipher {
  public:
    explicit RC4Cipher(std::string_view key);  // 1 to 256 bytes

    // Encrypts or decrypts the bytes in place. Each call continues the key stream of the last one.
    void XORKeyStream(std::span<char> bytes);

  private:
    std::array<std::uint8_t, 256> s_;
    std::uint8_t i_ = 0;
    std::uint8_t j_ = 0;
};

// Encrypts what is written to another stream, and decrypts what is read from it. Both directions
// share one key stream, so use an object for only one of them.
class RC4Stream : public ByteStream {
  public:
    RC4Stream(std::shared_ptr<ByteStream> stream, std::string_view key)
        : stream_(std::move(stream)), cipher_(key) {}

    engine::Task<std::size_t> ReadAsync(std::span<char> buffer) override;
    engine::Task<> WriteAsync(std::span<char> bytes) override;  // encrypts a copy of the bytes
    void Close() override { stream_->Close(); }

  private:
    std::shared_ptr<ByteStream> stream_;
    RC4Cipher cipher_;
};
