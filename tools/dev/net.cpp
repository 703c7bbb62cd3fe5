// Shows the traffic between the game and its server without a window: the player's data, the
// requests that the game can send, and the events and panels that follow.
#include <fmt/format.h>

#include <limits>
#include <mutex>
#include <tuple>

#include "argument_reader.h"
#include "command.h"
#include "core/events/dispatch.h"
#include "data_modules.h"
#include "engine/engine.h"
#include "engine/tasks/background.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "event_listener.h"
#include "lobby.h"
#include "net/network_screen.h"
#include "ui/panels/panel.h"

namespace {

// Logs a player in, then runs textual commands against the data modules and prints whatever
// follows. Boost.Describe supplies the names and pointers of the modules' members: RunCommand
// compares a command's first word with these names, and CallMember and Call convert the other
// words to the parameter types of the chosen function. Results of asynchronous requests, events
// and panels arrive while the lobby runs, so Net lets it run after each command. The output from
// the login on goes through Print, which keeps lines of different threads apart.
const char* NetUsage =
    R"(./dev net                            lists the data modules and their requests
./dev net shopDatas                  prints the state of a module after the login
./dev net "shopDatas.ReqAllShop" "shopDatas.ReqBuyShopGood 7 1" ...
                                     sends requests, one after the other, and prints the
                                     notifications, events and panels that follow
  http://ADDRESS                     uses a running server (./dev server); default: its own
  --account FILE                     uses a copy of a player's saved account, such as
                                     ~/.local/share/plumora/account_100001.json
  --faults FAULTS                    simulates faults of its own server, such as
                                     "code 102 for BuyShopGoodReq"; ./dev server --help lists them
  --seconds N                        waits this long for further notifications
)";

// Uses a lock, because the server logs on its own thread.
void Print(const std::string& text) {
    // Static, so that all callers on all threads share the same lock.
    static std::mutex mutex;
    const std::lock_guard lock(mutex);
    fmt::print("{}\n", text);
    // Shows each line at once, even when the output goes to a pipe or a file.
    std::fflush(stdout);
}

// Prints what the game would show the player about the network.
class PrintingNetworkScreen : public NetworkScreen {
    void OpenReqMask() override { Print("  screen   the waiting screen opens"); }
    void CloseReqMask() override { Print("  screen   the waiting screen closes"); }
    void ShowTip(const std::string& text) override { Print("  screen   " + text); }
    void LogoutGameServer(const std::string& reason) override {
        Print("  screen   the player is logged out: " + reason);
    }
};

// False for member functions and also for static ones, whose described pointers are plain function
// pointers. Both therefore count as requests.
template <class Member>
constexpr bool IsField = std::is_member_object_pointer_v<Member>;

// Calls the function once per public field of PlayerDatas. Each module has its own type, so the
// callback must be generic.
template <class Function>
void ForEachModule(Function&& function) {
    using namespace boost::describe;
    // Dereferences each field without a null check, so the modules must exist before this runs.
    boost::mp11::mp_for_each<describe_members<PlayerDatas, mod_public>>(
        [&](auto field) { function(std::string(field.name), *(Datas().*field.pointer)); });
}
// Uses the module only to deduce its type. The callback gets pointers to members, and must apply
// them to an object itself.
template <class Module, class Function>
void ForEachMember(const Module&, Function&& function) {
    using namespace boost::describe;
    boost::mp11::mp_for_each<describe_members<Module, mod_public | mod_any_member>>(
        [&](auto member) { function(member.name, member.pointer); });
}

void ListModules() {
    ForEachModule([](const std::string& name, const auto& module) {
        std::string requests;
        ForEachMember(module, [&](const char* request, auto pointer) {
            if (!IsField<decltype(pointer)>) requests += std::string(" ") + request;
        });
        fmt::print("{:18}{}\n", name, requests);
    });
}

template <class Module>
void PrintModule(const Module& module) {
    // The check must happen at compile time, because a pointer to a function yields no value that
    // could be printed.
    ForEachMember(module, [&](const char* name, auto pointer) {
        if constexpr (IsField<decltype(pointer)>)
            Print(fmt::format("  {} = {}", name, dev::ToText(module.*pointer)));
    });
}

// Takes the task by value, so that it lives in the coroutine until the answer arrives. A request
// that fails with a runtime_error prints its message as the result.
template <class T>
engine::Task<> PrintResultOf(engine::Task<T> waiting) {
    try {
        Print("  result   " + dev::ToText(co_await waiting));
    } catch (const std::runtime_error& error) {
        Print(std::string("  result   ") + error.what());
    }
}
template <class T>
void PrintResult(T result) {
    Print("  result   " + dev::ToText(result));
}
// Chosen over the general overload when a request returns a task. Returns at once; the result is
// printed later, while the lobby runs.
template <class T>
void PrintResult(engine::Task<T> result) {
    engine::Detach(PrintResultOf(std::move(result)), "the request");
}

// Converts the words to the arguments of a function, and calls it. Returns an error message if the
// words do not match the parameters.
template <class Result, class... Args, class Function>
std::string Call(std::span<const std::string> words, Function&& function) {
    dev::ArgumentReader reader(words, [](const std::string& text) { Print("  result   " + text); });
    // Holds the arguments by value, because a parameter such as const std::string& needs a string
    // that exists during the call.
    std::tuple<std::remove_cvref_t<Args>...> arguments;
    // The comma fold reads from left to right, so the first word goes to the first parameter.
    std::apply([&](auto&... argument) { (reader.Take(argument), ...); }, arguments);
    // Checked before the call, so that nothing is sent when the words don't fit.
    if (!reader.IsComplete())
        return "wrong arguments; it takes" +
               (reader.Parameters().empty() ? " none" : reader.Parameters());
    // A void function leaves nothing to pass to PrintResult.
    if constexpr (std::is_void_v<Result>)
        std::apply(function, arguments);
    else
        PrintResult(std::apply(function, arguments));
    return "";
}
// Deduces the parameter types from the method's pointer. Class may be a base of Module, when the
// method is inherited.
template <class Module, class Class, class Result, class... Args>
std::string CallMember(Module& module, Result (Class::*method)(Args...),
                       std::span<const std::string> words) {
    return Call<Result, Args...>(
        words, [&](auto&... arguments) -> Result { return (module.*method)(arguments...); });
}
// A const method has a different pointer type, which the overload above doesn't accept.
template <class Module, class Class, class Result, class... Args>
std::string CallMember(Module& module, Result (Class::*method)(Args...) const,
                       std::span<const std::string> words) {
    return Call<Result, Args...>(
        words, [&](auto&... arguments) -> Result { return (module.*method)(arguments...); });
}
// For static functions, which need no module object.
template <class Module, class Result, class... Args>
std::string CallMember(Module&, Result (*function)(Args...), std::span<const std::string> words) {
    return Call<Result, Args...>(
        words, [&](auto&... arguments) -> Result { return function(arguments...); });
}

std::vector<std::string> Split(const std::string& text) {
    std::vector<std::string> words;
    // Several spaces in a row yield empty parts, which are dropped. There is no quoting, so an
    // argument can't contain a space.
    for (const auto word : std::views::split(text, ' '))
        if (!word.empty()) words.emplace_back(word.begin(), word.end());
    return words;
}

// Runs a command such as "shopDatas" or "shopDatas.ReqBuyShopGood 7 1". Returns an error message,
// empty on success.
std::string RunCommand(const std::string& command) {
    const std::vector<std::string> words = Split(command);
    // Stands until a module or request matches; a successful match replaces it with an empty
    // string.
    std::string error = "unknown module or request";
    if (words.empty()) return error;
    ForEachModule([&](const std::string& name, auto& module) {
        if (words[0] == name) {
            PrintModule(module);
            error = "";
        }
        ForEachMember(module, [&](const char* request, auto pointer) {
            // For "shopDatas.ReqBuyShopGood 7 1", the first word selects the request and "7" and
            // "1" become its arguments. The compile-time check keeps fields away from CallMember,
            // which accepts only functions.
            if constexpr (!IsField<decltype(pointer)>)
                if (words[0] == name + "." + request)
                    error = CallMember(module, pointer, std::span(words).subspan(1));
        });
    });
    return error;
}

int Net(const std::vector<std::string>& arguments) {
    double seconds = 0;
    dev::Lobby::Options options{
        .log = [](const std::string& line) { Print("  server   " + line); }};
    std::string faults;
    std::vector<std::string> commands;
    std::string error = dev::ReadOptions(
        arguments,
        {{"--seconds", &seconds}, {"--account", &options.account}, {"--faults", &faults}},
        &commands);
    if (!error.empty()) return dev::PrintUsage(error, NetUsage);
    engine::Engine engine;
    engine::Log::SetTerminalLevel(engine::LogLevel::Error);
    // Looks at all arguments, not just the commands: with an option alone, such as --seconds 10,
    // the command still logs in and listens.
    if (arguments.empty()) {
        Datas().Init();
        ListModules();
        return 0;
    }
    if (commands.size() > 0 && commands[0].starts_with("http")) {
        options.server = commands[0];
        commands.erase(commands.begin());
        // With only an address, keeps listening until the user stops the command.
        if (commands.empty() && seconds == 0) seconds = std::numeric_limits<double>::max();
    }
    engine::FinishWorkEveryFrame(true);
    // Set before the lobby is created, so that the waiting screens and messages of the login are
    // printed too.
    NetworkScreen::Use(&engine.Part<PrintingNetworkScreen>());
    const auto calls =
        Panels::Called().Add([](const std::string& call) { Print("  panel    " + call); });
    // Prints the UI's log lines as panel output, except those that contain "::".
    const auto uiLog = engine::Log::Listen([](const engine::LogLine& line) {
        if (line.tag == "UI" && line.text.find("::") == line.text.npos)
            Print("  panel    " + std::string(line.text));
    });
    dev::Lobby lobby(options);
    // Starts before the wait for the login, so that the events of the login appear as well.
    const auto events = dev::ListenToEvents(
        Events(), [](const std::string& event) { Print("  event    " + event); });
    if (!lobby.WaitForLogin()) return 1;
    dev::Lobby::Run(0.3);  // the server sends notifications after the login
    // Comes after the login, which therefore runs without the simulated faults.
    error = lobby.SimulateFaults(faults);
    if (!error.empty()) {
        fmt::print(stderr, "{}\n", error);
        return 2;
    }
    for (const std::string& command : commands) {
        Print("\n" + command);
        error = RunCommand(command);
        // Stops at the first command that doesn't match. The commands before it have already been
        // sent.
        if (!error.empty()) return dev::PrintUsage(command + ": " + error, NetUsage);
        // Gives the answer time to arrive, so that it is printed below its own command and not
        // below the next one.
        dev::Lobby::Run(0.5);
    }
    dev::Lobby::Run(seconds);
    return 0;
}
DEV_COMMAND("net", "[\"MODULE.REQUEST ...\"]: sends requests and prints what follows", Net);

}  // namespace
