/*
 * Tests the WebSocket client against local servers that run on their own threads. Make connects
 * the listeners of a socket to the string events, which then shows the order of the calls, such as
 * "open one close ". Listeners run inside WebSocket::Pump, so the tests call PumpUntil to let
 * events arrive and compare the string afterwards. Most tests talk to Echo, and the others bring a
 * server function of their own.
 */
#include "engine/net/web_socket.h"

#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>

#include "loopback.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

// Sends each message back to the client. Three messages end the connection instead: "vanish",
// "flood" and "close".
void Echo(Loopback::Socket socket) {
    namespace websocket = boost::beast::websocket;
    websocket::stream<Loopback::Socket> stream(std::move(socket));
    stream.accept();
    // The loop has no exit for a client that leaves. In that case read throws, and Loopback
    // catches the exception.
    for (;;) {
        boost::beast::flat_buffer buffer;
        stream.read(buffer);
        const std::string message = boost::beast::buffers_to_string(buffer.data());
        if (message == "vanish") return;  // disconnects without a closing message
        // 5000 bytes exceed the limit of 1000 that Make sets for a message.
        if (message == "flood")
            return void(stream.write(boost::asio::buffer(std::string(5000, 'x'))));
        if (message == "close") return stream.close(websocket::close_code::normal);
        // Only the message "text" returns as text, whatever kind the client has sent. This lets a
        // test see both values of the listener's flag.
        stream.binary(message != "text");
        stream.write(buffer.data());
    }
}

class WebSocketTest : public EngineTest {
  protected:
    // Text messages get a prefix and binary ones don't. The words of an error go to a separate
    // string, so that events stays the same on any system.
    std::unique_ptr<WebSocket> Make(const std::string& address) {
        auto socket = std::make_unique<WebSocket>("ws://" + address + "/game",
                                                  WebSocketOptions{.maxMessage = 1000});
        socket->onOpen.Add({}, [this] { events += "open "; });
        socket->onMessage.Add({}, [this](const std::string& bytes, bool binary) {
            events += (binary ? "" : "text:") + bytes + " ";
        });
        socket->onError.Add({}, [this](const std::string& what) {
            events += "error ";
            error = what;
        });
        socket->onClose.Add({}, [this] { events += "close "; });
        return socket;
    }
    // Gives up after 5000 rounds without reporting a failure. The checks after the call have to
    // notice it.
    static void PumpUntil(const std::function<bool()>& done) {
        for (int i = 0; i < 5000 && !done(); ++i) {
            WebSocket::Pump();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    // Looks only at the end of events. If the text is already there from an earlier connection,
    // this returns at once without pumping.
    void PumpUntil(const std::string& end) {
        PumpUntil([&] { return events.ends_with(end); });
    }

    std::string events, error;
    Loopback server{Echo};
};

TEST_F(WebSocketTest, DeliversMessagesInOrderWhenPumpIsCalled) {
    const auto socket = Make(server.Address());
    socket->Connect();
    // The messages are sent without waiting for onOpen, so the socket has to keep them until the
    // connection is open.
    for (const char* word : {"one", "two", "text", "close"}) socket->Send(word);
    // The server may answer during this pause, but without Pump no listener may be called.
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_EQ(events, "");
    PumpUntil("close ");
    EXPECT_EQ(events, "open one two text:text close ");
    EXPECT_EQ(socket->GetState(), WebSocket::State::Closed);
}

TEST_F(WebSocketTest, ReportsALostConnectionAndATooLongMessage) {
    for (const char* fault : {"vanish", "flood"}) {
        // Without this, the "close " of the first round would end the second wait immediately.
        events.clear();
        const auto socket = Make(server.Address());
        socket->Connect();
        socket->Send(fault);
        PumpUntil("close ");
        EXPECT_EQ(events, "open error close ") << fault;
    }
}

TEST_F(WebSocketTest, SendsQueuedMessagesBeforeClosing) {
    // The server's thread changes this counter, so it is atomic and declared before the server.
    std::atomic<int> received = 0;
    Loopback counter([&](Loopback::Socket connection) {
        boost::beast::websocket::stream<Loopback::Socket> stream(std::move(connection));
        stream.accept();
        // The counter grows only after a successful read. The fourth read gets the end of the
        // connection and throws, which leaves 3.
        for (boost::beast::flat_buffer buffer;; ++received) stream.read(buffer);
    });
    const auto socket = Make(counter.Address());
    socket->onOpen.Add({}, [&] {
        for (int i = 0; i < 3; ++i) socket->Send(std::string(900, 'x'));
        // Close() directly follows the three calls of Send, so it must let the queue go out first.
        socket->Close();
    });
    socket->Connect();
    PumpUntil("close ");
    EXPECT_EQ(events, "open close ");
    EXPECT_EQ(received, 3);
}

TEST_F(WebSocketTest, ListenerCanDestroyTheSocket) {
    std::atomic<bool> isDisconnected = false;
    const Loopback peer([&](Loopback::Socket connection) {
        // Echo throws when the client disconnects. The exception is caught here so that the next
        // line still runs.
        EXPECT_THROW(Echo(std::move(connection)), std::exception);
        isDisconnected = true;
    });
    auto socket = Make(peer.Address());
    // Make's listener was added first and has already written "open ". This one destroys the
    // socket during its own event, after which no "close " may follow.
    socket->onOpen.Add({}, [&] { socket.reset(); });
    socket->Connect();
    PumpUntil([&] { return isDisconnected.load(); });
    EXPECT_TRUE(isDisconnected);
    EXPECT_EQ(events, "open ");
}

TEST_F(WebSocketTest, ReportsARefusedConnection) {
    std::string address;
    {
        const Loopback gone(Echo);
        // The server ends with this block, so nothing listens on its port any more.
        address = gone.Address();
    }
    const auto socket = Make(address);
    socket->Connect();
    PumpUntil("close ");
    EXPECT_EQ(error, "connecting: Connection refused");
    const auto ipv6 = Make("[::1]:1");
    ipv6->Connect();
    // The string already ends with "close " from the first socket, so the wait needs the longer
    // text. Only the start of the error is checked, as the reason may differ on a machine without
    // IPv6.
    PumpUntil("close error close ");
    EXPECT_TRUE(error.starts_with("connecting: ")) << error;
    EXPECT_THROW(WebSocket("http://localhost"), std::invalid_argument);
}

TEST_F(WebSocketTest, CanBeClosedBeforeTheServerHasAnswered) {
    std::atomic<bool> isConnected = false, isDisconnected = false;
    const Loopback silent([&](Loopback::Socket connection) {
        isConnected = true;
        std::array<char, 1000> request;
        boost::system::error_code error;
        while (!error) connection.read_some(boost::asio::buffer(request), error);
        isDisconnected = true;
    });
    // The first round closes directly after Connect(), the second once the server has accepted the
    // connection. In both the WebSocket handshake is still unanswered, so onOpen and onError must
    // stay silent.
    for (const bool waits : {false, true}) {
        SCOPED_TRACE(waits);
        isConnected = isDisconnected = false;
        events = "";
        auto socket = Make(silent.Address());
        socket->Connect();
        if (waits) PumpUntil([&] { return isConnected.load(); });
        socket->Close();
        EXPECT_EQ(events, "") << "listeners are only called by Pump()";
        PumpUntil("close ");
        EXPECT_EQ(events, "close ");
        socket.reset();
        // The server function sets the flag as its last step. Waiting for it keeps a late change
        // out of the next round.
        PumpUntil([&] { return isDisconnected.load(); });
        EXPECT_TRUE(isDisconnected);
    }
}

}  // namespace
