// Plays a new player's first evening: a list of stops, each with the buttons that lead there, and
// the condition that tells when it has been reached. For tools and tests.
//
//   GameTour tour(NewPlayerTour());
//   for (; !tour.IsOver(); Step(seconds))
//       if (tour.Update(seconds)) Print(tour.Reached().name);
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "drive/ui_navigator.h"

struct TourStop {
    std::string name;                  // what has been reached, for reports
    std::vector<std::string> buttons;  // see UiNavigator::buttons
    std::function<bool()> isReached;
    bool isOptional = false;  // true: not reported, and skipped if already reached
};

std::vector<TourStop> NewPlayerTour();
// Returns the stops at which the player buys all upgrades that are possible.
std::vector<TourStop> UpgradeStops();
// Returns the stops of a second tour: another player logs in on the same phone and visits pages
// that are still locked for new players. The caller has to give this player enough progress on the
// server.
std::vector<TourStop> AdvancedPlayerTour();
// Returns a line with the player's progress, coins and the like.
std::string DescribePlayer();

class GameTour {
  public:
    explicit GameTour(std::vector<TourStop> stops) : stops_(std::move(stops)) {}

    // To be called before each frame. Returns true when a stop has been reached, after a short wait
    // for the animations of its page.
    bool Update(double seconds);

    // Returns the last stop that was reached.
    const TourStop& Reached() const { return stops_.at(next_ - 1); }
    int Tries() const { return tries_; }  // number of matches before the last stop was reached
    const TourStop& Next() const { return stops_.at(next_); }
    bool IsOver() const { return next_ == stops_.size(); }
    // Returns whether the next stop takes too much time or too many matches.
    bool IsStuck() const;
    double Time() const { return time_; }
    const UiNavigator& Navigator() const { return navigator_; }
    // Sets how the player plays the next matches.
    void SetHabits(const Habits& habits) { navigator_.habits = habits; }

  private:
    std::vector<TourStop> stops_;
    std::size_t next_ = 0;
    UiNavigator navigator_;
    double time_ = 0, idle_ = 0, reachedAt_ = -1;
    int matchesBefore_ = 0, tries_ = 0;
};
