#include <fmt/format.h>

#include <charconv>
#include <iostream>

#include "command.h"
#include "local_server/local_server.h"

namespace {

constexpr const char* USAGE = R"(./dev server [--port N] [--save FILE] [BEHAVIOUR...]

The game's servers on this machine. While they run, each line is a command:
  refuse, silent, delay MS, repeat N, cut BYTES, code N, nonsense length|identity|body|text
                   make life hard for the client; they can be combined
  well             behave again
  hang up          breaks every link
  push NAME JSON   sends a push: push NotifyPower {"power": 120}
  quit             as does the end of the input
)";

bool ReadPort(const std::string& text, unsigned short& port) {
    const char* end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, port);
    return rest == end && error == std::errc();
}

std::string Obey(server::LocalServer& server, const std::string& line) {
    if (line == "hang up") return server.CutLinks(), "";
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
    std::string words;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const bool hasValue = i + 1 < arguments.size();
        if (arguments[i] == "--port" && hasValue) {
            if (!ReadPort(arguments[++i], options.port))
                return fmt::print(stderr, "\"{}\" is no port\n", arguments[i]), 2;
        } else if (arguments[i] == "--save" && hasValue) {
            options.save = arguments[++i];
        } else {
            words += arguments[i] + " ";
        }
    }
    server::Behaviour behaviour;
    if (const std::string mistake = Parse(words, behaviour); !mistake.empty()) {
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
DEV_COMMAND("server", "[--port N] [--save FILE] [BEHAVIOUR]: the game's servers on this machine",
            Server);

}  // namespace
