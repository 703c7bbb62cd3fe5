/*
 * Compares digests and Base64 with known results, written as hexadecimal or plain text.
 */
#include "engine/files/digest.h"

namespace engine {

TEST(DigestTest, MatchesKnownDigests) {
    EXPECT_EQ(ToHex(Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(ToHex(Sha1("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(ToHex(Sha256("")),
              "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
    EXPECT_EQ(ToHex(HmacSha256("key", "The quick brown fox jumps over the lazy dog")),
              "f7bc83f430538424b13298e6aa6fb143ef4d59a14946175997479dbc2d1a3cd8");
}

TEST(DigestTest, DecodesOnlyValidBase64) {
    // The alphabet for URLs, with _ for /, and missing padding are accepted. One invalid character
    // empties the whole result, and so does a single character left over: the Z in "YWJjZ" has
    // only 6 bits, too few for a byte.
    const std::pair<const char*, const char*> cases[] = {
        {"", ""},        {"YQ==", "a"}, {"YWI=", "ab"}, {"YWJj", "abc"}, {"5L2g", "你"},
        {"Pz8_", "???"}, {"YQ", "a"},   {"a name", ""}, {" YWJj", ""},   {"YWJjZ", ""},
    };
    for (const auto& [text, bytes] : cases) EXPECT_EQ(FromBase64(text), bytes) << text;
    EXPECT_EQ(ToBase64("ab"), "YWI=");
}

}  // namespace engine
