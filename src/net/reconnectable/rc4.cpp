/*
 * The key shuffles a table of 256 bytes, which then yields one key byte per data byte while it
 * keeps changing. RC4Stream applies this after reading and before writing.
 */
#include "net/reconnectable/rc4.h"

#include <numeric>

RC4Cipher::RC4Cipher(std::string_view key) {
    if (key.empty() || key.size() > 256) throw RC4KeySizeException(key.size());
    std::iota(s_.begin(), s_.end(), 0);
    for (std::size_t i = 0, j = 0; i < 256; ++i) {
        j = (j + s_[i] + static_cast<std::uint8_t>(key[i % key.size()])) % 256;
        std::swap(s_[i], s_[j]);
    }
}

void RC4Cipher::XORKeyStream(std::span<char> bytes) {
    for (char& byte : bytes) {
        // The 8-bit indices wrap from 255 to 0 by themselves, so they stay inside the table.
        j_ += s_[++i_];
        std::swap(s_[i_], s_[j_]);
        byte ^= static_cast<char>(s_[static_cast<std::uint8_t>(s_[i_] + s_[j_])]);
    }
}

engine::Task<std::size_t> RC4Stream::ReadAsync(std::span<char> buffer) {
    const std::size_t count = co_await stream_->ReadAsync(buffer);
    // Only received bytes may advance the key stream.
    cipher_.XORKeyStream(buffer.first(count));
    co_return count;
}

engine::Task<> RC4Stream::WriteAsync(std::span<char> bytes) {
    std::string copy(bytes.begin(), bytes.end());
    cipher_.XORKeyStream(copy);
    co_await stream_->WriteAsync(copy);
}
