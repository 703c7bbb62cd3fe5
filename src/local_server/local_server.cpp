#include "local_server/local_server.h"

#include <boost/algorithm/string/erase.hpp>
#include <boost/algorithm/string/replace.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/packaged_task.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <filesystem>
#include <future>
#include <thread>

#include "engine/files/files.h"
#include "engine/tasks/log.h"
#include "gameserver/services.h"
#include "local_server/account_service.h"
#include "local_server/connection_handler.h"
#include "local_server/credentials.h"
#include "local_server/rules.h"
#include "local_server/sdk_services.h"
#include "net/messages/json.h"

namespace asio = boost::asio;

namespace server {
namespace {

// Returns the data of the response to a login. Throws if the file can't be read or is invalid.
nlohmann::json ReadLogin(const std::string& contentFolder) {
    const std::string path = contentFolder + "/http/quendar/login.json";
    const engine::Result<std::string> text = engine::ReadFile(path);
    if (!text) throw std::runtime_error(text.error);
    try {
        return nlohmann::json::parse(*text).at("Data");
    } catch (const nlohmann::json::exception& error) {
        throw std::runtime_error(path + ": " + error.what());
    }
}

}  // namespace

// Contains the server's state, which only the server's thread may use, if there is one. Other
// threads pass functions to Run(), which calls them on the server's thread. Only the address can be
// read by all threads.
class LocalServer::Implementation {
  public:
    explicit Implementation(Options options)
        : key_(options.port == 0 ? "/" + RandomHex(16) : ""),
          contentFolder_(options.contentFolder),
          login_(ReadLogin(options.contentFolder)),
          game_(PlayerAccount(options.contentFolder + "/game", options.accountFile),
                boost::erase_all_copy(login_["auth_token"].get<std::string>(), "$player"),
                options.log, options.onSaveFailed, options.onAccountReset),
          sdkServices_(options.contentFolder + "/sdk", options.eventsFile, options.log),
          accounts_(
              InSameFolder(options.accountFile, "maker_accounts.json"),
              [log = options.log, send = options.sendCode](const std::string& account,
                                                           const std::string& code) {
                  if (log) log(fmt::format("The code for {} is {}", account, code));
                  if (send) send(code);
              },
              [this](const std::string& player) { game_.DeletePlayer(player); }),
          acceptor_(Listen(io_, options.port)) {
        engine::Log::Hide(key_);
        accounts_.onCodeUsed = options.onCodeUsed;
        game_.onPlaying = [this](const std::string& player, bool isPlaying) {
            accounts_.SetPlaying(player, isPlaying);
        };
        if (options.seed != 0) SeedRandomNumbers(static_cast<unsigned>(options.seed));
        sdkServices_.Add([this](const HttpRequest& request) { return accounts_.Serve(request); });
        asio::co_spawn(io_, Accept(), asio::detached);
        if (!options.answersBetweenFrames) thread_ = std::thread([this] { RunEvents(); });
    }
    ~Implementation() {
        io_.stop();
        if (thread_.joinable()) thread_.join();
    }

    std::string Address() const { return Host() + key_; }
    std::string Host() const {
        return fmt::format("127.0.0.1:{}", acceptor_.local_endpoint().port());
    }

    // Runs the function on the server's thread, waits for it and returns its result.
    template <class Function>
    auto Run(Function function) {
        if (!thread_.joinable()) return function();
        using Result = std::invoke_result_t<Function>;
        // The task must belong to the server's thread, which still uses it for a moment after the
        // result is available here.
        return asio::post(io_, std::packaged_task<Result()>(std::move(function))).get();
    }

    // Returns whether responses are delayed.
    bool WaitUntilIdle() {
        if (!thread_.joinable()) {
            while (io_.poll() > 0) {
            }
            return connections_.IsDelayingResponses();
        }
        std::promise<bool> idle;
        auto result = idle.get_future();
        asio::post(io_, [&] { waiting_.push_back(std::move(idle)); });
        return result.get();
    }

    GameServer& Game() { return game_; }
    AccountService& Accounts() { return accounts_; }
    void DropWebSockets() { connections_.DropWebSockets(); }

  private:
    void RunEvents() {
        while (!io_.stopped()) {
            if (io_.poll() > 0) continue;
            for (std::promise<bool>& idle : std::exchange(waiting_, {}))
                idle.set_value(connections_.IsDelayingResponses());
            io_.run_one();
        }
    }

    static std::string InSameFolder(const std::string& file, const char* name) {
        return file.empty() ? "" : std::filesystem::path(file).replace_filename(name).string();
    }
    static asio::ip::tcp::acceptor Listen(asio::io_context& io, unsigned short port) {
        try {
            return {io, {asio::ip::address_v4::loopback(), port}};
        } catch (const boost::system::system_error& error) {
            throw std::runtime_error(fmt::format("port {}: {}", port, error.code().message()));
        }
    }
    asio::awaitable<void> Accept() {
        for (;;) {
            boost::system::error_code error;
            auto socket =
                co_await acceptor_.async_accept(asio::redirect_error(asio::use_awaitable, error));
            if (!error) {
                asio::co_spawn(io_, connections_.Serve(std::move(socket)), asio::detached);
                continue;
            }
            // Waits until some connections are closed, because too many are open.
            asio::steady_timer pause(io_, std::chrono::milliseconds(100));
            co_await pause.async_wait(asio::use_awaitable);
        }
    }

    HttpResponse Answer(HttpRequest request, const std::string& target) {
        const bool isPost = request.method == "POST";
        const auto body = nlohmann::json::parse(request.body, nullptr, false);
        if (auto response = sdkServices_.Answer(std::move(request), target)) {
            if (game_.faults.refuse) response->status = 503;
            return *response;
        }
        std::string text = FillResponse(target, body);
        if (text.empty()) return {404, ""};
        if (isPost && body.is_discarded()) return {400, ""};
        return {.body = std::move(text),
                .delay = game_.faults.request.empty() ? game_.faults.delay : 0};
    }

    std::string ReadResponse(std::string path) const {
        boost::algorithm::erase_all(path, ".json");
        if (path.find_first_not_of("abcdefghijklmnopqrstuvwxyz_/") != path.npos) return "";
        return engine::ReadFile(contentFolder_ + "/http" + path + ".json").value;
    }

    // Returns the JSON file for this path, with its placeholders filled in. Empty if there is none.
    std::string FillResponse(const std::string& path, const nlohmann::json& body) {
        std::string text = ReadResponse(path), player;
        if (body.is_object()) player = accounts_.PlayerIdOf(body.value("auth_code", ""));
        boost::replace_all(text, "$player", player.empty() ? "" : "_" + player);
        boost::replace_all(text, "$address", Address());
        boost::replace_all(text, "\"$now\"", std::to_string(ServerTime()));
        boost::replace_all(text, "\"$new\"", game_.IsNewPlayer(player) ? "true" : "false");
        return text;
    }

    // A secret with which the paths of all requests begin. It keeps out other users of this
    // machine, and web pages in the player's browser. It is random if the port is chosen at random.
    // With a given port it is empty, so that clients can find the server.
    const std::string key_;
    std::string contentFolder_;
    nlohmann::json login_;  // the response to a login, with the login token and the game's id
    GameServer game_;
    SdkServices sdkServices_;
    AccountService accounts_;
    ConnectionHandler connections_{
        key_, game_, login_["sid"],
        [this](HttpRequest request, const std::string& target) {
            return Answer(std::move(request), target);
        },
        [this](const std::string& target) {
            return sdkServices_.Page(target).value_or(HttpResponse{404, ""});
        }};
    asio::io_context io_;
    asio::ip::tcp::acceptor acceptor_;
    std::vector<std::promise<bool>> waiting_;  // callers of WaitUntilIdle()
    std::thread thread_;
};

LocalServer::LocalServer() : LocalServer(Options()) {}
LocalServer::LocalServer(Options options)
    : implementation_(std::make_unique<Implementation>(std::move(options))) {}
LocalServer::~LocalServer() = default;

std::string LocalServer::Address() const {
    return implementation_->Address();
}
std::string LocalServer::Host() const {
    return implementation_->Host();
}

void LocalServer::SimulateFaults(const SimulatedFaults& faults) {
    implementation_->Run([&] { implementation_->Game().faults = faults; });
}

void LocalServer::DropWebSockets() {
    implementation_->Run([&] { implementation_->DropWebSockets(); });
}

void LocalServer::WaitUntilIdle() const {
    implementation_->WaitUntilIdle();
}

void LocalServer::FinishFrame(double seconds) const {
    if (implementation_->WaitUntilIdle())
        std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
}

std::string LocalServer::RunCommand(const std::string& command) {
    return implementation_->Run([&] { return implementation_->Accounts().RunCommand(command); });
}

std::string LocalServer::Notify(const std::string& name, const std::string& json) {
    for (const Protocol::Service* service : Protocol::Stubs::SERVICES) {
        for (const Protocol::Service::Row& row : service->rows) {
            const auto notification = row.newResponse();
            if (!notification->IsNotify() || notification->Name() != name) continue;
            std::string error = FromJson(json, notification->Body());
            if (error.empty())
                implementation_->Run([&] { implementation_->Game().Notify(*notification); });
            return error;
        }
    }
    return "there is no notification \"" + name + "\"";
}

}  // namespace server
