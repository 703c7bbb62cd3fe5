/*
 * Tests how VirtualConn exchanges messages over a byte stream that several connections share.
 * Bytes put into a MemoryStream pass through the end point to the connection, where they wait
 * until Process hands them to the callback; Send takes the opposite way, and TakeWritten returns
 * and clears what was written. In these frames a little-endian size counts the four-byte
 * connection number and the payload after it. Connection number 0 carries the messages that open
 * and close the other connections.
 */
#include "net/transport/virtual_conn.h"

#include "gameserver/account.pb.h"
#include "net/rpc/proto.h"
#include "net/support/memory_stream.h"
#include "net/transport/end_point.h"
#include "support/engine_test.h"

namespace {

class VirtualConnTest : public EngineTest {
  protected:
    // Supplies the answer to Dial(1), which gives conn the number 7. The members are built before
    // this body runs, so the answer can't come before the call. Its size 0D is 13: four bytes for
    // connection 0 and nine of payload.
    VirtualConnTest() {
        engine::Detach(endPoint.Loop(0, 0), "loop", endPoint.GetLife());
        stream->Receive(Bytes("0D 00 00 00 00 00 00 00 01 07 00 00 00 01 00 00 00"));
        stream->TakeWritten();
    }
    void Receive(const std::string& payload) {
        const std::string bytes = Bytes(payload);
        // The size is formatted as a single byte, so a payload can have at most 251 bytes: 251 + 4
        // = 255.
        stream->Receive(Bytes(fmt::format("{:02X} 00 00 00 07 00 00 00", bytes.size() + 4)) +
                        bytes);
    }

    std::shared_ptr<MemoryStream> stream = std::make_shared<MemoryStream>();
    Trelmo::EndPoint endPoint{stream};
    Protocol::Proto factory{std::make_shared<Protocol::DataBase>(), {}};
    std::string received;
    VirtualConn conn{factory, endPoint.Dial(1), [this](const std::shared_ptr<IResponse>& message) {
                         received += message->Name() + message->ToString();
                     }};
};

TEST_F(VirtualConnTest, PutsTheServiceAndMessageNumberBeforeEachMessage) {
    Account::LoginReq login;
    login.set_reqid(1);
    login.set_token("abc");
    login.set_deviceid("dev1");
    login.set_login(true);
    conn.Send(RequestOf<Account::LoginReq>(login));
    // Hex 15 is 21: four bytes of connection number, the service and message numbers 00 01, and 15
    // bytes of fields.
    EXPECT_EQ(stream->TakeWritten(),
              "15 00 00 00 07 00 00 00 00 01 08 02 12 03 61 62 63 1A 04 64 65 76 31 28 01");
    conn.Send(RequestOf<Account::LoginReq>());
    EXPECT_EQ(stream->TakeWritten(), "06 00 00 00 07 00 00 00 00 01");
}

TEST_F(VirtualConnTest, HandlesOneMessagePerCallInTheOrderOfArrival) {
    for (const char* payload : {"00 80 10 03", "00 80", "00 01 18 0E"}) Receive(payload);
    // Process returns the number of messages that still wait, so three arrivals give 2, 1 and 0.
    EXPECT_EQ(conn.Process(), 2);
    EXPECT_EQ(received, R"(NotifyClose{"closeType":"KICK"})");
    EXPECT_EQ(conn.Process(), 1);
    EXPECT_EQ(conn.Process(), 0);
    EXPECT_TRUE(received.ends_with(R"(NotifyClose{}LoginRsp{"pid":"7"})")) << received;
    EXPECT_EQ(conn.Process(), 0);
    EXPECT_FALSE(conn.Closed());
}

TEST_F(VirtualConnTest, AnInvalidMessageClosesOnlyItsConnection) {
    // These payloads lack a message number, have numbers that match no message, or end inside a
    // field.
    for (const char* payload : {"00", "02 01", "00 07", "00 01 0A 7F", "00 01 18"}) {
        VirtualConn other(factory, endPoint.Dial(2), [](const auto&) { FAIL(); });
        stream->Receive(Bytes("0D 00 00 00 00 00 00 00 01 08 00 00 00 02 00 00 00"));
        const std::string bytes = Bytes(payload);
        stream->Receive(Bytes(fmt::format("{:02X} 00 00 00 08 00 00 00", bytes.size() + 4)) +
                        bytes);
        stream->TakeWritten();
        EXPECT_EQ(other.Process(), 0);
        EXPECT_EQ(stream->TakeWritten(), "09 00 00 00 00 00 00 00 04 08 00 00 00") << payload;
        other.Process();
        EXPECT_TRUE(other.Closed());
    }
    EXPECT_FALSE(stream->closed);
}

TEST_F(VirtualConnTest, WithoutAProtocolBytesArePassedOnUnchanged) {
    std::string bytes;
    VirtualConn raw(endPoint.Dial(2), [&](const std::string& payload) { bytes += payload; });
    stream->Receive(Bytes("0D 00 00 00 00 00 00 00 01 08 00 00 00 02 00 00 00"));
    stream->Receive(Bytes("06 00 00 00 08 00 00 00 FF 00"));
    raw.Process();
    EXPECT_EQ(bytes, Bytes("FF 00"));
    stream->TakeWritten();
    raw.Send("a");
    EXPECT_EQ(stream->TakeWritten(), "05 00 00 00 08 00 00 00 61");
}

}  // namespace
