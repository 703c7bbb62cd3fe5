// Fixture for tests of the account SDK. Its requests go directly to the built-in account service.
// FakeAccountPages records the pages that the SDK would open.
#pragma once

#include <gmock/gmock.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/files/files.h"
#include "engine/tasks/wait.h"
#include "local_server/account_service.h"
#include "sdk/account/account_service.h"
#include "sdk/account/compliance/tovik_compliance.h"
#include "sdk/account/tovik_account.h"
#include "sdk/account/wechat_config.h"
#include "sdk/core/platform_kit.h"
#include "sdk/core/service_hosts.h"
#include "sdk/core/tovik_initializer.h"
#include "support/engine_test.h"

// Replaces the native class that sends HTTP requests. It passes each request to the built-in
// services, and the response arrives in a later frame.
class FakeHttpManager {
  public:
    // Set by the constructor of AccountTest to its own member, so it is valid only while that
    // fixture exists. It is static because the fixture registers this class by name and has no
    // instance to set it on.
    static inline const server::SdkServices* sdkServices = nullptr;
    // The JSON text of each request in the order of sending. The list outlives a single test, so
    // the fixture clears it.
    static inline std::vector<std::string> envelopes;
    static inline bool isOffline = false;  // true: no service responds, so each request times out

    void SendRequest(const std::string& envelope, const engine::NativeObject& callback) {
        envelopes.push_back(envelope);
        // Returns before the response exists. Answer takes its arguments by value because it
        // continues after this call, when the caller's references may be gone.
        engine::Detach(Answer(nlohmann::json::parse(envelope), callback), "a request");
    }
    BOOST_DESCRIBE_CLASS(FakeHttpManager, (), (SendRequest), (), ())

  private:
    static engine::Task<> Answer(nlohmann::json envelope, engine::NativeObject callback) {
        server::HttpRequest request{.method = envelope["method"],
                                    .body = envelope.value("body", "")};
        for (const auto& [name, value] : envelope["headers"].items())
            request.headers[name == "Authorization" ? "authorization" : name] = value;
        const std::string url = envelope["url"];
        const auto answer = sdkServices->Answer(request, url.substr(url.find('/', 8)));
        // The envelope holds seconds and the delays are in milliseconds, so a timeout of 10
        // becomes 10000.
        const int limit = static_cast<int>(envelope["timeout"].get<double>() * 1000);
        // A delay equal to the limit already counts as a timeout.
        const bool isLate =
            isOffline ||
            (answer && (answer->delay == server::HttpResponse::Never || answer->delay >= limit));
        co_await engine::Delay(isLate ? limit : answer ? answer->delay : 0);
        if (isLate) co_return callback.Call("InvokeFailureHandler", -3, "no answer");
        // A status such as 404 or 500 is still a response, so it goes to the success handler. Only
        // a timeout calls the failure handler.
        const nlohmann::json response = {{"statusCode", answer ? answer->status : 404},
                                         {"headers", "{}"},
                                         {"body", answer ? answer->body : ""}};
        callback.Call("InvokeSuccessHandler", response.dump());
    }
};

// Records in `shown` the pages, toasts and alerts that the player would see. For example, it
// records "page 101" for the login page.
struct FakeAccountPages : sdk::AccountUI {
    bool OpenLogin(const sdk::LoginUIPage& page, sdk::ILoginUIHandler& handler) override {
        // Returning false without keeping the handler tells the SDK that there is no such page.
        if (!hasPages) return false;
        login = &handler;
        shown.push_back(fmt::format("page {} {}", static_cast<int>(page.PageState), page.Extra));
        return true;
    }
    void CloseLogin() override {
        shown.push_back("closed");
        login = nullptr;
    }
    bool OpenBind(sdk::CodeCategory, sdk::IBindViewUIHandler& handler) override {
        if (!hasPages) return false;
        bind = &handler;
        shown.push_back("bind");
        return true;
    }
    bool OpenRealname(sdk::IRealnameAuthentication& handler) override {
        if (!hasPages) return false;
        realname = &handler;
        shown.push_back("real name");
        return true;
    }
    void Toast(const std::string& text, sdk::ToastStyle) override {
        shown.push_back("toast " + text);
    }
    // Shows and hides are counted, not just noted, so a test can see that each indicator shown was
    // hidden again: the count returns to 0.
    void ShowIndicator() override { ++indicators; }
    void HideIndicator() override { --indicators; }
    void Alert(const std::string&, const std::string& content, const std::string&,
               std::function<void()> onButton) override {
        shown.push_back("alert " + content);
        // Keeps the action of the latest alert. A test presses the button by calling it.
        button = std::move(onButton);
    }
    void AnswerUserCenter(const std::string& id, const sdk::ServiceError* error) override {
        // Records 0 for success, so "answer c 0" means that call c succeeded.
        shown.push_back(fmt::format("answer {} {}", id, error ? error->Code : 0));
    }

    bool hasPages = true;
    std::vector<std::string> shown;
    int indicators = 0;
    // The handlers belong to the SDK. They are set when a page opens, and of the three only this
    // one is cleared again, by CloseLogin.
    sdk::ILoginUIHandler* login = nullptr;
    sdk::IBindViewUIHandler* bind = nullptr;
    sdk::IRealnameAuthentication* realname = nullptr;
    std::function<void()> button;
};

// Starts the SDK against an account service in the same process. Callbacks add to `results`, pages
// add to `pages.shown`, and time passes only when a test calls Run or Step, so a test acts, runs
// some frames and then takes what was recorded.
class AccountTest : public EngineTest, public engine::Owner {
  protected:
    static constexpr const char* PHONE = "13800000000";
    static constexpr const char* OTHER_PHONE = "13900000000";

    // Built: the game's files are available to the test.
    enum class Package { None, Built };

    explicit AccountTest(sdk::ServiceTarget target = sdk::ServiceTarget::Mainland,
                         Package package = Package::None) {
        engine::SetFolders({.package = package == Package::None ? folder + "/package" : "",
                            .player = folder + "/player"});
        // The services must be in place before Start, because the SDK may send requests from then
        // on.
        FakeHttpManager::sdkServices = &sdkServices;
        FakeHttpManager::envelopes.clear();
        sdkServices.Add(
            [this](const server::HttpRequest& request) { return accounts.Serve(request); });
        sdk::ServiceHosts::UseServer("http://sdk");
        sdk::TovikInitializer::PreLoadRuntimeServiceModule();
        sdk::AccountService::PreRegisterModule();
        sdk::AntiAddictionService::PreRegisterModule();
        const auto miniGame = std::make_shared<sdk::TSDKWeChatExtraConfig>();
        miniGame->MiniGameName = "羽你同行";
        sdk::TovikInitializer::Start(
            {.AppID = "1001", .Target = target, .ExtraConfigs = {miniGame}});
        sdk::AccountUI::Use(&pages);
        // Lets the requests of the start finish. They are then removed, so that CountRequests
        // counts only those of the test.
        Run(0.2);
        FakeHttpManager::envelopes.clear();
    }
    ~AccountTest() override {
        // The pages are a member of this fixture, so the SDK must let go of them before they are
        // destroyed. The offline flag is static and would otherwise affect the next test.
        sdk::AccountUI::Use(nullptr);
        FakeHttpManager::isOffline = false;
    }

    // Returns callbacks that record the result of a login: "ok 100001" with the player's ID, or the
    // error code.
    sdk::LoginCallable LoginCallbacks() {
        return {.OnSuccess =
                    [this](const sdk::AccessToken& token, const sdk::UserProfile& profile) {
                        EXPECT_FALSE(token.Value.empty());
                        results.push_back("ok " + profile.ID);
                    },
                .OnFailure = RecordFailure<sdk::AccountSdkError>()};
    }
    // Fits callbacks whose OnSuccess takes any arguments and whose OnFailure takes an error with a
    // Code. It records "ok" or the code as text, such as "9004".
    template <class Callable>
    Callable RecordResult() {
        Callable callable;
        callable.OnSuccess = [this](const auto&...) { results.push_back("ok"); };
        callable.OnFailure = [this](const auto& error) {
            results.push_back(std::to_string(error.Code));
        };
        return callable;
    }
    template <class Error>
    std::function<void(const Error&)> RecordFailure() {
        return [this](const Error& error) { results.push_back(std::to_string(error.Code)); };
    }

    std::string RequestCode(const std::string& account,
                            sdk::CodeAction action = sdk::CodeAction::Login) {
        sdk::SendCode(account, sdk::CurrentCodeCategory(), action, {});
        Run(0.1);
        // Returns the latest code sent to anyone. At least one must have arrived, and if this
        // request failed, the result is the code of an earlier one.
        return codes.back();
    }
    void LogInWithCode(const std::string& account = PHONE) {
        const std::string code = RequestCode(account);
        sdk::TovikAccount::API().Login(sdk::ApiLoginWithCode{account, code},
                                       LoginCallbacks().Wrapped<sdk::LoginApiError>());
        // The result of the login is recorded by the end of this run, so callers can read it at
        // once.
        Run(0.2);
    }
    void LogInAsGuest() {
        sdk::TovikAccount::API().Login(sdk::ApiLoginWithGuest(),
                                       LoginCallbacks().Wrapped<sdk::LoginApiError>());
        Run(0.3);
    }
    // Empties the list, so the next expectation sees only newer results.
    std::vector<std::string> TakeResults() { return std::exchange(results, {}); }
    std::vector<std::string> TakeShown() { return std::exchange(pages.shown, {}); }
    // Searches the whole envelope, not just the URL, so text in a body or header counts too.
    static int CountRequests(const std::string& path) {
        return static_cast<int>(
            std::ranges::count_if(FakeHttpManager::envelopes,
                                  [&](const auto& text) { return text.find(path) != text.npos; }));
    }

    const engine::NativeClass<FakeHttpManager> httpManager{sdk::NativeNames::HttpManager};
    // The verification codes that the account service has sent to the player.
    std::vector<std::string> codes;
    // Declared after `codes`, which its callback fills, so the list exists for as long as the
    // service does.
    server::AccountService accounts{
        "", [this](const std::string&, const std::string& code) { codes.push_back(code); }};
    server::SdkServices sdkServices{"content/server/sdk", "", nullptr};
    FakeAccountPages pages;
    std::vector<std::string> results;
    sdk::AccountManager& manager = sdk::AccountService::Instance().Manager;
};
