// Two sides agree on a secret that never travels: Diffie-Hellman over 64-bit numbers.
#pragma once

#include <cstdint>

struct DH64 {
    struct Keys {
        std::uint64_t privateKey;
        std::uint64_t publicKey;
    };

    static Keys KeyPair();
    static std::uint64_t PublicKey(std::uint64_t privateKey);
    // Throws for keys that would give away the secret.
    static std::uint64_t Secret(std::uint64_t privateKey, std::uint64_t anotherPublicKey);
};
