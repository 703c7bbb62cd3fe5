/*
 * Formats log lines for the terminal and passes them to listeners, after removing the hidden
 * secret from the text. Any thread may write, so the level is atomic and a mutex guards the
 * secret. The listeners have no lock and are therefore called on the main thread only.
 */
#include "engine/tasks/log.h"

#include <atomic>
#include <boost/algorithm/string/erase.hpp>
#include <cstdio>
#include <mutex>
#include <thread>

namespace engine {
namespace {

std::atomic<LogLevel> terminalLevel = LogLevel::Info;
// Set while the program's static variables are initialized, which happens on the main thread.
const std::thread::id mainThread = std::this_thread::get_id();

std::mutex secretMutex;
std::string hiddenSecret;

std::string WithoutSecret(std::string_view text) {
    const std::lock_guard lock(secretMutex);
    return boost::erase_all_copy(std::string(text), hiddenSecret);
}

Signal<const LogLine&>& LogListeners() {
    static Signal<const LogLine&> listeners;
    return listeners;
}

const char* Name(LogLevel level) {
    switch (level) {
        case LogLevel::Info:
            return "info";
        case LogLevel::Warning:
            return "warning";
        case LogLevel::Error:
            return "error";
    }
    return "";
}

}  // namespace

void Log::Write(LogLevel level, std::string_view tag, std::string_view line) {
    const std::string text = WithoutSecret(line);
    // Unlike fmt::print(), fputs() does not throw if the terminal was closed.
    if (level >= terminalLevel)
        std::fputs(fmt::format("{:<7} [{}] {}\n", Name(level), tag, text).c_str(), stderr);
    // The LogLine only refers to the tag and the text, so a listener that keeps them after the
    // call must copy them.
    if (std::this_thread::get_id() == mainThread) LogListeners().Call({level, tag, text});
}

void Log::Exception(std::string_view tag, std::string_view where) {
    try {
        // Throws the exception being handled again to find out its type. If there is none, this
        // ends the program.
        throw;
    } catch (const std::exception& exception) {
        Error(tag, "{}: {}", where, exception.what());
    } catch (...) {
        Error(tag, "{}: unknown exception", where);
    }
}

Subscription Log::Listen(std::function<void(const LogLine&)> listener) {
    return LogListeners().Add(std::move(listener));
}

void Log::SetTerminalLevel(LogLevel lowest) {
    terminalLevel = lowest;
}

void Log::Hide(std::string secret) {
    const std::lock_guard lock(secretMutex);
    hiddenSecret = std::move(secret);
}

}  // namespace engine
