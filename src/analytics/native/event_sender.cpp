#include "analytics/native/event_sender.h"

#include <openssl/rand.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "analytics/preset_property.h"
#include "analytics/signed_request.h"
#include "engine/files/files.h"
#include "engine/files/records.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"

using engine::Clock;
using engine::Log;

namespace analytics {
namespace {

// Events that were sent are only removed from the file when there are this many of them, because
// the whole file must be written again for this. After a crash, these events may be sent twice; the
// analytics service ignores the second one.
constexpr std::size_t MaxSentLines = 1000;

std::string NewId() {
    unsigned char bytes[16];
    RAND_bytes(bytes, sizeof bytes);
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

// Returns whether the server has rejected the events themselves, so that sending them again makes
// no sense. After other errors, such as a wrong key, they are sent again.
bool IsRejectedPermanently(const engine::HttpResponse& response) {
    return response.status == 400 || response.status == 413 || response.status == 422;
}

}  // namespace

void EventSender::Open(Access access) {
    access_ = std::move(access);
    if (!path_.empty()) return;
    path_ = fmt::format("{}/analytics/{}.jsonl", engine::GetFolders().player, name_);
    std::error_code ignored;
    if (std::filesystem::exists(path_, ignored)) {
        std::ifstream file(path_);
        // Ignores invalid lines, because a crash can leave an incomplete line in the file.
        for (std::string line; std::getline(file, line);)
            if (nlohmann::json::accept(line)) waiting_.push_back(std::move(line));
    }
    DropOldest();
    Save();
    nextBatch_ = Clock::RealTime() + interval_ * 0.001;
    engine::During(engine::Phase::Tasks).Add(GetLife(), [this] { OnFrame(); });
    AppGlobalEventsListener::OnEnterBackground().Add(GetLife(), [this] { Flush(); });
}

void EventSender::Add(engine::Json message) {
    if (path_.empty() || status == TovikDBReportStatus::StopCollect) return;
    message["#log_id"] = NewId();
    message["#time"] = PresetProperty::CurrentTimeIntervalSince1970();
    waiting_.push_back(engine::JsonText(message));
    if (logsEvents) Log::Info("Analytics", "{}", waiting_.back());
    std::ofstream(path_, std::ios::app) << waiting_.back() << '\n';
    ++written_;
    DropOldest();
    if (type == TovikDBReportType::Now) Flush();
}

void EventSender::Flush() {
    isFlushing_ = true;
}

void EventSender::SetInterval(int milliseconds) {
    interval_ = std::clamp(milliseconds, 1000, 60000);
}
void EventSender::SetLimit(int events) {
    limit_ = std::clamp<std::size_t>(std::max(events, 1), 1, MaxBatch);
}

void EventSender::OnFrame() {
    if (isSending_ || waiting_.empty() || status != TovikDBReportStatus::Default) return;
    const bool isDue = Clock::RealTime() >= nextBatch_;
    // A batch is sent when the interval has passed, or earlier if limit_ events are waiting. After
    // a failed request, the number of events does not matter, so that the server is not asked all
    // the time.
    if (isDue || isFlushing_ || (waiting_.size() >= limit_ && !isFailing_)) SendBatch();
}

void EventSender::SendBatch() {
    const std::size_t count = std::min(waiting_.size(), batch_);
    std::string body = fmt::format(R"({{"data":{},"messages":[{}]}})",
                                   engine::JsonText(PresetProperty::Current().SysProperty()),
                                   fmt::join(waiting_.begin(), waiting_.begin() + count, ","));
    isSending_ = true;
    nextBatch_ = Clock::RealTime() + interval_ * 0.001;
    engine::SendHttp(SignedRequest(access_.endPoint, "/v1/collect", access_.keyID,
                                   access_.keySecret, std::move(body)),
                     GetLife(), [this, count](const engine::HttpResponse& response) {
                         OnResponse(count, response);
                     });
}

void EventSender::OnResponse(std::size_t sent, const engine::HttpResponse& response) {
    isSending_ = false;
    const bool isRejected = IsRejectedPermanently(response);
    if (!response && !isRejected && !isFailing_)
        Log::Warning("Analytics", "Cannot send events, {} are stored: {}", waiting_.size(),
                     response.error);
    isFailing_ = !response;
    isFlushing_ &= !isFailing_ && sent < waiting_.size();
    if (isRejected && sent == 1) {
        Log::Warning("Analytics", "The server rejected an event, which was deleted: {}",
                     response.error);
        Drop(1);
    } else if (isRejected) {
        batch_ = sent / 2;  // tries smaller batches to find the event that was rejected
    } else if (response) {
        batch_ = MaxBatch;
        Drop(sent);
    }
}

void EventSender::DropOldest() {
    if (isSending_ || waiting_.size() <= MaxWaiting) return;
    Drop(waiting_.size() - MaxWaiting);
}

void EventSender::Drop(std::size_t count) {
    waiting_.erase(waiting_.begin(), waiting_.begin() + static_cast<std::ptrdiff_t>(count));
    if (waiting_.empty()) {
        // Unlike Save(), does not wait for the disk, because this often happens during a match.
        std::error_code ignored;
        std::filesystem::resize_file(path_, 0, ignored);
        written_ = 0;
    } else if (written_ >= waiting_.size() + MaxSentLines) {
        Save();
    }
}

void EventSender::Save() {
    std::string lines;
    for (const std::string& line : waiting_) lines.append(line).append("\n");
    const std::string error = engine::WriteFile(path_, lines, engine::Readers::OwnerOnly);
    if (!error.empty()) Log::Error("Analytics", "{}", error);
    written_ = waiting_.size();
}

}  // namespace analytics
