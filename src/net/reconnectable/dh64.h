// Diffie-Hellman key exchange with 64-bit numbers. The client and the server send each other their
// public keys. Both then compute the same secret, which is never sent.
#pragma once

#include <cstdint>

struct DH64 {
    struct Keys {
        std::uint64_t privateKey;
        std::uint64_t publicKey;
    };

    static Keys KeyPair();
    static std::uint64_t PublicKey(std::uint64_t privateKey);
    // Throws if a key is 0, because anybody could then compute the secret.
    static std::uint64_t Secret(std::uint64_t privateKey, std::uint64_t anotherPublicKey);
};
