/*
 * Runs the built-in server as a command of its own, until the input ends or says quit. The options
 * and the faults come from the arguments; after that, each line of the input goes to RunCommand,
 * which changes the running server. Faults have the same syntax in both places, because
 * ParseFaults reads both. Errors in the arguments end the command with its usage, while errors in
 * a line are printed and the server goes on.
 */
#include <fmt/format.h>

#include <iostream>

#include "command.h"
#include "local_server/local_server.h"
#include "options.h"

namespace {

constexpr const char* ServerUsage =
    R"(./dev server [--port N] [--save FILE] [--events FILE] [FAULTS...]

Runs the built-in server on this machine, and prints the requests of the client, the responses, and
the analytics events.
  --port N       the port (18700)
  --save FILE    saves the player's account in this file
  --events FILE  writes the analytics events to this file, for ./dev events

Faults that the server simulates; they can be combined:
  refuse         rejects new connections
  silent         does not answer
  delay MS       sends each message later
  repeat N       sends each message N more times
  cut BYTES      closes each connection after so many bytes
  code N         answers all requests with this error code
  invalid length|identity|body|text
                 sends invalid messages
  fuzz SEED      puts random wrong values into the messages
  ... for REQUEST
                 limits code, delay, silent and fuzz to one request: code 102 for BuyShopGoodReq

While the server runs, each line of the input is a command:
  FAULTS         replaces the simulated faults
  normal         simulates no faults
  disconnect     closes all connections
  notify NAME JSON
                 sends a notification: notify NotifyPower {"power": 120}
  quit           ends the server, like the end of the input
  account ban PLAYER [SECONDS]
                 bans a player; without a time, forever. PLAYER is a phone number, mail or id
  account limit PLAYER
                 refuses the login for another reason
  account free PLAYER
                 ends both
  account certify PLAYER adult|waiting|none|SECONDS
                 sets the result of the real-name check, or a minor's play time for each day
  account phones required|free
                 sets whether players of WeChat, QQ and other providers need a phone number
  account answer ENDPOINT normally|never|invalid|late MS|code N [once]
                 simulates a fault of the account service: account answer verify_limits code 500
  account pass SECONDS
                 advances the account service's clock, for codes, tokens, bans and deletions
)";

// Returns an error message, empty on success.
std::string RunCommand(server::LocalServer& server, const std::string& line) {
    if (line == "disconnect") {
        server.DropWebSockets();
        return "";
    }
    // Passes on the rest without the 8 characters of the prefix: "account free 42" becomes "free
    // 42".
    if (line.starts_with("account ")) return server.RunCommand(line.substr(8));
    if (line.starts_with("notify ")) {
        // Without a brace, find returns npos, which min turns into the line's length. The
        // comparison below then recognizes the missing JSON and sends an empty object.
        const std::size_t json = std::min(line.find('{'), line.size());
        // The name starts after the 7 characters of "notify " and ends at the next space. If there
        // is none, the count is huge and substr stops at the end of the line.
        const std::string name = line.substr(7, line.find(' ', 7) - 7);
        return server.Notify(name, json == line.size() ? "{}" : line.substr(json));
    }
    // Starts from no faults for each line, so a line replaces the earlier faults and does not add
    // to them. If it has an error, the function returns early and the server keeps its current
    // faults.
    server::SimulatedFaults faults;
    if (line != "normal")
        if (std::string error = ParseFaults(line, faults); !error.empty()) return error;
    server.SimulateFaults(faults);
    return "";
}

int Server(const std::vector<std::string>& arguments) {
    server::LocalServer::Options options{.port = 18700, .log = [](const std::string& line) {
                                             fmt::print("{}\n", line);
                                             // Without the flush, output to a pipe or a file would
                                             // appear late.
                                             std::fflush(stdout);
                                         }};
    // Collects the arguments that are not options; they describe the faults.
    std::vector<std::string> words;
    std::string error = dev::ReadOptions(arguments,
                                         {{"--port", &options.port},
                                          {"--save", &options.accountFile},
                                          {"--events", &options.eventsFile}},
                                         &words);
    server::SimulatedFaults faults;
    // Joins the words into one line again, as ParseFaults expects: "delay", "200" becomes "delay
    // 200". An error in the options is kept and reported first.
    if (error.empty()) error = ParseFaults(fmt::format("{}", fmt::join(words, " ")), faults);
    if (!error.empty()) return dev::PrintUsage(error, ServerUsage);
    try {
        // Throws if the server cannot start, which ends the command with 1. The server lives until
        // the end of this block, so it also stops there.
        server::LocalServer server(options);
        // The faults are active before the address is printed, so a client that waits for the
        // address meets them from its first connection.
        server.SimulateFaults(faults);
        fmt::print("Connect with ./play --server http://{0} or ./dev net http://{0}\n",
                   server.Address());
        std::fflush(stdout);
        // getline fails at the end of the input, so closing the input ends the server just like
        // quit.
        for (std::string line; std::getline(std::cin, line) && line != "quit";)
            if (const std::string error = RunCommand(server, line); !error.empty())
                fmt::print("{}\n", error);
    } catch (const std::exception& error) {
        fmt::print(stderr, "The server cannot start: {}\n", error.what());
        return 1;
    }
    return 0;
}
DEV_COMMAND("server", "[--port N] [--save FILE] [FAULTS]: runs the built-in server by itself",
            Server);

}  // namespace
