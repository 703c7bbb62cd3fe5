/*
 * Raises numbers to a power modulo p: g to get a public key, the other side's public key to get
 * the secret.
 */
#include "net/reconnectable/dh64.h"

#include <random>
#include <stdexcept>

namespace {

constexpr std::uint64_t p = 0xFFFFFFFFFFFFFFC5;  // the largest prime below 2^64
constexpr std::uint64_t g = 5;

// Returns a * b modulo p. Only doubles and adds numbers, so that no result needs more than 64 bits.
std::uint64_t MulModP(std::uint64_t a, std::uint64_t b) {
    const auto add = [](std::uint64_t x, std::uint64_t y) {
        // x + y could overflow 64 bits. Since y is below p, p - y cannot wrap, and both results
        // stay below p.
        return x >= p - y ? x - (p - y) : x + y;
    };
    std::uint64_t result = 0;
    for (; b != 0; b >>= 1) {
        if (b & 1) result = add(result, a);
        a = add(a, a);
    }
    return result;
}

std::uint64_t PowModP(std::uint64_t a, std::uint64_t b) {
    // A key equal to p also becomes 0 here, so reduce before the check.
    a %= p;
    if (a == 0) throw std::invalid_argument("DH64 zero public key");
    if (b == 0) throw std::invalid_argument("DH64 zero private key");
    std::uint64_t result = 1;
    for (; b != 0; b >>= 1) {
        if (b & 1) result = MulModP(result, a);
        a = MulModP(a, a);
    }
    return result;
}

}  // namespace

DH64::Keys DH64::KeyPair() {
    std::random_device random;
    std::uniform_int_distribution<std::uint64_t> draw(0, 0x7FFFFFFE);
    const std::uint64_t high = draw(random);
    // The added 1 keeps the key from being 0, which PowModP() rejects.
    const std::uint64_t privateKey = high << 32 | (draw(random) + 1);
    return {privateKey, PublicKey(privateKey)};
}

std::uint64_t DH64::PublicKey(std::uint64_t privateKey) {
    return PowModP(g, privateKey);
}

std::uint64_t DH64::Secret(std::uint64_t privateKey, std::uint64_t anotherPublicKey) {
    return PowModP(anotherPublicKey, privateKey);
}
