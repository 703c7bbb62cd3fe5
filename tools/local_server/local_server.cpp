/*
 * Answers HTTP and WebSocket clients from one io_context on one thread. Each accepted socket gets
 * a coroutine, which answers requests from the maker or from text files until an upgrade hands the
 * socket to a Link. The game, the links and the maker are used there without locks, so the public
 * methods that change something post their work to that thread through Do and wait for it.
 */
#include "local_server/local_server.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <boost/algorithm/string/erase.hpp>
#include <boost/algorithm/string/replace.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket/rfc6455.hpp>
#include <fstream>
#include <future>
#include <thread>

#include "gameserver/services.h"
#include "local_server/link.h"
#include "local_server/maker.h"
#include "net/messages/text.h"

namespace asio = boost::asio;
namespace http = boost::beast::http;

namespace server {

// Everything in it runs on its thread, but for the constructor and the destructor.
class LocalServer::Site {
  public:
    explicit Site(Options options)
        : texts_(options.texts),
          login_(nlohmann::json::parse(Read("/quendar/login"))["Data"]),
          game_(PlayerAccount(options.texts + "/game", options.save), login_["auth_token"],
                options.log),
          maker_(options.texts + "/maker", options.events, options.log),
          acceptor_(Listen(io_, options.port)) {
        // Spawned before the thread starts, since run() returns at once when it has no work.
        asio::co_spawn(io_, Accept(), asio::detached);
        thread_ = std::thread([this] { io_.run(); });
    }
    ~Site() {
        // Abandons what is pending, so that open connections do not hold up the join. The thread
        // has to be gone before the members are destroyed.
        io_.stop();
        thread_.join();
    }

    std::string Address() const {
        return fmt::format("127.0.0.1:{}", acceptor_.local_endpoint().port());
    }

    // Runs it on the server's thread, and waits for it.
    template <class Function>
    auto Do(Function function) {
        // The task can live on this stack because the caller waits for it, and what the function
        // throws comes out of get(). On the server's own thread this would wait forever, as the
        // task could not start.
        std::packaged_task<std::invoke_result_t<Function>()> task(std::move(function));
        auto result = task.get_future();
        asio::post(io_, std::ref(task));
        return result.get();
    }

    GameServer& Game() { return game_; }
    void CutLinks() {
        for (const auto& weak : std::exchange(links_, {}))
            if (const auto link = weak.lock()) link->Cut();
    }

  private:
    static asio::ip::tcp::acceptor Listen(asio::io_context& io, unsigned short port) {
        try {
            return {io, {asio::ip::address_v4::loopback(), port}};
        } catch (const boost::system::system_error& error) {
            throw std::runtime_error(fmt::format("port {}: {}", port, error.code().message()));
        }
    }
    asio::awaitable<void> Accept() {
        for (;;) {
            auto socket = co_await acceptor_.async_accept(asio::use_awaitable);
            asio::co_spawn(io_, Serve(std::move(socket)), asio::detached);
        }
    }

    asio::awaitable<void> Serve(asio::ip::tcp::socket socket) {
        boost::beast::flat_buffer buffer;
        for (;;) {
            http::request<http::string_body> request;
            // Throws when the client has gone. That ends the coroutine, and detached drops the
            // exception.
            co_await http::async_read(socket, buffer, request, asio::use_awaitable);
            if (boost::beast::websocket::is_upgrade(request)) {
                // Returning destroys the socket, so a refused client sees a closed connection and
                // no HTTP answer.
                if (game_.behaviour.refuse) co_return;
                const auto link = std::make_shared<Link>(std::move(socket), game_, login_["sid"]);
                // A link keeps itself alive while it runs; the list only lets CutLinks reach it,
                // and drops ended ones here.
                std::erase_if(links_, [](const auto& old) { return old.expired(); });
                links_.push_back(link);
                co_return co_await link->Run(std::move(request));
            }
            http::response<http::string_body> response = Answer(request);
            co_await http::async_write(socket, response, asio::use_awaitable);
            if (!request.keep_alive()) co_return;
        }
    }

    http::response<http::string_body> Answer(const http::request<http::string_body>& request) {
        http::response<http::string_body> response(http::status::ok, request.version());
        response.keep_alive(request.keep_alive());
        response.set(http::field::content_type, "application/json");
        const std::string target(request.target());
        // The maker is asked first, and what it does not know is looked up as a text. Refusing
        // turns only the maker's status into 503; its body still goes out.
        if (const auto answer = maker_.Answer(ForMaker(request), target)) {
            response.result(game_.behaviour.refuse ? 503 : answer->status);
            response.body() = boost::replace_all_copy(answer->body, "$address", Address());
            response.prepare_payload();
            return response;
        }
        response.body() = Text(target);
        if (response.body().empty())
            response.result(http::status::not_found);
        else if (request.method() == http::verb::post && !nlohmann::json::accept(request.body()))
            response.result(http::status::bad_request), response.body().clear();
        response.prepare_payload();
        return response;
    }

    static MakerRequest ForMaker(const http::request<http::string_body>& request) {
        MakerRequest asked{.method = request.method_string(), .body = request.body()};
        for (const auto& field : request)
            asked.headers[boost::to_lower_copy(std::string(field.name_string()))] = field.value();
        return asked;
    }

    std::string Read(std::string path) const {
        boost::algorithm::erase_all(path, ".json");
        // "/game_setting.json" has become "/game_setting" by now and is read from
        // http/game_setting.json. A digit, a query or a dot that is left gives an empty text,
        // which Answer turns into 404.
        if (path.find_first_not_of("abcdefghijklmnopqrstuvwxyz_/") != path.npos) return "";
        std::ifstream file(texts_ + "/http" + path + ".json");
        return {std::istreambuf_iterator<char>(file), {}};
    }

    // The text of that address, with what only the running server knows; empty if there is none.
    std::string Text(const std::string& path) {
        std::string text = Read(path);
        boost::replace_all(text, "$address", Address());
        // The quotes are replaced too, so that the JSON gets a bare number here and a bare true or
        // false below.
        boost::replace_all(text, "\"$now\"", std::to_string(PlayerAccount::Now()));
        boost::replace_all(text, "\"$new\"", game_.IsNewPlayer() ? "true" : "false");
        return text;
    }

    std::string texts_;
    nlohmann::json login_;
    // Declared before io_ and so destroyed after it: coroutines left in io_ may still own links,
    // whose gateways refer to the game.
    GameServer game_;
    Maker maker_;
    asio::io_context io_;
    asio::ip::tcp::acceptor acceptor_;
    std::vector<std::weak_ptr<Link>> links_;
    std::thread thread_;
};

LocalServer::LocalServer() : LocalServer(Options()) {}
LocalServer::LocalServer(Options options) : site_(std::make_unique<Site>(std::move(options))) {}
LocalServer::~LocalServer() = default;

std::string LocalServer::Address() const {
    return site_->Address();
}

void LocalServer::Behave(const Behaviour& behaviour) {
    site_->Do([&] { site_->Game().behaviour = behaviour; });
}

void LocalServer::CutLinks() {
    site_->Do([&] { site_->CutLinks(); });
}

std::string LocalServer::Push(const std::string& name, const std::string& json) {
    for (const Protocol::Service* service : Protocol::Stubs::SERVICES) {
        for (const Protocol::Service::Row& row : service->rows) {
            const auto push = row.newResponse();
            if (!push->IsNotify() || push->Name() != name) continue;
            std::string mistake = FromJson(json, push->Body());
            // The JSON is read on the caller's thread, and only a push without mistakes goes to
            // the server's. It can go by reference because Do waits.
            if (mistake.empty()) site_->Do([&] { site_->Game().Push(*push); });
            return mistake;
        }
    }
    return "no push is called " + name;
}

}  // namespace server
