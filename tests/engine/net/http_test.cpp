/*
 * Tests the HTTP client against a real server on this machine. Send puts the server's address in
 * front of a path, starts the request and runs frames until the callback has stored the response.
 * Meanwhile the server's thread runs Serve, which picks its answer by the path and otherwise
 * returns the request as the body. A test can therefore read in response.body what the client has
 * sent.
 */
#include "engine/net/http.h"

#include <boost/asio/read.hpp>
#include <boost/asio/read_until.hpp>
#include <boost/asio/write.hpp>

#include "loopback.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

// Runs frames until the condition is true, with a short pause after each.
void StepUntil(const std::function<bool()>& test) {
    // At least 1 ms passes per frame, so the limit ends a hanging wait after 5 seconds or a little
    // more. ASSERT_TRUE leaves only this function. The caller continues even if the condition was
    // never met.
    for (int frames = 0; !test() && frames < 5000; ++frames) {
        Step(0.001);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_TRUE(test());
}

// Answers a request. The path selects the answer: a redirect, an error, an incomplete answer or
// none at all. For other paths, the answer contains the request itself.
void Serve(Loopback::Socket socket) {
    std::string request;
    // This can read past the empty line, so the request may already contain a part of the body.
    boost::asio::read_until(socket, boost::asio::dynamic_buffer(request), "\r\n\r\n");
    if (request.starts_with("GET /silent")) {
        char byte;
        boost::system::error_code ignored;
        // This call returns when the client disconnects.
        socket.read_some(boost::asio::buffer(&byte, 1), ignored);
        return;
    }
    if (request.starts_with("POST /moved")) {
        boost::asio::write(socket, boost::asio::buffer(std::string(
                                       "HTTP/1.1 302 Found\r\nLocation: /here\r\n"
                                       "Content-Length: 0\r\nConnection: close\r\n\r\n")));
        return;
    }
    const std::size_t body = request.find("\r\n\r\n") + 4;
    // The name with its colon and space has 16 characters, and stoul stops at the end of the line.
    // For the body {"a":1}, the loop reads until 7 bytes follow the header.
    if (const std::size_t length = request.find("Content-Length: "); length != request.npos)
        while (request.size() < body + std::stoul(request.substr(length + 16)))
            boost::asio::read(socket, boost::asio::dynamic_buffer(request),
                              boost::asio::transfer_at_least(1));
    std::string answer = "HTTP/1.1 200 OK\r\nX-Mood: good\r\nContent-Length: ";
    // "200 OK" starts at position 9 and has 6 characters, so the line becomes "HTTP/1.1 404 No".
    if (request.starts_with("GET /missing")) answer.replace(9, 6, "404 No");
    answer += std::to_string(request.size()) + "\r\nConnection: close\r\n\r\n" + request;
    // The header still announces the full length, so the connection ends 5 bytes too early for the
    // client.
    if (request.starts_with("GET /half")) answer.resize(answer.size() - 5);
    boost::asio::write(socket, boost::asio::buffer(answer));
}

class HttpTest : public EngineTest {
  protected:
    HttpResponse Send(HttpRequest request) {
        std::optional<HttpResponse> response;
        request.url = "http://" + server.Address() + request.url;
        SendHttp(std::move(request), owner.GetLife(),
                 [&](HttpResponse answer) { response = std::move(answer); });
        StepUntil([&] { return response.has_value(); });
        // After a failed wait there is no response. An empty one lets the test go on to its own
        // checks.
        return response.value_or(HttpResponse());
    }

    Loopback server{Serve};
    Owner owner;
};

TEST_F(HttpTest, PostsABodyWithHeaders) {
    const HttpResponse response = Send({.url = "/login",
                                        .method = "POST",
                                        .headers = {{"Content-Type", "application/json"}},
                                        .body = "{\"a\":1}"});
    EXPECT_TRUE(response) << response.error;
    EXPECT_EQ(response.status, 200);
    EXPECT_TRUE(response.body.starts_with("POST /login "));
    EXPECT_TRUE(response.body.ends_with("\r\n\r\n{\"a\":1}"));
    EXPECT_NE(response.body.find("Content-Type: application/json"), std::string::npos);
    EXPECT_EQ(response.headers.at(0), (std::pair<std::string, std::string>("X-Mood", "good")));
}

TEST_F(HttpTest, FollowsRedirects) {
    const HttpResponse response = Send({.url = "/moved", .method = "POST", .body = "a"});
    EXPECT_TRUE(response) << response.error;
    // The redirect answers a POST with status 302, after which the client has to continue with
    // GET.
    EXPECT_TRUE(response.body.starts_with("GET /here ")) << response.body;
}

TEST_F(HttpTest, ConnectsWithoutTheUsersProxy) {
    // A request through this proxy would not reach the server. The variable is removed after the
    // answer, so that later tests don't see it.
    setenv("http_proxy", "http://127.0.0.1:1", 1);
    const HttpResponse response = Send({.url = "/"});
    unsetenv("http_proxy");
    EXPECT_TRUE(response) << response.error;
}

TEST_F(HttpTest, FailuresNameTheRequestAndTheReason) {
    // The colon directly after the path proves that the error leaves out the query, here
    // "?secret=1".
    const std::tuple<const char*, HttpOutcome, const char*> cases[] = {
        {"/missing?secret=1", HttpOutcome::ServerError, "/missing: status 404"},
        {"/half", HttpOutcome::ConnectionError, "/half: "},
        {"/silent", HttpOutcome::TimedOut, "/silent: "},
    };
    for (const auto& [path, outcome, error] : cases) {
        // A busy machine may need longer for the answers of the others.
        const float timeout = outcome == HttpOutcome::TimedOut ? 0.2f : 15;
        const HttpResponse response = Send({.url = path, .timeout = timeout});
        EXPECT_EQ(response.outcome, outcome) << path;
        EXPECT_NE(response.error.find(error), std::string::npos) << response.error;
    }
    // The body repeats the request, whose first line alone is longer than 9 bytes.
    const HttpResponse tooLong = Send({.url = "/", .maxBytes = 9});
    EXPECT_EQ(tooLong.outcome, HttpOutcome::ConnectionError);
    EXPECT_TRUE(tooLong.error.ends_with("/: the response has more than 9 bytes")) << tooLong.error;
}

TEST_F(HttpTest, CallbackCanRepeatAFailingRequestOncePerFrame) {
    int failures = 0;
    std::function<void()> send = [&] {
        SendHttp({.url = "unknown://"}, owner.GetLife(), [&](HttpResponse) {
            if (++failures < 5) send();
        });
    };
    send();
    // SendHttp must not call the callback itself, even for an address that fails at once.
    // Otherwise send would call itself again before the first frame.
    EXPECT_EQ(failures, 0);
    for (int frame = 1; frame <= 5; ++frame) {
        Step(0.01);
        EXPECT_EQ(failures, frame);
    }
}

TEST_F(HttpTest, CancelsRequestsWhenTheOwnerEnds) {
    bool called = false;
    SendHttp({.url = "http://" + server.Address() + "/"}, owner.GetLife(),
             [&](HttpResponse) { called = true; });
    bool cancelled = false;
    // The coroutine gets its values as parameters, which live in its frame. Captures would end
    // with the temporary lambda, before the coroutine resumes.
    Detach(
        [](std::string url, Life life, bool& cancelled) -> Task<> {
            const HttpRequest request{.url = url};
            try {
                co_await SendHttp(request, life);
            } catch (const Cancelled&) {
                cancelled = true;
            }
        }("http://" + server.Address() + "/silent", owner.GetLife(), cancelled),
        "ask");
    owner.EndLife();
    // These frames give an answer that is already on its way time to arrive, so a callback that
    // was not cancelled would show.
    for (int i = 0; i < 20; ++i) {
        Step(0.01);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_FALSE(called);
    EXPECT_TRUE(cancelled);
}

}  // namespace
