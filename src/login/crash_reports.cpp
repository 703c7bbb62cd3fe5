#include "login/crash_reports.h"

#include "engine/engine.h"
#include "engine/files/records.h"
#include "engine/net/http.h"

CrashReports& CrashReports::Instance() {
    return engine::Engine::Part<CrashReports>();
}

void CrashReports::Begin(const Options& options) {
    hasBegun_ = true;
    about_.environment = options.environment;
    about_.release = options.release;
    const std::size_t key = options.address.find("://") + 3, host = options.address.find('@');
    if (options.address.empty() || host == std::string::npos) return;
    key_ = options.address.substr(key, host - key);
    url_ = options.address.substr(0, key) + options.address.substr(host + 1);
    listening_ = engine::Log::Listen([this](const engine::LogLine& line) { Hear(line); });
}

void CrashReports::SetUser(const std::string& id, std::map<std::string, std::string> tags) {
    about_.user = id;
    about_.tags = std::move(tags);
}

void CrashReports::Hear(const engine::LogLine& line) {
    constexpr std::size_t MOST = 100;  // per run of the game
    if (line.level != engine::LogLevel::Error || told_.size() == MOST) return;
    about_.text = fmt::format("{}: {}", line.tag, line.text);
    if (!told_.insert(about_.text).second) return;
    engine::SendHttp(
        {.url = url_,
         .method = "POST",
         .headers = {{"Content-Type", "application/json"}, {"Authorization", "Bearer " + key_}},
         .body = engine::WriteRecord(about_)},
        GetLife(), [](const engine::HttpResponse&) {});
}
