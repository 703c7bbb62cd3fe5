#include "local_server/local_server.h"

#include <boost/algorithm/string/erase.hpp>
#include <boost/algorithm/string/replace.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <filesystem>
#include <fstream>
#include <future>
#include <thread>

#include "engine/tasks/log.h"
#include "gameserver/services.h"
#include "local_server/account_service.h"
#include "local_server/connection_handler.h"
#include "local_server/credentials.h"
#include "local_server/sdk_services.h"
#include "net/messages/json.h"

namespace asio = boost::asio;

namespace server {

// The server's state. After construction, only the server's thread uses it; other threads go
// through Do().
class LocalServer::Site {
  public:
    explicit Site(Options options)
        : key_(options.port == 0 ? "/" + RandomHex(16) : ""),
          texts_(options.texts),
          login_(nlohmann::json::parse(Read("/quendar/login"))["Data"]),
          game_(PlayerAccount(options.texts + "/game", options.save),
                boost::erase_all_copy(login_["auth_token"].get<std::string>(), "$player"),
                options.log, options.cannotKeep, options.lost),
          sdkServices_(options.texts + "/sdk", options.events, options.log),
          accounts_(Beside(options.save, "maker_accounts.json"),
                    [log = options.log, send = options.sendCode](const std::string& account,
                                                                 const std::string& code) {
                        if (log) log(fmt::format("The code for {} is {}", account, code));
                        if (send) send(code);
                    }),
          acceptor_(Listen(io_, options.port)) {
        engine::Log::Hide(key_);
        sdkServices_.Add([this](const HttpRequest& request) { return accounts_.Serve(request); });
        asio::co_spawn(io_, Accept(), asio::detached);
        thread_ = std::thread([this] { Run(); });
    }
    ~Site() {
        io_.stop();
        thread_.join();
    }

    std::string Address() const { return Host() + key_; }
    std::string Host() const {
        return fmt::format("127.0.0.1:{}", acceptor_.local_endpoint().port());
    }

    // Runs the function on the server's thread, waits for it and returns its result.
    template <class Function>
    auto Do(Function function) {
        std::packaged_task<std::invoke_result_t<Function>()> task(std::move(function));
        auto result = task.get_future();
        asio::post(io_, std::ref(task));
        return result.get();
    }

    void Settle() {
        std::promise<void> settled;
        auto waiting = settled.get_future();
        asio::post(io_, [&] { settling_.push_back(std::move(settled)); });
        waiting.get();
    }

    GameServer& Game() { return game_; }
    AccountService& MakerAccounts() { return accounts_; }
    void CutLinks() { connections_.CutLinks(); }

  private:
    void Run() {
        while (!io_.stopped()) {
            if (io_.poll() > 0) continue;
            for (std::promise<void>& settled : std::exchange(settling_, {})) settled.set_value();
            io_.run_one();
        }
    }

    static std::string Beside(const std::string& file, const char* name) {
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
            // Too many connections are open. Waits until some are closed.
            asio::steady_timer pause(io_, std::chrono::milliseconds(100));
            co_await pause.async_wait(asio::use_awaitable);
        }
    }

    HttpResponse Answer(HttpRequest request, const std::string& target) {
        const bool isPost = request.method == "POST";
        const auto body = nlohmann::json::parse(request.body, nullptr, false);
        if (auto answer = sdkServices_.Answer(std::move(request), target)) {
            if (game_.behaviour.refuse) answer->status = 503;
            boost::replace_all(answer->body, "$host", Host());
            return *answer;
        }
        std::string text = Text(target, body);
        if (text.empty()) return {404, ""};
        if (isPost && body.is_discarded()) return {400, ""};
        return {200, std::move(text)};
    }

    std::string Read(std::string path) const {
        boost::algorithm::erase_all(path, ".json");
        if (path.find_first_not_of("abcdefghijklmnopqrstuvwxyz_/") != path.npos) return "";
        std::ifstream file(texts_ + "/http" + path + ".json");
        return {std::istreambuf_iterator<char>(file), {}};
    }

    // Returns the JSON file for this path, with its placeholders filled in. Empty if there is none.
    std::string Text(const std::string& path, const nlohmann::json& body) {
        std::string text = Read(path), player;
        if (body.is_object()) player = accounts_.PlayerOf(body.value("auth_code", ""));
        boost::replace_all(text, "$player", player.empty() ? "" : "_" + player);
        boost::replace_all(text, "$address", Address());
        boost::replace_all(text, "\"$now\"", std::to_string(PlayerAccount::Now()));
        boost::replace_all(text, "\"$new\"", game_.IsNewPlayer(player) ? "true" : "false");
        return text;
    }

    // The prefix of all paths. If the port is chosen at random, so is this key: it keeps out other
    // users of this machine and web pages in the player's browser. With a given port it is empty,
    // so that clients can find the server.
    const std::string key_;
    std::string texts_;
    nlohmann::json login_;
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
    std::vector<std::promise<void>> settling_;  // for the callers of Settle()
    std::thread thread_;
};

LocalServer::LocalServer() : LocalServer(Options()) {}
LocalServer::LocalServer(Options options) : site_(std::make_unique<Site>(std::move(options))) {}
LocalServer::~LocalServer() = default;

std::string LocalServer::Address() const {
    return site_->Address();
}
std::string LocalServer::Host() const {
    return site_->Host();
}

void LocalServer::Behave(const Behaviour& behaviour) {
    site_->Do([&] { site_->Game().behaviour = behaviour; });
}

void LocalServer::CutLinks() {
    site_->Do([&] { site_->CutLinks(); });
}

void LocalServer::Settle() const {
    site_->Settle();
}

std::string LocalServer::Tell(const std::string& words) {
    return site_->Do([&] { return site_->MakerAccounts().Tell(words); });
}

std::string LocalServer::Push(const std::string& name, const std::string& json) {
    for (const Protocol::Service* service : Protocol::Stubs::SERVICES) {
        for (const Protocol::Service::Row& row : service->rows) {
            const auto push = row.newResponse();
            if (!push->IsNotify() || push->Name() != name) continue;
            std::string mistake = FromJson(json, push->Body());
            if (mistake.empty()) site_->Do([&] { site_->Game().Push(*push); });
            return mistake;
        }
    }
    return "no push is called " + name;
}

}  // namespace server
