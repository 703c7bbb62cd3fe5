// Sends each error that the game logs to the crash report service, together with the player's ID
// and the game's version. LoginHelper starts it after the player has accepted the agreement.
#pragma once

#include <boost/describe/class.hpp>
#include <map>
#include <set>
#include <string>

#include "engine/tasks/life.h"
#include "engine/tasks/log.h"

class CrashReports : public engine::Owner {
  public:
    struct Options {
        std::string address;  // such as https://KEY@HOST/PROJECT; empty: sends nothing
        std::string environment, release;
    };

    static CrashReports& Instance();

    void Start(const Options& options);
    bool IsStarted() const { return isStarted_; }
    void SetUser(const std::string& id, std::map<std::string, std::string> tags);

  private:
    struct Event {
        std::string environment, release, user, text;
        std::map<std::string, std::string> tags;
        BOOST_DESCRIBE_CLASS(Event, (), (environment, release, user, text, tags), (), ())
    };

    void OnLogLine(const engine::LogLine& line);

    bool isStarted_ = false;
    std::string url_, key_;
    Event event_;
    std::set<std::string> sentErrors_;  // each error is sent only once
    engine::Subscription logSubscription_;
};
