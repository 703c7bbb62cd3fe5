#include <fmt/format.h>

#include <iostream>

#include "command.h"
#include "local_server/local_server.h"
#include "options.h"

namespace {

constexpr const char* USAGE =
    R"(./dev server [--port N] [--save FILE] [--events FILE] [BEHAVIOUR...]

The game's servers on this machine. They print what the client asks for and the events that it
reports; --events keeps those for ./dev events. While they run, each line is a command:
  refuse, silent, delay MS, repeat N, cut BYTES, code N, nonsense length|identity|body|text
                   make life hard for the client; they can be combined
  lies N           puts odd values into all that it says; each number in its own way
  code N for REQUEST
                   code, delay and silent may concern one request: code 102 for BuyShopGoodReq
  well             behave again
  hang up          breaks every link
  push NAME JSON   sends a push: push NotifyPower {"power": 120}
  account ban WHO [SECONDS], account limit WHO, account free WHO
  account certify WHO adult|waiting|none|SECONDS
                   who a player is, or how long a minor may play
  account phones required|free
                   whether players of providers need a phone number
  account answer PATH well|never|nonsense|late MS|code N [once]
  account pass SECONDS
                   for codes, tokens, bans, deletions
  quit             as does the end of the input
)";

std::string Obey(server::LocalServer& server, const std::string& line) {
    if (line == "hang up") return server.CutLinks(), "";
    if (line.starts_with("account ")) return server.Tell(line.substr(8));
    if (line.starts_with("push ")) {
        const std::size_t json = std::min(line.find('{'), line.size());
        const std::string name = line.substr(5, line.find(' ', 5) - 5);
        return server.Push(name, json == line.size() ? "{}" : line.substr(json));
    }
    server::Behaviour behaviour;
    if (line != "well")
        if (std::string mistake = Parse(line, behaviour); !mistake.empty()) return mistake;
    server.Behave(behaviour);
    return "";
}

int Server(const std::vector<std::string>& arguments) {
    server::LocalServer::Options options{.port = 18700, .log = [](const std::string& line) {
                                             fmt::print("{}\n", line);
                                             std::fflush(stdout);
                                         }};
    std::vector<std::string> words;
    std::string mistake = dev::ReadOptions(
        arguments,
        {{"--port", &options.port}, {"--save", &options.save}, {"--events", &options.events}},
        &words);
    server::Behaviour behaviour;
    if (mistake.empty()) mistake = Parse(fmt::format("{}", fmt::join(words, " ")), behaviour);
    if (!mistake.empty()) {
        fmt::print(stderr, "{}\n\n{}", mistake, USAGE);
        return 2;
    }
    try {
        server::LocalServer server(options);
        server.Behave(behaviour);
        fmt::print("Join with ./play --server http://{0} or ./dev net http://{0}\n",
                   server.Address());
        std::fflush(stdout);
        for (std::string line; std::getline(std::cin, line) && line != "quit";)
            if (const std::string mistake = Obey(server, line); !mistake.empty())
                fmt::print("{}\n", mistake);
    } catch (const std::exception& error) {
        fmt::print(stderr, "The server cannot start: {}\n", error.what());
        return 1;
    }
    return 0;
}
DEV_COMMAND("server", "[--port N] [--save FILE] [FAULTS]: runs the built-in server by itself",
            Server);

}  // namespace
