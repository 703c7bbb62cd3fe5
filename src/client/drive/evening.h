// A new player's first evening, stop by stop: where he goes, and what is true when he is there. For
// tools and tests.
//
//   Evening evening(FirstEvening());
//   for (; !evening.IsOver(); Step(seconds))
//       if (evening.Move(seconds)) Tell(evening.Reached());
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "client/drive/visitor.h"

struct EveningStop {
    std::string name;              // what is true when he is there
    std::vector<std::string> way;  // Visitor::way
    std::function<bool()> isThere;
    bool isPassedBy = false;  // nothing to tell of; when he is there already, he does not even stop
};

std::vector<EveningStop> FirstEvening();
// What nobody comes to on his first one: a friend has the phone afterwards. Whoever runs it sees to
// it that he has got far enough.
std::vector<EveningStop> LaterEvening();
// What the player has by now, in a line.
std::string Possessions();

class Evening {
  public:
    explicit Evening(std::vector<EveningStop> stops) : stops_(std::move(stops)) {}

    // Before each frame. True in the moment when a stop has been reached, and is seen at its best.
    bool Move(double seconds);

    // The one reached last, after how many matches, and the one that he is on the way to.
    const EveningStop& Reached() const { return stops_.at(next_ - 1); }
    int Tries() const { return tries_; }
    const EveningStop& Next() const { return stops_.at(next_); }
    bool IsOver() const { return next_ == stops_.size(); }
    // It takes him too long, in time or in matches.
    bool IsStuck() const;
    double Time() const { return time_; }
    const Visitor& Finger() const { return finger_; }

  private:
    std::vector<EveningStop> stops_;
    std::size_t next_ = 0;
    Visitor finger_;
    double time_ = 0, idle_ = 0, thereSince_ = -1;
    int matchesBefore_ = 0, tries_ = 0;
};
