/*
 * Pins the key exchange and the RC4 cipher to fixed results. Both sides reach one 64-bit secret
 * from their own private key and the other's public key, and its eight bytes can then serve as a
 * cipher key. The cipher is tested directly on a buffer and through a stream.
 */
#include <gtest/gtest.h>

#include "net/codec/pindle.h"
#include "net/reconnectable/dh64.h"
#include "net/reconnectable/rc4.h"
#include "net/support/memory_stream.h"
#include "support/engine_test.h"

namespace {

TEST(DH64, BothSidesComputeTheSameSecret) {
    constexpr std::uint64_t CLIENT = 0x01234567089ABCDF, SERVER = 0x1111111122222223;
    EXPECT_EQ(DH64::PublicKey(CLIENT), 0x6026D2414B54D707u);
    EXPECT_EQ(DH64::PublicKey(SERVER), 0xC68FC5826B6CB3A9u);
    const std::uint64_t secret = DH64::Secret(CLIENT, DH64::PublicKey(SERVER));
    EXPECT_EQ(secret, DH64::Secret(SERVER, DH64::PublicKey(CLIENT)));
    std::string key(8, '\0');
    int offset = 0;
    Pindle::WriteUint64(secret, key, offset);
    EXPECT_EQ(Digits(key), "6E 29 C1 B3 D0 34 BF E4");

    const auto mine = DH64::KeyPair(), theirs = DH64::KeyPair();
    EXPECT_NE(mine.privateKey, theirs.privateKey);
    EXPECT_EQ(DH64::Secret(mine.privateKey, theirs.publicKey),
              DH64::Secret(theirs.privateKey, mine.publicKey));
}

TEST(DH64, RefusesKeysThatAreZero) {
    // P is 2^64 - 59, the modulus. P itself reduces to 0, so it is refused like 0.
    constexpr std::uint64_t P = 0xFFFFFFFFFFFFFFC5;
    EXPECT_THROW(DH64::Secret(5, 0), std::invalid_argument);
    EXPECT_THROW(DH64::Secret(5, P), std::invalid_argument);
    EXPECT_THROW(DH64::Secret(0, 5), std::invalid_argument);
    // P - 1 equals -1 modulo P, so its first power is P - 1 and its square is 1. The largest
    // 64-bit number is P + 58 and reduces to 58.
    EXPECT_EQ(DH64::Secret(1, P - 1), P - 1);
    EXPECT_EQ(DH64::Secret(2, P - 1), 1u);
    EXPECT_EQ(DH64::Secret(1, ~0ull), 58u);
}

TEST(RC4Cipher, MatchesThePublishedTestVectors) {
    const std::tuple<const char*, const char*, const char*> vectors[] = {
        {"Key", "Plaintext", "BB F3 16 E8 D9 40 AF 0A D3"},
        {"Wiki", "pedia", "10 21 BF 04 20"},
        {"Secret", "Attack at dawn", "45 A0 1F 64 5F C3 5B 38 35 52 54 4B 9B F5"}};
    for (const auto& [key, plain, enciphered] : vectors) {
        RC4Cipher cipher(key);
        std::string text = plain;
        // Two calls must give the same bytes as one, so the cipher has to keep its position in the
        // key stream between them.
        cipher.XORKeyStream(std::span(text).first(3));
        cipher.XORKeyStream(std::span(text).subspan(3));
        EXPECT_EQ(Digits(text), enciphered);
    }
    // 256 bytes is the longest key accepted; 0 and 257 are refused.
    EXPECT_NO_THROW(RC4Cipher(std::string(256, 'k')));
    EXPECT_THROW(RC4Cipher(""), RC4KeySizeException);
    try {
        RC4Cipher(std::string(257, 'k'));
        FAIL();
    } catch (const RC4KeySizeException& error) {
        EXPECT_STREQ(error.what(), "RC4Stream: invalid key size 257");
    }
}

using RC4StreamTest = EngineTest;

TEST_F(RC4StreamTest, EncryptsWrittenBytesWithoutChangingTheBuffer) {
    const auto inner = std::make_shared<MemoryStream>();
    RC4Stream stream(inner, "Wiki");
    std::string text = "pedia";
    const engine::Task<> writing = stream.WriteAsync(text);
    // The stream has to encrypt a copy, since the caller's text stays as it was.
    EXPECT_EQ(text, "pedia");
    EXPECT_EQ(inner->TakeWritten(), "10 21 BF 04 20");
}

}  // namespace
