/*
 * Keeps one event whose environment, release, user and tags are filled in ahead of time, and
 * listens to the log. Each new error only replaces the event's text before it is sent.
 */
#include "login/crash_reports.h"

#include "engine/engine.h"
#include "engine/files/records.h"
#include "engine/net/http.h"

CrashReports& CrashReports::Instance() {
    return engine::Engine::Part<CrashReports>();
}

void CrashReports::Start(const Options& options) {
    isStarted_ = true;
    event_.environment = options.environment;
    event_.release = options.release;
    const std::size_t key = options.address.find("://") + 3, host = options.address.find('@');
    if (options.address.empty() || host == std::string::npos) return;
    key_ = options.address.substr(key, host - key);
    url_ = options.address.substr(0, key) + options.address.substr(host + 1);
    logSubscription_ =
        engine::Log::Listen([this](const engine::LogLine& line) { OnLogLine(line); });
}

void CrashReports::SetUser(const std::string& id, std::map<std::string, std::string> tags) {
    event_.user = id;
    event_.tags = std::move(tags);
}

void CrashReports::OnLogLine(const engine::LogLine& line) {
    constexpr std::size_t MaxReports = 100;  // sends no more than this until the next start
    if (line.level != engine::LogLevel::Error || sentErrors_.size() == MaxReports) return;
    event_.text = fmt::format("{}: {}", line.tag, line.text);
    // The text is stored before it is sent and the response is ignored, so a report that fails is
    // not repeated.
    if (!sentErrors_.insert(event_.text).second) return;
    engine::SendHttp(
        {.url = url_,
         .method = "POST",
         .headers = {{"Content-Type", "application/json"}, {"Authorization", "Bearer " + key_}},
         .body = engine::WriteRecord(event_)},
        GetLife(), [](const engine::HttpResponse&) {});
}
