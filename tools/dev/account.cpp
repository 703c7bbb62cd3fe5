// Runs the account SDK against the built-in server, and reports each step and its result.
#include <fmt/format.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <mutex>
#include <thread>

#include "command.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "engine/tasks/wait.h"
#include "local_server/local_server.h"
#include "options.h"
#include "sdk/account/account_service.h"
#include "sdk/account/compliance/tovik_compliance.h"
#include "sdk/account/tovik_account.h"
#include "sdk/core/service_hosts.h"
#include "sdk/core/tovik_initializer.h"

using namespace sdk;
using engine::Task;

namespace {

constexpr const char* Phone = "13800000000";
constexpr const char* Password = "abc12345";
constexpr const char* OtherPhone = "13900000000";

// The local server, and the last verification code that it sent.
class CodeServer {
  public:
    // Returns a copy made under the lock, since the server may replace the code from another
    // thread.
    std::string Code() {
        const std::lock_guard lock(mutex_);
        return code_;
    }

    // Each message replaces the code before it. A step must therefore read the code after its own
    // request has finished and before the next request.
    server::LocalServer local{{.sendCode = [this](const std::string& code) {
        const std::lock_guard lock(mutex_);
        code_ = code;
    }}};

  private:
    std::mutex mutex_;
    std::string code_;
};

// A player who uses the account SDK. Each object stands for one run of the program.
class AccountPlayer {
  public:
    // The server's address and the modules must be in place before Start. The service must outlive
    // this player, which keeps a reference to it.
    explicit AccountPlayer(CodeServer& service) : service_(service) {
        ServiceHosts::UseServer("http://" + service.local.Address());
        TovikInitializer::PreLoadRuntimeServiceModule();
        AccountService::PreRegisterModule();
        AntiAddictionService::PreRegisterModule();
        TovikInitializer::Start({.AppID = "1001"});
    }

    Task<> Register() {
        co_await RequestCode("requests a code to register", Phone, CodeAction::Signup);
        // The code is read inside the function, which runs only after the request above has
        // finished.
        co_await Do<RegisterCallable>("registers", "ok", [&](auto callable) {
            TovikAccount::API().RegisterAccount(Phone, Password, service_.Code(), callable);
        });
        const ILoginApiClass wrong = ApiLoginWithPassword{Phone, "abc"};
        co_await LogIn("logs in with a wrong password", "20003", wrong);
        // Leaves the player logged in. UseAccount begins with this state, in a new run of the
        // program.
        co_await LogIn("logs in with the correct password", "ok", byPassword_);
    }

    Task<> UseAccount() {
        // Works only if Register has run before with the same player folder and the same server,
        // as no password is given here.
        co_await Do<LoginCallable>("is logged in automatically after a restart", "ok",
                                   [](auto callable) { TovikAccount::Login(callable); });
        co_await Do<BindCallable>("binds WeChat", "ok", [](auto callable) {
            TovikAccount::API().Bind(AccountProviders::WeChat, callable);
        });
        co_await Do<UnbindCallable>("unbinds WeChat", "ok", [](auto callable) {
            TovikAccount::API().Unbind(AccountProviders::WeChat, callable);
        });

        co_await RequestCode("requests a code for a second account", OtherPhone, CodeAction::Login);
        const ILoginApiClass byCode = ApiLoginWithCode{OtherPhone, service_.Code()};
        co_await LogIn("logs in with the code", "ok", byCode);
        // The second account has just logged in, and the first one is then at the back of the
        // local records.
        const std::string first = TovikAccount::Manager().GetLocalRecord().back().ID;
        co_await Do<SwitchCallable>("switches back to the first account", "ok", [&](auto callable) {
            TovikAccount::Manager().Logins.SwitchAccount(first, callable);
        });

        // The ban is lifted after one attempt, because the later steps need this account again.
        RunCommand("ban {} 3600");
        co_await LogIn("cannot log in while banned", "-3101", byPassword_);
        RunCommand("free {}");

        co_await Do<SendCodeCallable>(
            "requests a code to delete the account", "ok", [](auto callable) {
                TovikAccount::API().SendSmsCode("", SendCodeType::DeleteAccount, callable);
            });
        co_await Do<DeleteAccountCallable>("deletes the account", "ok", [&](auto callable) {
            TovikAccount::API().DeleteAccount(service_.Code(), callable);
        });
        // The account still exists after the request to delete it. Its next login calls this
        // function, which must answer with revoke or cancel; it passes on the result of
        // RevokeDeleteAccount, so the login can go on.
        const ILoginApiClass revoking =
            ApiLoginWithPassword{Phone, Password, [](auto revoke, auto cancel) {
                                     TovikAccount::API().RevokeDeleteAccount(
                                         {.OnSuccess = [revoke] { revoke(); },
                                          .OnFailure = [cancel](const auto&) { cancel(); }});
                                 }};
        co_await LogIn("revokes the deletion at the next login", "ok", revoking);

        // Set before the login, so that the login already finds the limit of 90 seconds, which
        // UseUpPlayTime then uses up.
        RunCommand("certify {} 90");
        co_await LogIn("logs in as a minor with 90 seconds left", "ok", byPassword_);
        co_await UseUpPlayTime();
        TovikAccount::Logout();
        Report("logs out", TovikAccount::Manager().Profile() ? "still logged in" : "ok", "ok");
    }

    // Report can only turn this to false, so one wrong step decides the result of the whole run,
    // while the later steps still run.
    bool isGood = true;
    bool isFast = false;  // true: each frame simulates a whole second

  private:
    void RunCommand(const char* command) {
        // The commands contain {} for the phone number. fmt::runtime is needed because the text
        // isn't known at compile time here.
        service_.local.RunCommand(fmt::format(fmt::runtime(command), Phone));
    }

    void Report(const std::string& step, const std::string& outcome, const std::string& expected) {
        // Compares only the beginning: "20003" accepts an outcome such as "20003 wrong password",
        // whatever the message says.
        const bool isExpected = outcome.starts_with(expected);
        isGood &= isExpected;
        fmt::print("{} {:<42} {}\n", isExpected ? "  " : "!!", step, outcome);
    }

    // Turns an SDK call with callbacks into a task: start receives a callable whose two callbacks
    // complete the source, and the task reports the outcome. The parameters are taken by value
    // because RequestCode and LogIn return the task and end before it has finished.
    template <class Callable, class Start>
    Task<> Do(std::string step, std::string expected, Start start) {
        // The task continues in the next frame. By then, the SDK function that has called the
        // callback has returned.
        constexpr auto After = engine::Continue::NextFrame;
        Task<std::string> outcome;
        {
            // The block drops this function's own source and callable before the wait, so only the
            // copies handed to the SDK remain.
            const engine::CompletionSource<std::string> source;
            outcome = source.Wait();
            Callable callable;
            callable.OnSuccess = [source](const auto&...) { source.SetResult("ok", After); };
            callable.OnFailure = [source](const auto& error) {
                source.SetResult(fmt::format("{} {}", error.Code, error.Message), After);
            };
            start(callable);
        }
        Report(step, co_await outcome, expected);
    }
    Task<> RequestCode(std::string step, std::string account, CodeAction action) {
        return Do<SendCodeCallable>(std::move(step), "ok", [=](auto callable) {
            TovikAccount::API().SendSmsCode(account, action, callable);
        });
    }
    Task<> LogIn(std::string step, std::string expected, const ILoginApiClass& login) {
        // Copies the login into the function, so the caller's object needn't live until the task
        // ends.
        return Do<LoginApiCallable>(std::move(step), std::move(expected), [=](auto callable) {
            TovikAccount::API().Login(login, callable);
        });
    }

    Task<> UseUpPlayTime() {
        const engine::CompletionSource<std::string> source;
        // The observer is added before the check starts, so it can't miss the notification.
        TovikCompliance::AddObserver(std::make_shared<AntiAddictionObserver>(AntiAddictionObserver{
            .OnNotDuringGameTimeAction = [source] { source.SetResult("ok"); }}));
        TovikCompliance::ExecuteAntiAddiction();
        Task<std::string> over = source.Wait();
        // Run now simulates one second per frame: 90 seconds take 90 frames instead of 5400. The
        // flag is reset after the wait, so the remaining steps run at normal speed.
        isFast = true;
        // The limit ends the wait if no notification comes, and the step is then reported as wrong
        // instead of hanging.
        const bool isOver = co_await engine::FinishedWithin(over, 120'000);
        isFast = false;
        Report("runs out of play time", isOver ? "ok" : "can still play", "ok");
    }

    CodeServer& service_;
    const ILoginApiClass byPassword_ = ApiLoginWithPassword{Phone, Password};
};

// Returns whether all results were as expected.
bool Run(CodeServer& service, const std::string& folder, Task<> (AccountPlayer::*run)()) {
    // Each call creates a new engine and a new player, like a restart. Only the files in the
    // folder and the state of the server carry over. The engine comes first, so it is destroyed
    // after the player and the task that use it.
    engine::Engine engine;
    engine::SetFolders({.player = folder});
    engine::Log::SetTerminalLevel(engine::LogLevel::Error);
    AccountPlayer player(service);
    Task<> running = (player.*run)();
    while (!running.Done()) {
        engine::Step(player.isFast ? 1 : 1 / 60.0);
        // The server answers in real time, while frames are simulated. The short sleep gives it
        // time and keeps the loop from using a whole processor core.
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    running.Result();
    return player.isGood;
}

constexpr const char* Help =
    "registers and deletes an account, with all steps in between, on the built-in server";

int Account(const std::vector<std::string>& arguments) {
    if (const std::string error = dev::ReadOptions(arguments, {}); !error.empty())
        return dev::PrintUsage(
            error, fmt::format("./dev account: {}. Fails if a step has a wrong result\n", Help));
    // The process id keeps runs at the same time from sharing a folder.
    const std::string folder = fmt::format(
        "{}/plumora_account_{}", std::filesystem::temp_directory_path().string(), getpid());
    CodeServer service;
    // The second part needs the account and the files of the first, so it is skipped if the first
    // one fails. The folder is removed in both cases.
    const bool isGood = Run(service, folder, &AccountPlayer::Register) &&
                        Run(service, folder, &AccountPlayer::UseAccount);
    std::filesystem::remove_all(folder);
    return isGood ? 0 : 1;
}
DEV_COMMAND("account", Help, Account);

}  // namespace
