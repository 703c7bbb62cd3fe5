#include <benchmark/benchmark.h>

#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <chrono>
#include <thread>

#include "core/app.h"
#include "core/events/event_dispatcher.h"
#include "core/timers/time_mgr.h"
#include "engine/engine.h"
#include "engine/net/web_socket.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "gameserver/account.h"
#include "gameserver/account.pb.h"
#include "gameserver/guide.h"
#include "gameserver/guide.pb.h"
#include "gameserver/player.h"
#include "gameserver/player.pb.h"
#include "local_server/local_server.h"
#include "net/network_system.h"
#include "tests/engine/net/loopback.h"

namespace {

using Time = std::chrono::steady_clock;

// A client that is logged in to a local server.
struct Client {
    Client() {
        engine::Log::SetTerminalLevel(engine::LogLevel::Error);
        app.timeMgr = std::make_shared<TimeMgr>();
        net.Connect("ws://" + server.Address() + "/gateway", [this] {
            net.Dail(1, [this](bool) {
                net.proto()->Account().Login("local-login-token", "", "", true, {},
                                             [this](const auto&) { isLoggedIn = true; });
            });
        });
        for (; !isLoggedIn; Frame()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    void Frame() {
        engine::Step(0.001);
        net.Update();
    }

    engine::Engine engine;
    App& app = engine::SceneObject::Create("App").AddComponent<App>();
    server::LocalServer server;
    NetworkSystem net{300, 300, 3};
    bool isLoggedIn = false;
};

// Measures the time from sending a request until its callback is called. The server refuses the
// request at once, so that the time does not include the rules of the game.
void SendRequestAndWait(benchmark::State& state) {
    Client client;
    client.server.SimulateFaults({.code = CommonProtocol::Commonerror::ITEM_NOT_ENOUGH});
    for (auto _ : state) {
        bool isAnswered = false;
        client.net.proto()->Guide().StartGuide(1005, {}, [&](const auto&) { isAnswered = true; });
        while (!isAnswered) client.net.Update();
        state.PauseTiming();
        // Starts a new frame, because the client only receives a limited amount of data per frame.
        engine::Step(0);
        state.ResumeTiming();
    }
}
BENCHMARK(SendRequestAndWait)->Unit(benchmark::kMicrosecond)->UseRealTime();

// The baseline for SendRequestAndWait: a plain WebSocket server sends back the same number of
// bytes.
void EchoOverAPlainWebSocket(benchmark::State& state) {
    const engine::Engine engine;
    const Loopback echo([](Loopback::Socket connection) {
        connection.set_option(boost::asio::ip::tcp::no_delay(true));
        boost::beast::websocket::stream<Loopback::Socket> stream(std::move(connection));
        stream.accept();
        stream.binary(true);
        for (boost::beast::flat_buffer buffer;; buffer.clear()) {
            stream.read(buffer);
            stream.write(buffer.data());
        }
    });
    engine::WebSocket socket("ws://" + echo.Address());
    int received = 0;
    socket.onMessage.Add({}, [&](const std::string&, bool) { ++received; });
    socket.Connect();
    int sent = 0;
    for (auto _ : state) {
        socket.Send(std::string(15, 'x'));
        for (++sent; received < sent;) engine::WebSocket::Pump();
    }
    socket.Close();
    while (socket.GetState() != engine::WebSocket::State::Closed) engine::WebSocket::Pump();
}
BENCHMARK(EchoOverAPlainWebSocket)->Unit(benchmark::kMicrosecond)->UseRealTime();

// The server sends 10,000 notifications as fast as possible. Shows whether the client can still run
// at 60 frames per second: the longest frame must take less than 16.7 ms.
void ReceiveTenThousandNotifications(benchmark::State& state) {
    constexpr int COUNT = 10'000;
    Client client;
    int received = 0;
    client.net.proto()->AddEventListener<Player::NotifyPower>({}, [&](const auto&) { ++received; });
    double longest = 0, seconds = 0;
    for (auto _ : state) {
        std::thread pushing([&] {
            for (int i = 0; i < COUNT; ++i) client.server.Notify("NotifyPower", "{\"power\": 120}");
        });
        const auto start = Time::now();
        while (received + client.net.proto()->WaitRecvCount() < COUNT) {
            const auto frame = Time::now();
            client.Frame();
            const std::chrono::duration<double> spent = Time::now() - frame;
            longest = std::max(longest, spent.count());
            std::this_thread::sleep_until(frame + std::chrono::microseconds(16'667));
        }
        seconds = std::chrono::duration<double>(Time::now() - start).count();
        pushing.join();
        while (received < COUNT) client.Frame();
    }
    state.counters["longest frame, ms"] = longest * 1000;
    state.counters["arrived within s"] = seconds;
}
BENCHMARK(ReceiveTenThousandNotifications)
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

}  // namespace
