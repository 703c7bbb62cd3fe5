#include "sdk/core/logger.h"

#include <unistd.h>

#include "engine/engine.h"
#include "sdk/core/platform_kit.h"
#include "sdk/core/tovik_initializer.h"

namespace sdk {
namespace {

struct Loggers {
    std::map<std::string, std::unique_ptr<Logger>, std::less<>> byTag;
};

}  // namespace

Logger& Logger::Of(std::string_view tag) {
    auto& loggers = engine::Engine::Part<Loggers>().byTag;
    const auto found = loggers.find(tag);
    if (found != loggers.end()) return *found->second;
    std::unique_ptr<Logger> logger(new Logger(std::string(tag), TovikInitializer::DebugLogAll()));
    return *loggers.emplace(tag, std::move(logger)).first->second;
}

void Logger::SetEnable(bool enable) {
    enable_ = enable;
    OnLogEnableChanged.Call(enable);
}

void Logger::Write(engine::LogLevel level, const std::string& text) const {
    NativePlatformKit::Service().WriteLog(level, tag_, text);
}

void Logger::WriteNetwork(const std::string& text) const {
    Write(engine::LogLevel::Info, fmt::format("<Network>-<thread={}> {}", gettid(), text));
}

}  // namespace sdk
