// Sends events to the analytics service in batches. Until then they are stored in a file, so that
// none is lost without a connection or when the game is closed. Each event has an ID, by which the
// service ignores duplicates. Events that the service permanently rejects are dropped. So are the
// oldest ones if more than MAX_WAITING are stored.
#pragma once

#include <deque>
#include <string>

#include "analytics/config.h"
#include "engine/files/json.h"
#include "engine/net/http.h"

namespace analytics {

class EventSender : public engine::Owner {
  public:
    static constexpr int MAX_WAITING = 10'000;

    // Takes the name of the file. Each sender needs its own.
    explicit EventSender(std::string name = "events") : name_(std::move(name)) {}

    struct Access {
        std::string keyID;
        std::string keySecret;
        std::string endPoint;
    };
    // Starts storing and sending. Events before this are dropped, because the player has not
    // accepted the agreement yet.
    void Open(Access access);

    // Stores a message, with an ID and the time added.
    void Add(engine::Json message);
    void Flush();

    int Waiting() const { return static_cast<int>(waiting_.size()); }
    void SetInterval(int milliseconds);
    void SetLimit(int events);

    TovikDBReportStatus status = TovikDBReportStatus::Default;
    TovikDBReportType type = TovikDBReportType::Delay;
    bool logsEvents = false;  // logs each event

  private:
    static constexpr std::size_t MAX_BATCH = 50;

    void OnFrame();
    void SendBatch();
    void OnResponse(std::size_t sent, const engine::HttpResponse& response);
    void DropOldest();
    void Drop(std::size_t count);
    void Save();

    std::string name_;
    Access access_;
    std::string path_;  // empty until Open()
    std::deque<std::string> waiting_;
    std::size_t written_ = 0;  // lines in the file
    int interval_ = 15000;     // milliseconds
    std::size_t limit_ = 20;   // this many events are sent without waiting for the interval
    std::size_t batch_ = MAX_BATCH;
    double nextBatch_ = 0;
    bool isSending_ = false;
    bool isFailing_ = false;
    bool isFlushing_ = false;
};

}  // namespace analytics
