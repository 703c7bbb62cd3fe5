// Tells the maker what goes wrong on the devices of players who have agreed to that: each error of
// the log, with who had it and in which build, but nothing of what he did before.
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
        std::string address;  // https://KEY@HOST/PROJECT; empty: nobody is told
        std::string environment, release;
    };

    static CrashReports& Instance();

    void Begin(const Options& options);
    bool HasBegun() const { return hasBegun_; }
    void SetUser(const std::string& id, std::map<std::string, std::string> tags);

  private:
    struct Event {
        std::string environment, release, user, text;
        std::map<std::string, std::string> tags;
        BOOST_DESCRIBE_CLASS(Event, (), (environment, release, user, text, tags), (), ())
    };

    void Hear(const engine::LogLine& line);

    bool hasBegun_ = false;
    std::string url_, key_;
    Event about_;
    std::set<std::string> told_;  // each once, however often it comes
    engine::Subscription listening_;
};
