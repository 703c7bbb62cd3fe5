// Sends events to the analytics service in batches. Until an event has been sent, it is stored in a
// file, so that it is not lost if the connection fails or the game is closed. Each event has an ID;
// if the service receives an event twice, it ignores the second one.
//
// Deletes events that the service rejects, and the oldest events if more than MaxWaiting are
// stored.
#pragma once

#include <deque>
#include <string>

#include "analytics/config.h"
#include "engine/files/json.h"
#include "engine/net/http.h"

namespace analytics {

class EventSender : public engine::Owner {
  public:
    static constexpr int MaxWaiting = 10'000;

    // `name` is the name of the file, without extension. Each sender needs its own file.
    explicit EventSender(std::string name = "events") : name_(std::move(name)) {}

    struct Access {
        std::string keyID;
        std::string keySecret;
        std::string endPoint;
    };
    // Starts to store and send events. Called when the player has accepted the agreement. Events
    // that were added earlier are ignored.
    void Open(Access access);

    // Adds an ID and the current time to an event, and stores it.
    void Add(engine::Json message);
    // Sends all stored events soon, without waiting for the interval.
    void Flush();

    // Returns the number of events that have not been sent yet.
    int Waiting() const { return static_cast<int>(waiting_.size()); }
    void SetInterval(int milliseconds);
    void SetLimit(int events);

    TovikDBReportStatus status = TovikDBReportStatus::Default;
    TovikDBReportType type = TovikDBReportType::Delay;
    bool logsEvents = false;

  private:
    static constexpr std::size_t MaxBatch = 50;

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
    std::size_t written_ = 0;       // number of lines in the file
    int interval_ = 15000;          // milliseconds
    std::size_t limit_ = 20;        // if this many events are waiting, they are sent early
    std::size_t batch_ = MaxBatch;  // number of events in the next request
    double nextBatch_ = 0;          // when the next batch is due, as Clock::RealTime()
    bool isSending_ = false;
    bool isFailing_ = false;
    bool isFlushing_ = false;
};

}  // namespace analytics
