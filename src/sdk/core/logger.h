// The log of the SDK. Each module has its own logger, which can be disabled separately:
//
//   Logger::Of("[ TovikAccount ]").Info("登录成功 - {}", id);
//
// A disabled logger still logs errors. Never log tokens, codes, passwords or personal data.
#pragma once

#include <fmt/format.h>

#include <string>
#include <string_view>

#include "engine/tasks/life.h"
#include "engine/tasks/log.h"

namespace sdk {

class Logger {
  public:
    // Returns the logger with this tag. Creates it at the first call, enabled if
    // TovikInitializer::DebugLogAll() is true.
    static Logger& Of(std::string_view tag);
    static Logger& Core() { return Of("[ TovikCore ]"); }

    template <class... Args>
    void Info(fmt::format_string<Args...> text, Args&&... args) {
        if (enable_) Write(engine::LogLevel::Info, fmt::format(text, std::forward<Args>(args)...));
    }
    template <class... Args>
    void Warning(fmt::format_string<Args...> text, Args&&... args) {
        if (enable_)
            Write(engine::LogLevel::Warning, fmt::format(text, std::forward<Args>(args)...));
    }
    template <class... Args>
    void Error(fmt::format_string<Args...> text, Args&&... args) {
        Write(engine::LogLevel::Error, fmt::format(text, std::forward<Args>(args)...));
    }
    template <class... Args>
    void Network(fmt::format_string<Args...> text, Args&&... args) {
        if (enable_) WriteNetwork(fmt::format(text, std::forward<Args>(args)...));
    }

    bool Enable() const { return enable_; }
    void SetEnable(bool enable);
    engine::Signal<bool> OnLogEnableChanged;

  private:
    explicit Logger(std::string tag, bool enable) : tag_(std::move(tag)), enable_(enable) {}
    void Write(engine::LogLevel level, const std::string& text) const;
    void WriteNetwork(const std::string& text) const;

    std::string tag_;
    bool enable_;
};

}  // namespace sdk
