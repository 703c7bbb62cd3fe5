// Brings events to the maker's service. They wait in a file, so that none is lost while there is no
// link or over a restart, and go out in batches; each has an id by which the service drops what it
// gets twice. What the service refuses for good is dropped, and so are the oldest when too many
// wait.
#pragma once

#include <deque>
#include <string>

#include "analytics/config.h"
#include "engine/files/json.h"
#include "engine/net/http.h"

namespace analytics {

class EventSender : public engine::Owner {
  public:
    static constexpr int MOST_WAITING = 10'000;

    // The name tells its file from those of other senders.
    explicit EventSender(std::string name = "events") : name_(std::move(name)) {}

    // Nothing is kept or sent before this: the player has to agree first.
    struct Access {
        std::string keyID;
        std::string keySecret;
        std::string endPoint;
    };
    void Open(Access access);

    // As it will arrive, but for its id and time.
    void Add(engine::Json message);
    void Flush();

    int Waiting() const { return static_cast<int>(waiting_.size()); }
    void SetInterval(int milliseconds);
    void SetLimit(int events);

    TovikDBReportStatus status = TovikDBReportStatus::Default;
    TovikDBReportType type = TovikDBReportType::Delay;
    bool isLoud = false;  // logs each event

  private:
    static constexpr std::size_t MAX_BATCH = 50;

    void OnFrame();
    void SendBatch();
    void OnAnswer(std::size_t sent, const engine::HttpResponse& response);
    void DropOldest();
    void Drop(std::size_t count);
    void Save();

    std::string name_;
    Access access_;
    std::string path_;  // once it is open
    std::deque<std::string> waiting_;
    std::size_t written_ = 0;  // lines in the file
    int interval_ = 15000;     // milliseconds
    std::size_t limit_ = 20;   // so many do not wait for the interval
    std::size_t batch_ = MAX_BATCH;
    double nextBatch_ = 0;
    bool isSending_ = false;
    bool isFailing_ = false;
    bool isFlushing_ = false;
};

}  // namespace analytics
