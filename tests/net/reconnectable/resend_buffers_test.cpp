/*
 * Checks the two buffers that carry data across a broken connection. Rewriter keeps the last
 * written bytes in a ring and sends the tail that the peer lacks. Rereader collects the bytes that
 * the peer repeats and hands them out on request.
 */
#include "net/reconnectable/resend_buffers.h"

#include "net/support/memory_stream.h"
#include "support/engine_test.h"

namespace {

class ResendBuffersTest : public EngineTest {
  protected:
    // Returns the bytes that Rewriter sends again if the server has not received the last `missing`
    // bytes. Returns "no" if Rewriter no longer has these bytes.
    std::string Rewrite(Rewriter& rewriter, std::uint64_t missing) {
        constexpr std::uint64_t WRITTEN = 5'000'000'000;
        engine::Task<bool> task = rewriter.Rewrite(stream, WRITTEN, WRITTEN - missing);
        return task.Promise().Result() ? std::exchange(stream.written, {}) : "no";
    }

    MemoryStream stream;
};

TEST_F(ResendBuffersTest, SendsTheLastWrittenBytesAgain) {
    Rewriter rewriter(8);
    rewriter.Push("abcde");
    EXPECT_EQ(Rewrite(rewriter, 5), "abcde");
    EXPECT_EQ(Rewrite(rewriter, 6), "no");
    rewriter.Push("fghijk");
    // 5 + 6 = 11 bytes wrap around a ring of 8, so the next write goes to position 3 and "abc" is
    // gone.
    EXPECT_EQ(rewriter.Head(), 3);
    EXPECT_EQ(rewriter.Len(), 8);
    EXPECT_EQ(Rewrite(rewriter, 0), "");
    EXPECT_EQ(Rewrite(rewriter, 2), "jk");
    EXPECT_EQ(Rewrite(rewriter, 8), "defghijk");
    rewriter.Push("lmnop");
    EXPECT_EQ(rewriter.Head(), 0);
    // A push longer than the ring leaves its last 8 bytes and puts the head at 0, not at 20 mod 8
    // = 4.
    rewriter.Push("0123456789abcdefghij");
    EXPECT_EQ(rewriter.Head(), 0);
    EXPECT_EQ(Rewrite(rewriter, 8), "cdefghij");
    // This number must not be cut to 32 bits, which would turn it into 1.
    EXPECT_EQ(Rewrite(rewriter, (1ull << 32) + 1), "no");
    // -1 wraps around, so here the server claims WRITTEN + 1 bytes, more than were written.
    EXPECT_EQ(Rewrite(rewriter, -1), "no");
}

TEST_F(ResendBuffersTest, ReadsRepeatedBytesBlockByBlock) {
    Rereader rereader;
    stream.maxReadSize = 4;
    stream.arrived = "0123456789ab";
    ASSERT_TRUE(rereader.Reread(stream, 10).Promise().Result());
    ASSERT_TRUE(rereader.Reread(stream, 2).Promise().Result());
    stream.arrived = "lost";
    stream.ended = true;
    // Only 4 of 5 bytes come before the end. The incomplete block is dropped, so Count() stays at
    // 10 + 2.
    EXPECT_FALSE(rereader.Reread(stream, 5).Promise().Result());
    EXPECT_FALSE(rereader.Reread(stream, 1ull << 40).Promise().Result());
    EXPECT_EQ(rereader.Count(), 12u);

    std::string buffer(7, '\0');
    EXPECT_EQ(rereader.Pull(buffer), 7u);
    EXPECT_EQ(buffer, "0123456");
    // A pull stops at the end of a block: the first has 10 - 7 = 3 bytes left, although the buffer
    // has room for 7.
    EXPECT_EQ(rereader.Pull(buffer), 3u);
    EXPECT_EQ(rereader.Pull(buffer), 2u);
    EXPECT_EQ(buffer.substr(0, 2), "ab");
    EXPECT_EQ(rereader.Pull(buffer), 0u);
}

}  // namespace
