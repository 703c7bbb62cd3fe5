/*
 * Plays the server against a client stream that encrypts its data and survives broken connections.
 * A handshake agrees on a key and gives the client an ID. After a break, the client opens a new
 * connection and presents the ID with its byte counts, and both sides repeat what the other
 * missed. The fixture keeps the key and the server's cipher across connections, so ShakeHands()
 * has to run before Resume() or Encrypted().
 */
#include "net/reconnectable/vask_stream.h"

#include <openssl/evp.h>

#include "engine/tasks/clock.h"
#include "net/codec/pindle.h"
#include "net/reconnectable/dh64.h"
#include "net/support/memory_stream.h"
#include "support/engine_test.h"

namespace {

constexpr std::uint64_t SERVER_KEY = 0x1111111122222223, ID = 0x1122334455667788;

std::string Md5(const std::string& bytes) {
    std::string digest(16, '\0');
    EVP_Digest(bytes.data(), bytes.size(), reinterpret_cast<unsigned char*>(digest.data()), nullptr,
               EVP_md5(), nullptr);
    return digest;
}

std::string Number(std::uint64_t number) {
    std::string bytes(8, '\0');
    int offset = 0;
    Pindle::WriteUint64(number, bytes, offset);
    return bytes;
}

// The tests act as the server. For each connection that the client opens, they get a MemoryStream.
class VaskStreamTest : public EngineTest {
  protected:
    VaskStreamTest() {
        stream.GetStream = [this](std::string) -> engine::Task<std::shared_ptr<ByteStream>> {
            // Recorded before the failure below, so that attempts which fail are counted too.
            // Server() then returns their unused stream.
            times.push_back(engine::Clock::Time());
            connections.push_back(std::make_shared<MemoryStream>());
            if (isUnreachable) throw std::runtime_error("nobody there");
            co_return connections.back();
        };
    }
    MemoryStream& Server() { return *connections.back(); }

    void ShakeHands() {
        connecting = stream.Connect("ws://server");
        ASSERT_EQ(Server().written.size(), 9u);
        EXPECT_EQ(Server().written[0], '\0');
        int offset = 1;
        // The client's first message is a zero byte and its 8-byte public key, which starts at
        // offset 1.
        key = Number(DH64::Secret(SERVER_KEY, Pindle::ReadUint64(Server().written, offset)));
        Server().written.clear();
        RC4Cipher cipher(key);
        std::string id = Number(ID);
        cipher.XORKeyStream(id);
        // Copied after the ID was encrypted, so later bytes from the server continue at position 8
        // of the key stream. A fresh cipher would not match.
        fromServer = cipher;
        Server().Receive(Number(DH64::PublicKey(SERVER_KEY)) + id + "question");
        ASSERT_TRUE(connecting.Done());
        EXPECT_EQ(std::exchange(Server().written, {}), Md5("question" + key));
    }
    // Completes a reconnection. Checks how many bytes the client claims to have written and read,
    // and responds with how many the server has written and read.
    void Resume(std::uint64_t clientWrote, std::uint64_t clientRead, std::uint64_t wrote,
                std::uint64_t read) {
        const std::string counts = Number(ID) + Number(clientWrote) + Number(clientRead);
        EXPECT_EQ(std::exchange(Server().written, {}), "\xFF" + counts + Md5(counts + key));
        Server().Receive(Number(wrote) + Number(read) + "question");
    }
    std::string Encrypted(std::string text) {
        // Advances the server's key stream, so calls must follow the order in which the client is
        // to read the bytes.
        fromServer->XORKeyStream(text);
        return text;
    }
    void Read(std::size_t count) {
        // The pending read keeps a view of `buffer`, so an earlier read has to be finished before
        // this is called again.
        buffer.assign(count, '\0');
        reading = stream.ReadAsync(buffer);
    }

    VaskStream stream{2000, 16, true};
    std::vector<std::shared_ptr<MemoryStream>> connections;
    std::vector<double> times;
    bool isUnreachable = false;
    std::string key, buffer;
    std::optional<RC4Cipher> fromServer;
    engine::Task<> connecting, writing;
    engine::Task<std::size_t> reading;
};

TEST_F(VaskStreamTest, BytesLostWithAConnectionAreSentAgain) {
    ShakeHands();
    // Each direction has its own key stream: the client's starts at 0, although the server has
    // already used 8 bytes of its own.
    RC4Cipher toServer(key);
    std::string expected = "hello, server", text = expected;
    toServer.XORKeyStream(expected);
    writing = stream.WriteAsync(text);
    EXPECT_EQ(std::exchange(Server().written, {}), expected);
    // WriteAsync() encrypts the caller's string itself, not a copy.
    EXPECT_EQ(text, expected);

    Read(20);
    Server().Receive(Encrypted("abc"));
    ASSERT_TRUE(reading.Done());
    EXPECT_EQ(buffer.substr(0, reading.Promise().Result()), "abc");

    // The connection breaks. The client has received 3 of the server's 5 bytes, and the server has
    // received 6 of the client's 13 bytes. After the reconnection, both send the missing bytes.
    const std::string missed = Encrypted("de");
    Read(20);
    Server().End();
    ASSERT_EQ(connections.size(), 2u);
    // The client repeats 13 - 6 = 7 bytes, encrypted as before, and then expects 5 - 3 = 2 bytes.
    // Encrypting them again at a later position of the key stream would give bytes that the server
    // can't decrypt.
    Resume(13, 3, 5, 6);
    EXPECT_EQ(Server().written, Md5("question" + key) + expected.substr(6));
    EXPECT_FALSE(reading.Done());
    Server().Receive(missed);
    ASSERT_TRUE(reading.Done());
    EXPECT_EQ(buffer.substr(0, reading.Promise().Result()), "de");
    Read(20);
    Server().Receive(Encrypted("f"));
    EXPECT_EQ(buffer[0], 'f');
}

TEST_F(VaskStreamTest, ReadersAndWritersShareOneReconnectionPerSecond) {
    ShakeHands();
    isUnreachable = true;
    Read(5);
    Server().refusesWrites = true;
    std::string text = "x";
    writing = stream.WriteAsync(text);
    Run(2.5);
    isUnreachable = false;
    Run(1);
    // The first entry is the handshake. The failed write causes an attempt at once, and more
    // follow about 1, 2 and 3 seconds later; the last succeeds.
    ASSERT_EQ(times.size(), 5u);
    for (std::size_t i = 2; i < times.size(); ++i) EXPECT_NEAR(times[i] - times[i - 1], 1, 0.05);
    // The byte of the failed write counts as written, so it is sent again now.
    Resume(1, 0, 0, 0);
    EXPECT_TRUE(writing.Done());
    EXPECT_FALSE(reading.Done());
    EXPECT_TRUE(Server().written.ends_with(text));
}

// The server's response to a reconnection that can't succeed. The server refuses with zeros, or it
// reports impossible numbers of bytes.
class RefusedReconnection : public VaskStreamTest,
                            public testing::WithParamInterface<std::string> {};

TEST_P(RefusedReconnection, EndsAtOnce) {
    ShakeHands();
    Read(5);
    Server().End();
    Server().Receive(GetParam());
    EXPECT_TRUE(reading.Done());
    EXPECT_THROW(reading.Promise().Result(), std::runtime_error);
    // Long enough for further attempts at one per second, so the count of 2 shows that the client
    // gave up.
    Run(3);
    EXPECT_EQ(connections.size(), 2u);
    EXPECT_TRUE(Server().closed);
}

// In the second case the server claims to have read 99 bytes, but the client has written none.
INSTANTIATE_TEST_SUITE_P(VaskStream, RefusedReconnection,
                         testing::Values(std::string(24, '\0'),
                                         Number(0) + Number(99) + "question"));

TEST_F(VaskStreamTest, CloseEndsWaitingReads) {
    ShakeHands();
    Read(5);
    engine::Task<std::size_t> second = stream.ReadAsync(buffer);
    stream.Close();
    stream.Close();
    Run(0.1);
    EXPECT_THROW(reading.Promise().Result(), std::exception);
    EXPECT_THROW(second.Promise().Result(), std::exception);
    EXPECT_EQ(connections.size(), 1u);
}

TEST_F(VaskStreamTest, CloseEndsAConnectionThatIsBeingOpened) {
    const engine::CompletionSource<> opened;
    const auto server = std::make_shared<MemoryStream>();
    stream.GetStream = [=](std::string) -> engine::Task<std::shared_ptr<ByteStream>> {
        engine::Task<> opening = opened.Wait();
        co_await opening;
        co_return server;
    };
    connecting = stream.Connect("ws://server");
    stream.Close();
    // The connection opens only after Close(). The client has to close it at once, without sending
    // its part of the handshake.
    opened.SetResult();
    EXPECT_TRUE(server->closed);
    EXPECT_EQ(server->written, "");
    ASSERT_TRUE(connecting.Done());
    EXPECT_THROW(connecting.Promise().Result(), std::exception);
}

TEST_F(VaskStreamTest, CloseEndsAReconnectionWithoutAResponse) {
    ShakeHands();
    Read(5);
    Server().End();
    ASSERT_EQ(connections.size(), 2u);
    // The client has sent its ID and counts and still waits for the answer. Close() has to end
    // that wait too.
    stream.Close();
    EXPECT_TRUE(Server().closed);
    ASSERT_TRUE(reading.Done());
    EXPECT_THROW(reading.Promise().Result(), std::exception);
}

}  // namespace
