// Tests the network module of the SDK: the format of requests, errors, and the refresh of tokens.
#include <gmock/gmock.h>

#include <deque>
#include <nlohmann/json.hpp>

#include "sdk/core/logger.h"
#include "sdk/core/network_service.h"
#include "sdk/core/platform_kit.h"
#include "sdk/core/requests.h"
#include "sdk/core/sdk_test.h"
#include "sdk/core/service_hosts.h"

using namespace sdk;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Replaces the native class that sends HTTP requests. Requests wait in `pending` until the test
// responds.
struct FakeHttpManager {
    // The envelope is kept in parsed form so that tests can look up single fields, and the
    // callback is kept so that the answer can come later.
    struct PendingRequest {
        engine::Json envelope;
        engine::NativeObject callback;
    };
    // Static, so tests reach the queue without the object that the SDK talks to. It therefore
    // outlives a test, and the fixture clears it.
    static inline std::deque<PendingRequest> pending;

    void SendRequest(const std::string& envelope, const engine::NativeObject& callback) {
        pending.push_back({*engine::ParseJson(envelope, ""), callback});
    }
    // Boost.Describe makes only the listed members visible to reflection, so a new method that
    // must be found by name has to be added here.
    BOOST_DESCRIBE_CLASS(FakeHttpManager, (), (SendRequest), (), ())
};

// A login whose refresh never finishes by itself: the test changes `token` and calls the stored
// callback when it wants. An empty `token` means that nobody is logged in.
struct FakeAccount : IRegisterAccountService {
    std::optional<ModelInnerToken> InnerToken() const override { return token; }
    std::optional<ModelProfile> Profile() const override { return {}; }
    void RefreshInnerToken(ResultCallable<> callable) override { refreshes.push_back(callable); }

    // Both values contain "secret", the word that LogsNoSecrets searches for in the log.
    std::optional<ModelInnerToken> token{{"secret-token", "secret-refresh"}};
    std::vector<ResultCallable<>> refreshes;
};

class Network : public SdkTest {
  protected:
    // In the environment Invitation, the SDK does not request the app's configuration, so the tests
    // only see their own requests.
    explicit Network(ServiceEnvironment environment = ServiceEnvironment::Invitation) {
        FakeHttpManager::pending.clear();
        // The hosts and the account must be set before StartSdk(), because in the environment
        // Release the first request is already waiting when the test begins.
        ServiceHosts::UseServer("https://gw");
        ServiceHosts::Current().mainlandBackup = "https://backup";
        ModuleRegister::Service().Register(account);
        TovikInitializer::SetDebugLogAll(true);
        TovikInitializer::SetDebugLog(true);
        StartSdk({.AppID = "1001", .Environment = environment});
    }

    // Adds one line to `results` for each callback: "success", or code, message and trace ID
    // separated by spaces. Without a trace ID the line ends with a space, as in "7 no link ".
    void Send(TovikRequestAbstract<TovikVoid> request) {
        ModuleRegister::Find<IRegisterNetwork>()->Send(
            std::move(request),
            ResultCallable<TovikVoid>{
                .Owner = GetLife(),
                .OnSuccessCallable = [this](const TovikVoid&) { results.push_back("success"); },
                .OnFailureCallable =
                    [this](const ServiceError& error) {
                        results.push_back(
                            fmt::format("{} {} {}", error.Code, error.Message, error.TraceID));
                    }});
    }
    // Answers the oldest waiting request and returns what was sent, so one call can both respond
    // and check the request. The queue must not be empty.
    static engine::Json Respond(int status, const std::string& body,
                                const std::string& headers = "") {
        // Copied because pop_front() destroys the element. It is removed before the callback runs,
        // since the callback may queue a repeated request at once, and then only that one should
        // be waiting.
        const FakeHttpManager::PendingRequest pending = FakeHttpManager::pending.front();
        FakeHttpManager::pending.pop_front();
        // This handler receives every HTTP status, including 401 and 500. InvokeFailureHandler is
        // for requests that got no HTTP response.
        pending.callback.Call("InvokeSuccessHandler",
                              engine::WriteRecord(TovikResponse{status, headers, body}));
        return pending.envelope;
    }

    // As a member, it exists before the constructor's body starts the SDK.
    engine::NativeClass<FakeHttpManager> http{NativeNames::HttpManager};
    FakeAccount account;
    std::vector<std::string> results;
};

TEST_F(Network, EnvelopeHasTheExpectedFormat) {
    account.token->Value = "T";
    const auto* network = dynamic_cast<NetworkService*>(ModuleRegister::Find<IRegisterNetwork>());
    // Compares the whole text, so the order of the keys and the form of numbers (15.0) count too.
    // The body is itself a JSON text inside a string, hence its escaped quotes.
    EXPECT_EQ(network->Envelope(PostRevokeDeleteAccountRequest()),
              R"({"url":"https://gw/v1/native/recall_delete","method":"POST","timeout":15.0,)"
              R"("body":"{\"app_id\":\"1001\"}","headers":{"Content-Type":"application/json",)"
              R"("device_category":"android","mainland":"true","Accept-Language":"zh",)"
              R"("Authorization":"Bearer T","app_id":"1001"}})");
}

struct ReleaseEnvironment : Network {
    ReleaseEnvironment() : Network(ServiceEnvironment::Release) {}
};

TEST_F(ReleaseEnvironment, ConfigurationIsFetchedFromTheBackupServerAndRefreshed) {
    const auto* configuration = ModuleRegister::Find<IRegisterConfiguration>();
    EXPECT_EQ(Respond(500, "")["url"],
              "https://gw/v2/app/init_info?device_category=android&"
              "package_name=com.quendar.plumora&app_id=1001&channel=");
    // No time passes between the two responses: the first failure makes the SDK turn to the backup
    // server at once. Only after the second failure does it wait.
    EXPECT_THAT(Respond(500, "")["url"], HasSubstr("https://backup/"));
    EXPECT_FALSE(configuration->IsUpdated());
    engine::Step(10);  // seconds until the SDK repeats the failed request
    // The null list must not prevent the other list from being read.
    const engine::Json third =
        Respond(200, R"({"app_auth_item":[{"category":7,"enable":true}],"app_pay_item":null})");
    EXPECT_THAT(third["url"], HasSubstr("https://backup/"));
    EXPECT_EQ(configuration->ServerConfig().AuthItems.at(0).Category, 7);
    // The clock is now at 10 + 589 = 599 s since the start, and no refresh has been sent. After 2
    // more seconds, at 601 s, one is waiting.
    engine::Step(589);
    EXPECT_TRUE(FakeHttpManager::pending.empty());
    engine::Step(2);
    // A failed refresh keeps the items received earlier, and it is not repeated at once.
    Respond(500, "");
    EXPECT_EQ(configuration->ServerConfig().AuthItems.size(), 1u);
    EXPECT_TRUE(FakeHttpManager::pending.empty());
}

TEST_F(Network, GetAndDeleteParametersAreEscapedInTheUrl) {
    // The method is given in lower case and must still be treated as DELETE, with the parameters
    // in the URL instead of a body.
    Send({{.Method = "delete",
           .Path = "/x",
           .Parameters = {{"a b", "中&"}, {"n", -3}, {"f", true}}}});
    const engine::Json envelope = Respond(200, "{}");
    // The space becomes %20, the Chinese character its three UTF-8 bytes, and the ampersand %26,
    // so it cannot start another parameter. A boolean is written as "True".
    EXPECT_EQ(envelope["url"], "https://gw/v1/x?a%20b=%E4%B8%AD%26&n=-3&f=True");
    EXPECT_FALSE(envelope.contains("body"));
    Send({{.Method = "post", .Path = "/x", .Headers = {{"Content-Type", "text/plain"}}}});
    // Without parameters, a POST still sends an empty object, and the SDK's content type replaces
    // the caller's.
    EXPECT_EQ(FakeHttpManager::pending.front().envelope["body"], "{}");
    EXPECT_EQ(FakeHttpManager::pending.front().envelope["headers"]["Content-Type"],
              "application/json");
}

TEST_F(Network, EachResponseCallsOneCallback) {
    struct Case {
        int status;
        const char *body, *headers, *end;
    };
    // An error body in JSON supplies code and message; otherwise the HTTP status and the raw body
    // are used. For "-1 *" only the leading minus is checked. The 401 fails at once here, without
    // a token refresh, unlike the heartbeat requests in later tests.
    for (const Case& response : std::initializer_list<Case>{
             {200, "{}", "", "success"},
             {204, "", "", "success"},
             {200, "<html>", "", "-1 *"},
             {500, R"({"code":1001,"message":"no"})", R"({"Trace-Id":"t1"})", "1001 no t1"},
             {500, R"({"code":1001,"message":"no"})", "", "1001 no "},
             {502, "<html>", "", "502 <html> "},
             {502, "", "", "502  "},
             {401, "{}", "", "401 Unauthorized "}}) {
        Send({{.Method = "POST", .Path = "/x"}});
        Respond(response.status, response.body, response.headers);
        // Stops the test unless exactly one callback ran, because the next check reads results[0].
        ASSERT_EQ(results.size(), 1u);
        EXPECT_TRUE(results[0] == response.end ||
                    (response.end == std::string("-1 *") && results[0][0] == '-'))
            << response.status << " " << response.body << ": " << results[0];
        results.clear();
    }
    Send({{.Method = "POST", .Path = "/x"}});
    FakeHttpManager::pending.front().callback.Call("InvokeFailureHandler", 7, "no link");
    EXPECT_THAT(results, ElementsAre("7 no link "));
}

// A refresh token can be used only once, so two requests must not refresh the login token
// separately.
TEST_F(Network, SimultaneousUnauthorizedRequestsShareOneTokenRefresh) {
    Send(PostHeartbeatRequest());
    Send(PostHeartbeatRequest());
    Respond(401, "");
    Respond(401, "");
    ASSERT_EQ(account.refreshes.size(), 1u);
    // The token changes before the callback, because the repeated requests take the token from the
    // account at that moment.
    account.token->Value = "new";
    account.refreshes[0].InvokeSuccess();
    EXPECT_EQ(Respond(200, "{}")["headers"]["Authorization"], "Bearer new");
    // The second repeated request is rejected again. It then fails instead of starting another
    // refresh, which could go on forever.
    EXPECT_EQ(Respond(401, "")["headers"]["Authorization"], "Bearer new");
    EXPECT_THAT(results, ElementsAre("success", "401 Unauthorized "));
    EXPECT_EQ(account.refreshes.size(), 1u);
}

TEST_F(Network, DroppedTokenRefreshFailsTheRequest) {
    Send(PostHeartbeatRequest());
    Respond(401, "");
    // The account module destroys the callback without calling it. The request must then fail.
    account.refreshes.clear();
    // Six frames, in which the SDK can report the failure.
    Run(0.1);
    EXPECT_THAT(results, ElementsAre("-1 The login token was not refreshed "));
    // A lost refresh must not block later ones: the next rejected request asks for a new refresh.
    Send(PostHeartbeatRequest());
    Respond(401, "");
    EXPECT_EQ(account.refreshes.size(), 1u);
}

// The 401 belongs to the old token that the request was sent with, so the SDK repeats it with the
// current token and needs no refresh.
TEST_F(Network, UnauthorizedRequestIsRepeatedIfTheTokenIsAlreadyNew) {
    Send(PostHeartbeatRequest());
    account.token->Value = "new";
    Respond(401, "");
    EXPECT_EQ(Respond(200, "{}")["headers"]["Authorization"], "Bearer new");
    EXPECT_TRUE(account.refreshes.empty());
}

// If another player logs in while a request is running, the request must not be repeated with the
// new player's token. It could, for example, bind a phone number to the wrong account.
TEST_F(Network, RequestFailsIfAnotherAccountHasLoggedIn) {
    // The third value tells the accounts apart. A changed first value alone counts as a new token
    // of the same account, as in the tests above.
    const ModelInnerToken first{"1", "", "first"}, second{"2", "", "second"};
    const auto sendFirstAndReject = [&] {
        account.token = first;
        Send(PostHeartbeatRequest());
        Respond(401, "");
    };
    // Even a successful response is reported as a failure after the change of account, and the 401
    // starts no refresh.
    for (const int status : {200, 401}) {
        account.token = first;
        Send(PostHeartbeatRequest());
        account.token = second;
        Respond(status, "{}");
    }
    sendFirstAndReject();
    account.token = second;
    // Here the account changes during the refresh, so even a successful refresh must not repeat
    // the request.
    account.refreshes.at(0).InvokeSuccess();
    EXPECT_THAT(std::exchange(results, {}),
                testing::AllOf(testing::SizeIs(3), testing::Each("-1 当前账号已经改变 ")));
    EXPECT_TRUE(FakeHttpManager::pending.empty());

    // The requests of two players are rejected. Only the second player is still logged in, so only
    // the second request is repeated, with that player's new token.
    sendFirstAndReject();
    account.token = second;
    Send(PostHeartbeatRequest());
    Respond(401, "");
    // One refresh from the part above and one for each player here: refreshes are shared only
    // within an account.
    ASSERT_EQ(account.refreshes.size(), 3u);
    // The first player's request reports the changed account, not the error "gone" of its refresh.
    account.refreshes[1].InvokeFailure({401, "gone"});
    account.refreshes[2].InvokeSuccess();
    EXPECT_EQ(Respond(200, "{}")["headers"]["Authorization"], "Bearer 2");
    EXPECT_THAT(std::exchange(results, {}), ElementsAre("-1 当前账号已经改变 ", "success"));

    // If the player has only logged out meanwhile, the running request still succeeds.
    Send(PostHeartbeatRequest());
    // A missing token does not count as another account.
    account.token.reset();
    Respond(200, "{}");
    EXPECT_THAT(results, ElementsAre("success"));
}

TEST_F(Network, LogsNoSecrets) {
    std::string lines;
    const engine::Subscription subscription = engine::Log::Listen(
        [&](const engine::LogLine& line) { lines.append(line.text).append("\n"); });
    Send(PostHeartbeatRequest());
    Respond(200, R"({"access_token":"secret-answer"})");
    Send(PostHeartbeatRequest());
    // The body is cut off and is not valid JSON, so hiding secrets must not depend on parsing it.
    Respond(200, R"({"access_token":"secret-answer)");
    TovikRequestAbstract<TovikVoid> request = PostHeartbeatRequest();
    request.Method = "DELETE";
    request.Parameters = {{"chk_code", "secret-code"}};
    Send(request);
    // The request itself carries the real code; only the log hides it. The check for "***" proves
    // that the URL was logged at all.
    EXPECT_THAT(FakeHttpManager::pending.front().envelope["url"], HasSubstr("secret-code"));
    EXPECT_THAT(lines, HasSubstr("chk_code=***"));
    EXPECT_THAT(lines, testing::Not(HasSubstr("secret")));
}

}  // namespace
