// Diffie-Hellman key exchange with 64-bit numbers: both sides compute a secret without sending it.
#pragma once

#include <cstdint>

struct DH64 {
    struct Keys {
        std::uint64_t privateKey;
        std::uint64_t publicKey;
    };

    static Keys KeyPair();
    static std::uint64_t PublicKey(std::uint64_t privateKey);
    // Throws if a key is 0, because the secret would then be known.
    static std::uint64_t Secret(std::uint64_t privateKey, std::uint64_t anotherPublicKey);
};
