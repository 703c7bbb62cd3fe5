/*
 * Checks how one stream carries many numbered connections. A frame is a 4-byte length, which does
 * not count itself, a 4-byte connection ID and the message; the ID 0 marks a command, such as
 * dial, accept or close. Numbers are little-endian. Loop() reads frames and sorts them into the
 * connections' queues, from which Receive() takes them, so it has to be running before arriving
 * frames have an effect. Once it ends, unread messages remain but a new dial fails.
 */
#include "net/transport/end_point.h"

#include "net/support/memory_stream.h"
#include "support/engine_test.h"

using Trelmo::Conn;
using Trelmo::EndPoint;

namespace {

// Length 13, ID 0 for a command, command 1 for an accepted dial, then the new ID 7 and the remote
// ID 1 that was dialled: 4 + 1 + 4 + 4 = 13.
const std::string ACCEPT_1_AS_7 = Bytes("0D 00 00 00 00 00 00 00 01 07 00 00 00 01 00 00 00");

class EndPointTest : public EngineTest {
  protected:
    void Loop(double pingInterval = 0, double pingTimeout = 0,
              EndPoint::PingTimeoutAction action = {}) {
        engine::Detach(
            [=, this]() -> engine::Task<> {
                co_await endPoint.Loop(pingInterval, pingTimeout, action);
                ended = true;
            },
            "loop", endPoint.GetLife());
    }
    // Returns the next message that a connection has received. Returns "-" if there is none, or
    // "closed".
    static std::string Receive(Conn& conn) {
        std::string body;
        switch (conn.Receive(body)) {
            case Conn::Received::NoMsg:
                return "-";
            case Conn::Received::Closed:
                return "closed";
            default:
                return body;
        }
    }

    std::shared_ptr<MemoryStream> stream = std::make_shared<MemoryStream>();
    EndPoint endPoint{stream};
    bool ended = false;
};

TEST_F(EndPointTest, MessagesWaitUntilTheGatewayAcceptsTheConnection) {
    Loop();
    const auto conn = endPoint.Dial(1);
    EXPECT_EQ(stream->TakeWritten(), "09 00 00 00 00 00 00 00 00 01 00 00 00");
    EXPECT_TRUE(conn->Send("ab"));
    EXPECT_TRUE(conn->Send("c"));
    EXPECT_EQ(stream->TakeWritten(), "");
    // Only the accept tells the client the ID 7 that its frames need, so both messages were held
    // back and now go out in order.
    stream->Receive(ACCEPT_1_AS_7);
    EXPECT_EQ(stream->TakeWritten(), "06 00 00 00 07 00 00 00 61 62 05 00 00 00 07 00 00 00 63");
    conn->Send("d");
    EXPECT_EQ(stream->TakeWritten(), "05 00 00 00 07 00 00 00 64");
    conn->Close();
    conn->Close();
    EXPECT_EQ(stream->TakeWritten(), "09 00 00 00 00 00 00 00 04 07 00 00 00");
    EXPECT_FALSE(conn->Send("e"));
}

TEST_F(EndPointTest, ReadsFramesThatArriveInPieces) {
    stream->maxReadSize = 3;
    Loop();
    const auto conn = endPoint.Dial(1);
    for (const char byte : ACCEPT_1_AS_7) stream->Receive({byte});
    EXPECT_EQ(Receive(*conn), "-");
    // Two whole frames and the first 2 bytes of a third, which is not counted while it is
    // incomplete.
    stream->Receive(Bytes("07 00 00 00 07 00 00 00 61 62 63 05 00 00 00 07 00 00 00 64 05 00"));
    EXPECT_EQ(conn->WaitRecvCount(), 2);
    EXPECT_EQ(Receive(*conn), "abc");
    EXPECT_EQ(Receive(*conn), "d");
    EXPECT_EQ(Receive(*conn), "-");
}

TEST_F(EndPointTest, TheOldestDialIsAcceptedFirst) {
    Loop();
    // All three dial the remote ID 1, and the accept frame does not say which dial it answers, so
    // the client must match answers to dials by their order.
    const auto first = endPoint.Dial(1), second = endPoint.Dial(1), third = endPoint.Dial(1);
    first->Close();  // closed before the gateway accepts it
    stream->TakeWritten();
    stream->Receive(ACCEPT_1_AS_7);
    // The gateway refuses the next connection, which is `third`.
    stream->Receive(Bytes("09 00 00 00 00 00 00 00 03 01 00 00 00"));
    EXPECT_EQ(second->ID(), 7u);
    EXPECT_EQ(Receive(*third), "closed");
    // The gateway accepts one more connection, although the client has not requested any. The
    // client closes it.
    stream->Receive(Bytes("0D 00 00 00 00 00 00 00 01 08 00 00 00 01 00 00 00"));
    EXPECT_EQ(stream->TakeWritten(), "09 00 00 00 00 00 00 00 04 08 00 00 00");
}

TEST_F(EndPointTest, AcceptsConnectionsThatTheGatewayOpens) {
    Loop();
    EXPECT_EQ(endPoint.Accept(), nullptr);
    stream->Receive(Bytes("0D 00 00 00 00 00 00 00 02 05 00 00 00 03 00 00 00"));
    stream->Receive(Bytes("05 00 00 00 05 00 00 00 61"));
    const auto conn = endPoint.Accept();
    ASSERT_TRUE(conn);
    EXPECT_EQ(conn->RemoteID(), 3u);
    EXPECT_EQ(Receive(*conn), "a");
    // A message for connection 9, which does not exist. The client tells the gateway to close it.
    stream->Receive(Bytes("05 00 00 00 09 00 00 00 61"));
    EXPECT_EQ(stream->TakeWritten(), "09 00 00 00 00 00 00 00 04 09 00 00 00");
}

// Before it closes a connection, a server usually sends the reason. The client must still be able
// to read this message.
TEST_F(EndPointTest, MessagesCanBeReadAfterTheServiceHasClosedTheConnection) {
    Loop();
    const auto conn = endPoint.Dial(1), other = endPoint.Dial(2);
    stream->Receive(ACCEPT_1_AS_7 + Bytes("0D 00 00 00 00 00 00 00 01 08 00 00 00 02 00 00 00"));
    const std::string last = Bytes("05 00 00 00 07 00 00 00 61");
    stream->Receive(last + last + Bytes("09 00 00 00 00 00 00 00 04 07 00 00 00"));
    EXPECT_EQ(Receive(*conn), "a");
    // Sending fails at once, while a message that came before the close can still be read.
    EXPECT_FALSE(conn->Send("b"));
    EXPECT_EQ(Receive(*conn), "a");
    EXPECT_EQ(Receive(*conn), "closed");

    // Added without Receive(), which would wake the loop, so the client finds this message and the
    // end of the stream together.
    stream->arrived += Bytes("05 00 00 00 08 00 00 00 62");
    stream->End();
    EXPECT_TRUE(ended);
    EXPECT_EQ(Receive(*other), "b");
    EXPECT_EQ(Receive(*other), "closed");
    EXPECT_EQ(endPoint.Dial(1), nullptr);
}

TEST_F(EndPointTest, CloseDropsUnreadMessages) {
    Loop();
    const auto conn = endPoint.Dial(1);
    stream->Receive(ACCEPT_1_AS_7 + Bytes("05 00 00 00 07 00 00 00 61"));
    // Unlike a close by the gateway, the client's own close discards the queue.
    conn->Close();
    EXPECT_EQ(Receive(*conn), "closed");
}

class InvalidFrame : public EngineTest, public testing::WithParamInterface<const char*> {};

TEST_P(InvalidFrame, ClosesTheStream) {
    std::string log;
    const auto listening =
        engine::Log::Listen([&](const engine::LogLine& line) { log += line.text; });
    const auto stream = std::make_shared<MemoryStream>();
    EndPoint endPoint(stream);
    engine::Detach(endPoint.Loop(0, 0), "loop", endPoint.GetLife());
    const auto conn = endPoint.Dial(1);
    stream->Receive(ACCEPT_1_AS_7);
    // Connection 7 is open by now, so only the frame itself can cause the failure.
    stream->Receive(Bytes(GetParam()));
    EXPECT_TRUE(stream->closed);
    EXPECT_FALSE(conn->Send("a"));
    EXPECT_NE(log, "");
}

// The largest length would wrap to 3 if the 4 bytes of the length field were added in 32 bits. 01
// 00 00 01 is 16 MiB + 1.
INSTANTIATE_TEST_SUITE_P(
    EndPoint, InvalidFrame,
    testing::Values("00 00 00 00 00 00 00 00",     // the length is 0
                    "03 00 00 00 07 00 00 00",     // too short for the ID of a connection
                    "04 00 00 00 07 00 00 00",     // an ID without a message
                    "01 00 00 01 07 00 00 00",     // longer than 16 MiB
                    "FF FF FF FF 07 00 00 00",     // the largest possible length
                    "05 00 00 00 00 00 00 00 00",  // command 0, which only clients may send
                    "05 00 00 00 00 00 00 00 06",  // unknown command
                    "08 00 00 00 00 00 00 00 04 07 00 00",  // the last bytes are missing
                    // A new connection whose ID is already in use.
                    "0D 00 00 00 00 00 00 00 02 07 00 00 00 01 00 00 00"));

TEST_F(EndPointTest, TooManyUnreadBytesCloseTheStream) {
    Loop();
    stream->maxReadSize = 1 << 20;
    for (int i = 0; i < 70 && !stream->closed; ++i) {
        const std::string id = fmt::format("{:02x} 00 00 00", 7 + i);
        stream->Receive(Bytes("0D 00 00 00 00 00 00 00 02 " + id + " 01 00 00 00"));
        // The length 0x00100004 covers the ID and 1 MiB. Every round uses another connection, so
        // the limit applies to their sum: the 64th message reaches 64 MiB and closes the stream.
        stream->Receive(Bytes("04 00 10 00 " + id) + std::string(1 << 20, 'x'));
        EXPECT_EQ(stream->closed, i >= 63) << i;
    }
    EXPECT_TRUE(stream->closed);
}

TEST_F(EndPointTest, ReadsAtMost1000FramesPerUpdate) {
    Loop();
    const auto conn = endPoint.Dial(1);
    stream->Receive(ACCEPT_1_AS_7);
    std::string flood;
    for (int i = 0; i < 3000; ++i) flood += Bytes("05 00 00 00 07 00 00 00 61");
    stream->Receive(flood);
    // One update stops after at most 1000 frames. The rest wait for later updates, and none are
    // lost.
    EXPECT_LE(conn->WaitRecvCount(), 1000);
    Run(0.1);
    EXPECT_EQ(conn->WaitRecvCount(), 3000);
}

TEST_F(EndPointTest, MeasuresPingsAndClosesTheStreamWithoutAReply) {
    const std::string ping = "05 00 00 00 00 00 00 00 05";
    Loop(3000, 2000);
    Run(2.9);
    EXPECT_EQ(stream->TakeWritten(), "");
    Run(0.15);
    EXPECT_EQ(stream->TakeWritten(), ping);
    Run(1.25 - 0.05);
    stream->Receive(Bytes(ping));
    EXPECT_NEAR(endPoint.Latency(), 1225, 35);
    // The interval restarts with the reply at 4.25 s: the next ping goes out at about 7.25 s and
    // times out at about 9.25 s. This line stops at 9.15 s, the next Run() at 9.35 s.
    Run(4.9);
    EXPECT_EQ(stream->TakeWritten(), ping);
    EXPECT_FALSE(ended);
    Run(0.2);
    EXPECT_TRUE(ended);
}

TEST_F(EndPointTest, TheTimeoutActionCanKeepTheConnection) {
    int asked = 0;
    // Each question takes 100 ms until the ping and 100 ms until the timeout, so they come at
    // about 0.2, 0.4 and 0.6 s. The third answer is false and ends the loop.
    Loop(100, 100, [&]() -> engine::Task<bool> { co_return ++asked < 3; });
    Run(0.5);
    EXPECT_EQ(asked, 2);
    EXPECT_FALSE(ended);
    Run(0.5);
    EXPECT_EQ(asked, 3);
    EXPECT_TRUE(ended);
}

TEST_F(EndPointTest, AFailedWriteClosesTheStream) {
    Loop();
    stream->refusesWrites = true;
    // Dial() writes its command straight away, so the failed write shows in its result, and the
    // loop ends without any input.
    EXPECT_EQ(endPoint.Dial(1), nullptr);
    EXPECT_TRUE(ended);
}

}  // namespace
