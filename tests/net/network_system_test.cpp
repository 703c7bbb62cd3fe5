/*
 * Drives the client's network system against a server in the same process, which can be told to
 * delay, drop, refuse or garble its answers. A typical test waits for the login, sets a fault,
 * sends a request, lets frames pass and then compares counters and texts with the expected ones.
 * The counters cover responses, connections and logins, while the texts record what the player
 * would have seen. Faults stay active until the next call replaces them, so the order of setting a
 * fault, breaking the connection and sending a request decides which case a test covers.
 */
#include "net/network_system.h"

#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>

#include "common/errors.common.pb.h"
#include "core/automatic_action.h"
#include "engine/net/loopback.h"
#include "gameserver/bag.h"
#include "gameserver/bag.pb.h"
#include "gameserver/mail.h"
#include "gameserver/mail.pb.h"
#include "gameserver/player.h"
#include "gameserver/player.pb.h"
#include "gameserver/shop.h"
#include "gameserver/shop.pb.h"
#include "net/support/memory_stream.h"
#include "net/support/network_test.h"

namespace {

// The constructor already starts a connection, but does not wait for it. Tests therefore call
// LoggedIn() themselves, and can set a fault before it if the login should be affected too.
class NetworkSystemTest : public NetworkTest {
  protected:
    NetworkSystemTest() { Connect(server.Address()); }

    // Starts from a fresh SimulatedFaults, so options do not add up over several calls, and tests
    // pass "" to return to normal. ParseFaults reports a mistake as text. The assertion then
    // leaves just this helper, so the old faults stay active while the test continues and is
    // marked as failed.
    void SimulateFaults(const std::string& options) {
        server::SimulatedFaults faults;
        ASSERT_EQ(server::ParseFaults(options, faults), "");
        server.SimulateFaults(faults);
    }
    void RequestMails() {
        Root().Mail().MailList(GetLife(), [this](const Mail::MailListRsp&) { ++responses; });
    }

    // Shared by the handlers of different requests. Tests that count anew in each round of a loop
    // set it back to 0 before they send.
    int responses = 0;
};

TEST_F(NetworkSystemTest, RequestsCanBeSentFromResponseHandlers) {
    ASSERT_TRUE(LoggedIn());
    // A std::function, because the lambda has to call itself. The handlers refer to it by
    // reference, so the test must not return before the last response. The calls run as follows:
    // the first response makes the counter 1 and asks again, the second makes it 2 and asks again,
    // the third makes it 3 and stops.
    std::function<void()> ask = [&] {
        Root().Mail().MailList(GetLife(), [&](const Mail::MailListRsp& response) {
            EXPECT_EQ(response.mailpreview_size(), 3);
            if (++responses < 3) ask();
        });
    };
    ask();
    RequestMails();  // not sent, because the same request is still unanswered
    ASSERT_TRUE(WaitUntil(5, [&] { return responses == 3; }));
    // The one problem comes from RequestMails(). The requests sent by the handlers must not add
    // another, so a request has to stop counting as unanswered before its handler runs.
    EXPECT_THAT(loggedProblems, testing::ElementsAre("Proto: Repeated req: MailListReq : {}"));
    EXPECT_EQ(screen.seen, "");
}

// An unanswered request is sent again after 0.3, 0.6 and 1.2 seconds, and over a new connection
// after 2.1 seconds. `sent` contains these times, read from the log.
TEST_F(NetworkSystemTest, AnUnansweredRequestIsRepeatedAndThenSentOverANewConnection) {
    ASSERT_TRUE(LoggedIn());
    SimulateFaults("silent");
    const double start = engine::Clock::UnscaledTime();
    std::vector<std::pair<std::string, int>> sent;
    const auto listening = engine::Log::Listen([&](const engine::LogLine& line) {
        // The text up to the first space. Without a space, find returns npos and substr takes the
        // whole line.
        const std::string word(line.text.substr(0, line.text.find(' ')));
        if (word == "default" || word == "address:")
            sent.emplace_back(word,
                              static_cast<int>((engine::Clock::UnscaledTime() - start) * 1000));
    });
    RequestMails();
    Run(2.2);
    // An assertion that ends the test, because the loop below reads the entries 0 to 3.
    ASSERT_EQ(sent.size(), 4u);
    // The times are in milliseconds and may differ by 70, so the first repetition has to fall
    // between 230 and 370.
    for (const auto& [i, when] : {std::pair(0, 300), {1, 600}, {2, 1200}, {3, 2100}})
        EXPECT_NEAR(sent[i].second, when, 70) << i;
    EXPECT_EQ(sent[3].first, "address:");

    SimulateFaults("");
    EXPECT_TRUE(WaitUntil(5, [&] { return responses == 1; }));
    EXPECT_EQ(dials, 2);
    // Counted again after the wait, because the listener is still collecting. Another reconnection
    // before the response would have added a second entry.
    EXPECT_EQ(std::ranges::count(sent, "address:", &std::pair<std::string, int>::first), 1);
}

// The gateway and the server need 1.2 seconds for each response. The client must not replace such a
// slow connection.
TEST_F(NetworkSystemTest, ASlowConnectionIsKept) {
    // Set before the login, so that the login is slow as well and not just the request.
    SimulateFaults("delay 1200");
    ASSERT_TRUE(LoggedIn());
    RequestMails();
    EXPECT_TRUE(WaitUntil(5, [&] { return responses == 1; }));
    // The condition never holds, so this waits for the full 6 seconds. A reconnection that comes
    // after the response would still be counted in `dials`.
    WaitUntil(6, [] { return false; });
    EXPECT_EQ(dials, 1);
    EXPECT_EQ(events, "");
}

// The server needs longer for each response than the client first waits before it reconnects.
TEST_F(NetworkSystemTest, TheSecondConnectionWaitsLongerForAResponse) {
    ASSERT_TRUE(LoggedIn());
    // 2.8 seconds are more than the 2.1 after which the client gives up the first connection. If
    // the second one got no more time, it would be replaced before its response too, and the
    // request would never succeed. The login is not delayed.
    SimulateFaults("delay 2800 for MailListReq");
    RequestMails();
    EXPECT_TRUE(WaitUntil(10, [&] { return responses == 1; }));
}

// The client reconnects after 0.7 seconds without a response, but each one takes a second.
TEST_F(NetworkSystemTest, ReconnectsOnlyOnceBecauseOfASlowServer) {
    Connect(server.Address(), 100);
    ASSERT_TRUE(LoggedIn());
    SimulateFaults("delay 1000");
    for (const int count : {1, 2}) {
        RequestMails();
        EXPECT_TRUE(WaitUntil(10, [&] { return responses == count; }));
    }
    // Checked after both rounds, so the second request must not cause a further reconnection if
    // the first one already did.
    EXPECT_LE(dials, 2);
}

TEST_F(NetworkSystemTest, ALateReconnectionIsKeptDespitePendingRequests) {
    ASSERT_TRUE(LoggedIn());
    // The refusal comes before the break, otherwise the client could reconnect at once. Waiting
    // for Closed() then makes sure that the request is made without a connection.
    SimulateFaults("refuse");
    server.DropWebSockets();
    ASSERT_TRUE(WaitUntil(5, [&] { return Root().Closed(); }));
    RequestMails();
    // The request grows old while connections are refused. Its age must not count against the
    // connection that succeeds later.
    Run(5);
    SimulateFaults("");
    EXPECT_TRUE(WaitUntil(10, [&] { return responses == 1; }));
    WaitUntil(0.5, [] { return false; });
    EXPECT_EQ(dials, 2);
}

// The connection breaks twice. After the second time, the client has to wait before it connects
// again and can send the request. Until then, the request must not count as unanswered, because
// that would cause one more reconnection.
TEST_F(NetworkSystemTest, OnlySentCopiesOfARequestCountAsUnanswered) {
    ASSERT_TRUE(LoggedIn());
    SimulateFaults("refuse");
    server.DropWebSockets();
    Run(12);
    SimulateFaults("");
    // The second login shows that the client has recovered from the first break. Attempts are
    // counted from here on, so those made during the refusals do not matter.
    ASSERT_TRUE(WaitUntil(10, [&] { return logins == 2; }));
    int attempts = 0;
    const auto listening = engine::Log::Listen(
        [&](const engine::LogLine& line) { attempts += line.text.starts_with("address:"); });
    server.DropWebSockets();
    RequestMails();
    WaitUntil(0.05, [] { return false; });
    // At most 150 frames of 0.02 seconds, that is 3 seconds, and it stops as soon as the client
    // starts to connect.
    for (int i = 0; i < 150 && attempts == 0; ++i) Frame(0.02);
    // The new connection takes 0.4 seconds. The client must not start another one meanwhile.
    Frame(0.4);
    EXPECT_TRUE(WaitUntil(10, [&] { return responses == 1; }));
    EXPECT_EQ(attempts, 1);
}

TEST_F(NetworkSystemTest, SeveralUnansweredRequestsCauseOneReconnection) {
    ASSERT_TRUE(LoggedIn());
    SimulateFaults("silent");
    int attempts = 0;
    const auto listening = engine::Log::Listen(
        [&](const engine::LogLine& line) { attempts += line.text.starts_with("address:"); });
    RequestMails();
    // A different request, because a second MailListReq would be rejected as a repetition. Both
    // are sent together, so both run out of time at nearly the same moment.
    Root().Player().EnterMainView(GetLife(), [this](const auto&) { ++responses; });
    for (int i = 0; i < 150 && attempts == 0; ++i) Frame(0.02);
    // The new connection takes 0.4 seconds. The client must not start another one meanwhile.
    Frame(0.4);
    SimulateFaults("");
    EXPECT_TRUE(WaitUntil(10, [&] { return responses == 2; }));
    EXPECT_EQ(attempts, 1);
}

// The gateway accepts every connection, but the game server behind it never answers.
TEST_F(NetworkSystemTest, AnUnansweredRequestEndsInANetworkError) {
    ASSERT_TRUE(LoggedIn());
    SimulateFaults("silent");
    RequestMails();
    // Up to 200 seconds of game time in steps of 0.1. Waiting for the server before each frame
    // keeps the game clock from running ahead of the work that the server still has to do.
    for (int i = 0; i < 2000 && events.empty(); ++i) {
        server.WaitUntilIdle();
        Frame(0.1);
    }
    EXPECT_EQ(events, "服务器断开连接 ");
    const int dialled = dials;
    Run(10);
    // Giving up is final: another 10 seconds bring neither a new connection nor a second message.
    EXPECT_EQ(dials, dialled);
    EXPECT_EQ(events, "服务器断开连接 ");
}

// The gateway refuses most connections, or none, and closes the others at once.
TEST_F(NetworkSystemTest, GivesUpAfterAMinuteIfNoConnectionLasts) {
    for (const int attemptsUntilOpen : {1, 4}) {
        SCOPED_TRACE(attemptsUntilOpen);
        // The previous round leaves "cut 0" or "refuse" active, which would prevent the login of
        // this round.
        SimulateFaults("");
        logins = 0;
        events.clear();
        Connect(server.Address());
        ASSERT_TRUE(LoggedIn());
        int attempts = 0;
        // The fault is chosen when the client logs its attempt. With 1, each attempt is accepted
        // and cut. With 4, the attempts 1 to 3 are refused and the fourth is accepted and cut,
        // then this starts over.
        const auto listening = engine::Log::Listen([&](const engine::LogLine& line) {
            if (line.text.starts_with("address:"))
                SimulateFaults(++attempts % attemptsUntilOpen == 0 ? "cut 0" : "refuse");
        });
        server.DropWebSockets();
        RequestMails();
        // 70 seconds at 60 frames per second, which leaves 10 seconds beyond the expected minute.
        for (int i = 0; i < 70 * 60 && events.empty(); ++i) {
            Frame(1 / 60.0);
            server.WaitUntilIdle();
        }
        EXPECT_EQ(events, "服务器断开连接 ");
    }
}

TEST_F(NetworkSystemTest, ProblemsOfBackgroundRequestsAreNotShown) {
    ASSERT_TRUE(LoggedIn());
    const auto ask = [this] {
        Root().Bag().ResumeMuscle(GetLife(), [this](const auto&) { ++responses; });
    };
    // 800 steps of 0.1 seconds make 80 seconds, longer than the minute after which the client
    // would report a lost connection for an ordinary request.
    const auto wait = [this] {
        for (int i = 0; i < 800; ++i) {
            server.WaitUntilIdle();
            Frame(0.1);
        }
    };
    SimulateFaults("silent");
    ask();  // a request that the game sends in the background
    wait();
    EXPECT_EQ(events + screen.seen, "");
    // During a match, not even an ordinary request may end in the disconnection message.
    screen.isPlaying = true;
    RequestMails();
    wait();
    EXPECT_EQ(events, "");
    SimulateFaults("");
    // Neither request was dropped during the long silence, so both are answered once the server
    // responds again.
    ASSERT_TRUE(WaitUntil(10, [&] { return responses == 2; }));

    // Also takes back isPlaying, so that the match cannot be the reason why nothing is shown
    // below. Code 4 would log the player out if it answered an ordinary request.
    screen = {};
    SimulateFaults("code 4");
    ask();
    ASSERT_TRUE(WaitUntil(10, [&] { return responses == 3; }));
    EXPECT_EQ(screen.seen, "") << "the session continues";
}

// The server fails on this request only.
TEST_F(NetworkSystemTest, ARequestThatContinuesInTheBackgroundDoesNotDisturbThePlayer) {
    ASSERT_TRUE(LoggedIn());
    // The request starts as an ordinary one and is moved to the background after it was sent. The
    // change must therefore apply to a request that is already pending.
    const auto request = [this](const char* fault) {
        SimulateFaults(fault);
        responses = 0;
        RequestMails();
        app.networkSystem->ContinueInBackground(Mail::MailListReq::IDENTITY);
    };
    // The codes 1, 4 and 8 do show a message when an ordinary request receives them, see
    // ShowsTheErrorsThatConcernThePlayer.
    for (const char* fault : {"code 1", "code 2", "code 4", "code 8"}) {
        request(fault);
        EXPECT_TRUE(WaitUntil(10, [&] { return responses == 1; })) << fault;
        EXPECT_EQ(events + screen.seen, "") << fault;
    }
    request("silent for MailListReq");
    for (int i = 0; i < 800; ++i) {
        server.WaitUntilIdle();
        Frame(0.1);
    }
    EXPECT_EQ(events + screen.seen, "");
    // The request is neither answered nor given up after 80 seconds, and it succeeds when the
    // fault ends.
    EXPECT_EQ(responses, 0);
    SimulateFaults("");
    EXPECT_TRUE(WaitUntil(10, [&] { return responses == 1; }));
}

// The server has processed a request, but the connection breaks before the response arrives. After
// the reconnection, the client must still receive the notifications.
TEST_F(NetworkSystemTest, NotificationsOfALostResponseAreRepeatedAfterAReconnection) {
    ASSERT_TRUE(LoggedIn());
    constexpr int GOLD = 10001;
    std::vector<std::int64_t> gold;
    Root().AddEventListener<Player::NotifyItems>(GetLife(), [&](const Player::NotifyItems& push) {
        for (const auto& item : push.items())
            if (item.id() == GOLD) gold.push_back(item.num());
    });
    const auto take = [&] {
        Root().Bag().TestAddItem(GOLD, 5, GetLife(), [this](const auto&) { ++responses; });
    };
    take();
    ASSERT_TRUE(WaitUntil(5, [&] { return responses == 1; }));
    // Holds the response back for a minute, far longer than the test needs. The short wait after
    // the request gives the server time to process it before the connection breaks.
    SimulateFaults("delay 60000");
    take();
    WaitUntil(0.2, [] { return false; });
    server.DropWebSockets();
    SimulateFaults("");
    ASSERT_TRUE(WaitUntil(10, [&] { return responses == 2; }));
    // The notifications contain totals, not changes. If the first one says 100, the second must
    // say 105. A request that was carried out twice would give 110 or a third entry.
    EXPECT_THAT(gold, testing::ElementsAre(gold[0], gold[0] + 5));
}

// The response to the first request is lost. The client sends the second one while it logs in on the
// new connection. The first response must not arrive last, because its number of items is outdated.
TEST_F(NetworkSystemTest, ARequestDuringTheLoginIsSentAfterOlderOnes) {
    ASSERT_TRUE(LoggedIn());
    constexpr int GOLD = 10001;
    std::vector<std::int64_t> gold;
    Root().AddEventListener<Player::NotifyItems>(GetLife(), [&](const Player::NotifyItems& push) {
        for (const auto& item : push.items())
            if (item.id() == GOLD) gold.push_back(item.num());
    });
    SimulateFaults("delay 60000");
    Root().Bag().TestAddItem(GOLD, 5, GetLife(), [this](const auto&) { ++responses; });
    WaitUntil(0.2, [] { return false; });
    server.DropWebSockets();
    // The slow login leaves a gap between the new connection and the end of the login. The wait
    // for the second dial ends in this gap, and the next request is sent there.
    SimulateFaults("delay 200 for LoginReq");
    ASSERT_TRUE(WaitUntil(10, [&] { return dials == 2; }));
    Root().Bag().TestCostItem(GOLD, 3, GetLife(), [this](const auto&) { ++responses; });
    ASSERT_TRUE(WaitUntil(10, [&] { return responses == 2; }));
    // With 100 after the lost request, the list must be 100, 97. In the reverse order, the
    // outdated 100 would remain as the last value.
    EXPECT_THAT(gold, testing::ElementsAre(gold[0], gold[0] - 3));
}

TEST_F(NetworkSystemTest, ClosingAServiceDropsItsPendingRequests) {
    ASSERT_TRUE(LoggedIn());
    SimulateFaults("silent");
    RequestMails();
    // Long enough for the mask to open, but too short for a reconnection, which takes 2.1 seconds.
    Run(0.6);
    EXPECT_EQ(screen.seen, "mask ");
    EXPECT_THROW(app.networkSystem->Dail(1, {}), std::invalid_argument);
    app.networkSystem->CloseDail(1);
    // Nothing will answer the dropped request any more, so closing has to remove its mask as well.
    EXPECT_EQ(screen.seen, "mask unmask ");
    EXPECT_EQ(app.networkSystem->proto(), nullptr);
    EXPECT_FALSE(app.networkSystem->ProtoLoginStatus(1));
    Run(1);
    EXPECT_EQ(dials, 1);
}

TEST_F(NetworkSystemTest, RepeatedResponsesAreHandledOnce) {
    SimulateFaults("repeat 2");
    ASSERT_TRUE(LoggedIn());
    RequestMails();
    // Waits for more than 0 instead of exactly 1. If both copies were handled in the same frame,
    // the check below would report 2 instead of a timeout here.
    EXPECT_TRUE(WaitUntil(10, [&] { return responses > 0; }));
    WaitUntil(0.1, [] { return false; });
    EXPECT_EQ(responses, 1);
    // The fault was set before the login, so the response to the login is repeated too and must
    // also count once.
    EXPECT_EQ(logins, 1);
}

TEST_F(NetworkSystemTest, ReconnectsAfterInvalidDataAndBrokenConnections) {
    ASSERT_TRUE(LoggedIn());
    for (const char* behaviour : {"invalid length", "invalid identity", "invalid body",
                                  "invalid text", "cut 0", "cut 5", "cut 18", "cut 25"}) {
        SimulateFaults(behaviour);
        // Breaks the connection so that the client has to recover while the fault is active. The
        // second break below makes it start again with a server that behaves normally.
        server.DropWebSockets();
        responses = 0;
        RequestMails();
        WaitUntil(0.4, [] { return false; });
        EXPECT_EQ(responses, 0) << behaviour;
        SimulateFaults("");
        server.DropWebSockets();
        EXPECT_TRUE(WaitUntil(10, [&] { return responses == 1; })) << behaviour;
    }
    EXPECT_EQ(events, "");
}

TEST_F(NetworkSystemTest, DoesNotReconnectAfterDispose) {
    ASSERT_TRUE(LoggedIn());
    SimulateFaults("silent");
    RequestMails();
    app.networkSystem->Dispose();
    // Much longer than the 2.1 seconds after which the unanswered request would otherwise cause a
    // reconnection. The mask must not open either.
    Run(10);
    EXPECT_EQ(dials, 1);
    EXPECT_EQ(screen.seen, "");
}

TEST_F(NetworkSystemTest, AProtoCanOutliveTheNetworkSystem) {
    ASSERT_TRUE(LoggedIn());
    // Keeps the proto alive when the network system is destroyed below, while a request is still
    // pending. Requests made afterwards must be harmless and never reach their handler.
    const auto root = app.networkSystem->proto();
    RequestMails();
    app.networkSystem = nullptr;
    root->Mail().ReadMail(1, GetLife(), [](const auto&) { FAIL(); });
    root->Dispose();
    Run(1);
    EXPECT_EQ(responses, 0);
    EXPECT_EQ(screen.seen, "");
}

TEST_F(NetworkSystemTest, TheNetworkSystemCanBeDestroyedDuringAResponse) {
    ASSERT_TRUE(LoggedIn());
    SimulateFaults(
        fmt::format("code {}", static_cast<int>(CommonProtocol::Commonerror::SERVER_MAINTENANCE)));
    // The logout happens in the middle of handling a response, so the network system disappears
    // while its own code is still running. The announcement and the handler of the request must
    // follow nevertheless, and further frames must work without it.
    screen.onLogout = [this] {
        app.networkSystem->Dispose();
        app.networkSystem = nullptr;
    };
    RequestMails();
    EXPECT_TRUE(WaitUntil(5, [&] { return responses == 1; }));
    EXPECT_EQ(screen.seen, "logout 服务器维护中，请稍后再来 announcement ");
    Run(1);
}

TEST_F(NetworkSystemTest, ShowsTheErrorsThatConcernThePlayer) {
    ASSERT_TRUE(LoggedIn());
    // An empty text means that the player sees nothing. The loop continues in the same session
    // after the logout of code 4, and the later codes still have to be answered.
    for (const auto& [code, seen] : {std::pair(1, "服务器异常 "),
                                     {4, "logout 登录已失效，请重新进入游戏 "},
                                     {5, ""},
                                     {8, "请求频率限制 "},
                                     {9, "账号被封禁 "},
                                     {11, "服务暂未开放 "},
                                     {12, ""},
                                     {101, ""}}) {
        SimulateFaults(fmt::format("code {}", code));
        screen.seen.clear();
        responses = 0;
        RequestMails();
        ASSERT_TRUE(WaitUntil(5, [&] { return responses == 1; }));
        EXPECT_EQ(screen.seen, seen) << code;
    }
}

// The game repeats requests by itself, or asks whether there is anything to do.
TEST_F(NetworkSystemTest, ARefusalThatTheGameExpectsIsNoWarning) {
    ASSERT_TRUE(LoggedIn());
    using namespace CommonProtocol::Commonerror;
    enum Sender { Player, Game, Background };
    // `problems` is the expected number of logged problems. The same code can count for one sender
    // and not for another: OPERATE_REPEAT gives 1 for the player and 0 for the game. MISS_CONFIG
    // is logged even if the game asked.
    const struct {
        Code code;
        Sender sender;
        std::size_t problems;
    } cases[] = {{OPERATE_REPEAT, Game, 0},  {OPERATE_REPEAT, Player, 1}, {MISS_DATA, Game, 0},
                 {MISS_DATA, Background, 0}, {MISS_DATA, Player, 1},      {MISS_CONFIG, Game, 1}};
    for (const auto& [code, sender, problems] : cases) {
        SimulateFaults(fmt::format("code {}", static_cast<int>(code)));
        loggedProblems.clear();
        responses = 0;
        {
            // Ends before the response arrives. Whether the game or the player asked must
            // therefore be remembered when the request is sent.
            const AutomaticAction action(sender == Game);
            RequestMails();
        }
        if (sender == Background)
            app.networkSystem->ContinueInBackground(Mail::MailListReq::IDENTITY);
        ASSERT_TRUE(WaitUntil(5, [&] { return responses == 1; }));
        EXPECT_EQ(loggedProblems.size(), problems) << code << " " << sender;
    }
}

// The player logs in a second time, which ends the first session. The server then refuses requests
// over the first connection until the client has logged in there again.
TEST_F(NetworkSystemTest, ARequestWithoutASessionIsRepeatedAfterANewLogin) {
    ASSERT_TRUE(LoggedIn());
    const auto first = app.networkSystem;
    Connect(server.Address());
    ASSERT_TRUE(WaitUntil(5, [&] { return logins == 2; }));
    // Makes the first system the current one again, so that Root() refers to its connection.
    // `second` keeps the other one alive until the end of the test.
    const auto second = std::exchange(app.networkSystem, first);
    std::vector<Code> codes;
    Root().Mail().MailList(
        GetLife(), [&](const Mail::MailListRsp& response) { codes.push_back(response.code()); });
    EXPECT_TRUE(WaitUntil(5, [&] { return !codes.empty(); }));
    // Exactly one response without an error code: the refusal itself must not reach the handler.
    // The third login is the one repeated over the first connection.
    EXPECT_THAT(codes, testing::ElementsAre(Code{}));
    EXPECT_EQ(logins, 3);
}

TEST_F(NetworkSystemTest, TheMaskIsOpenWhileAnyResponseIsLate) {
    ASSERT_TRUE(LoggedIn());
    SimulateFaults("silent");
    RequestMails();
    Root().Player().EnterMainView(GetLife(), [this](const auto&) { ++responses; });
    // No mask after 0.4 seconds, but one after 0.6, so short delays do not disturb the player.
    Run(0.4);
    EXPECT_EQ(screen.seen, "");
    Run(0.2);
    EXPECT_EQ(screen.seen, "mask mask ");
    SimulateFaults("");
    ASSERT_TRUE(WaitUntil(10, [&] { return responses == 2; }));
    // Each late request opens the mask, but it closes once, after the last of them was answered.
    EXPECT_EQ(screen.seen, "mask mask unmask ");
    EXPECT_FALSE(app.networkSystem->needCircleMask);
}

TEST_F(NetworkSystemTest, AfterATimeoutTheSameRequestCanBeSentAgain) {
    ASSERT_TRUE(LoggedIn());
    SimulateFaults("silent");
    std::string error;
    engine::Detach(
        [&]() -> engine::Task<> {
            const auto response = co_await Root().Mail().MailListAsync();
            error = response.Error;
        },
        "asking");
    // Starts while the first request is still waiting. It has to end with an error in the response
    // instead of waiting for the other one.
    engine::Detach(
        [&]() -> engine::Task<> {
            const auto response = co_await Root().Mail().MailListAsync();
            EXPECT_EQ(response.Error, "Repeated reqMailListReq");
        },
        "asking twice");
    // Slightly more than the 10 seconds after which the first request times out. From then on it
    // must no longer block an equal request.
    Run(10.1);
    EXPECT_EQ(error, "The operation has timed out.");
    EXPECT_TRUE(screen.seen.ends_with("unmask ")) << screen.seen;
    SimulateFaults("");
    RequestMails();
    EXPECT_TRUE(WaitUntil(10, [&] { return responses == 1; }));
}

TEST_F(NetworkSystemTest, NotificationsReachTheirLatestListener) {
    ASSERT_TRUE(LoggedIn());
    std::vector<std::int64_t> powers;
    // The second listener for the same notification replaces this one, so a call here is a
    // failure.
    Root().AddEventListener<Player::NotifyPower>(GetLife(), [](const auto&) { FAIL(); });
    Root().AddEventListener<Player::NotifyPower>(
        GetLife(), [&](const Player::NotifyPower& push) { powers.push_back(push.power()); });
    for (const char* json : {R"({"power": 1})", R"({"power": 2})", R"({"power": 3})"})
        ASSERT_EQ(server.Notify("NotifyPower", json), "");
    EXPECT_TRUE(WaitUntil(5, [&] { return powers.size() == 3; }));
    EXPECT_EQ(powers, (std::vector<std::int64_t>{1, 2, 3}));
}

TEST_F(NetworkSystemTest, ReconnectsBeforeAllWaitingNotificationsAreHandled) {
    ASSERT_TRUE(LoggedIn());
    constexpr int MANY = 2000;
    int received = 0;
    Root().AddEventListener<Player::NotifyPower>(GetLife(), [&](const auto&) { ++received; });
    for (int i = 0; i < MANY; ++i) ASSERT_EQ(server.Notify("NotifyPower", "{}"), "");
    // The sum of handled and waiting messages shows that everything has arrived, although a frame
    // does not handle them all.
    ASSERT_TRUE(WaitUntil(5, [&] { return received + Root().WaitRecvCount() == MANY; }));
    // Makes sure that messages are really still waiting when the connection breaks. They must not
    // be lost with it.
    EXPECT_LT(received, MANY);
    server.DropWebSockets();
    EXPECT_TRUE(WaitUntil(1.5, [&] { return dials == 2; }));
    EXPECT_EQ(received, MANY);
}

TEST_F(NetworkSystemTest, DoesNotRepeatARequestWhileReceivedMessagesAreWaiting) {
    ASSERT_TRUE(LoggedIn());
    constexpr int MANY = 125;
    int received = 0;
    Root().AddEventListener<Player::NotifyPower>(GetLife(), [&](const auto&) { ++received; });
    for (int i = 0; i < MANY; ++i) ASSERT_EQ(server.Notify("NotifyPower", "{}"), "");
    ASSERT_TRUE(WaitUntil(5, [&] { return received + Root().WaitRecvCount() == MANY; }));
    RequestMails();
    // 125 times 0.02 is 2.5 seconds, more than the 2.1 after which an unanswered request leads to
    // a new connection. The response waits behind the notifications, so the client must not take
    // the delay for a dead connection.
    Run(MANY * 0.02);
    EXPECT_TRUE(WaitUntil(5, [&] { return responses == 1; }));
    EXPECT_EQ(received, MANY);
    EXPECT_EQ(dials, 1);
}

// A gateway that accepts one client, sends these bytes in response to its login, and disconnects.
struct ClosingGateway {
    explicit ClosingGateway(std::string message) : message(std::move(message)) {}

    std::string received, message;
    // Declared last, so it is destroyed first and its handler cannot use strings that no longer
    // exist.
    Loopback gateway{[this](Loopback::Socket socket) {
        // `received` is filled during the first session. A later client gets no answer, and its
        // socket is closed when the handler returns.
        if (!received.empty()) return;
        boost::beast::websocket::stream<Loopback::Socket> stream(std::move(socket));
        stream.accept();
        stream.binary(true);
        boost::beast::flat_buffer dial, login;
        stream.read(dial);
        stream.write(
            boost::asio::buffer(Bytes("0D 00 00 00 00 00 00 00 01 07 00 00 00 01 00 00 00")));
        stream.read(login);
        // Stored before the message is sent, because the test reads it once the message has taken
        // effect.
        received = Digits(boost::beast::buffers_to_string(dial.data())) + " | " +
                   Digits(boost::beast::buffers_to_string(login.data()));
        stream.write(boost::asio::buffer(Bytes(message)));
    }};
};

// Uses NetworkTest directly, because NetworkSystemTest would first connect to the ordinary server.
// The login response and the message after it arrive just before the connection closes, and both
// must still be handled.
TEST_F(NetworkTest, HandlesTheLastMessagesOfAClosedConnection) {
    ClosingGateway server("06 00 00 00 07 00 00 00 00 01 08 00 00 00 07 00 00 00 00 80 10 03");
    Connect(server.gateway.Address());
    ASSERT_TRUE(WaitUntil(5, [&] { return !events.empty(); }));
    EXPECT_EQ(events, "其他设备登录 ");
    EXPECT_EQ(logins, 1);
    EXPECT_EQ(server.received,
              "09 00 00 00 00 00 00 00 00 01 00 00 00 | "
              "25 00 00 00 07 00 00 00 00 01 08 02 12 11 6C 6F 63 61 6C 2D 6C 6F 67 69 6E 2D 74 6F "
              "6B 65 6E 1A 06 64 65 76 69 63 65 28 01");
}

TEST_F(NetworkTest, ReportsALostConnectionOnceAndNotDuringAMatch) {
    std::string address;
    {
        // Destroyed at the end of this block, which leaves an address where nothing answers any
        // more.
        const server::LocalServer gone;
        address = gone.Address();
    }
    Connect(address);
    screen.isPlaying = true;
    Run(100);
    EXPECT_EQ(events, "") << "during a match";
    // Ends the match. The 100 seconds before do not count: after 20 more seconds there is just a
    // tip, and the disconnection is reported within 60.
    screen = {};
    Run(20);
    EXPECT_NE(screen.seen.find("网络空间波动，正在尝试重新连接…… untip "), std::string::npos);
    EXPECT_EQ(events, "");
    Run(40);
    EXPECT_EQ(events, "服务器断开连接 ");
    screen.seen.clear();
    Run(10);
    EXPECT_EQ(screen.seen, "");
    EXPECT_EQ(events, "服务器断开连接 ");
}

}  // namespace
