// Checks that the player can follow what happens on the screen: things that appear by themselves
// must come one at a time and stay long enough to be read. It sees only the screen, not the state
// of the game. For tools and tests.
//
//   ScreenMonitor monitor;
//   ...                 // the game is played
//   monitor.Faults();   // none as long as all is well
#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/math.h"
#include "engine/tasks/life.h"

class ScreenMonitor {
  public:
    struct Fault {
        std::string what;  // "UIStory came while UIRewardAnimate was there"
        std::string time;  // "12:31", minutes and seconds of game time

        std::string ToString() const { return what + " (" + time + ")"; }
    };

    ScreenMonitor();

    // Returns each fault once, with the time when it first occurred.
    const std::vector<Fault>& Faults() const { return faults_; }

    // The visible content of a part of the UI.
    struct Sight {
        double ReadingTime() const { return 0.3 + 0.1 * letters; }
        bool IsCoveredBy(const Sight& other) const;

        bool isSeen = false, isPressable = false, fillsScreen = false;
        int letters = 0;
        std::vector<engine::Rect> texts;     // except in lists, which can be read later
        std::vector<engine::Rect> surfaces;  // that hide what is behind them
    };

  private:
    struct Thing {
        bool IsAsked() const { return askedAt >= 0; }
        bool WasRead(double then) const { return then - since >= sight.ReadingTime(); }

        double since = 0, until = 0;
        double askedAt = -1;  // when the player requested it; -1: it appeared by itself
        int front = 0;
        bool isPage = false, stays = false;
        Sight sight;
    };

    void Look();
    void See(const std::string& name, Thing seen);
    void Miss();
    void Compare();
    bool Hides(const Thing& later, const Thing& earlier) const;
    void Tell(std::string what);

    std::map<std::string, Thing> things_;                             // by name
    std::map<std::pair<std::string, std::string>, double> together_;  // since when
    double now_ = 0, touchedAt_ = -1;
    double tappedAt_ = -1;  // the last tap that has had no result yet; -1: none
    std::string used_;      // the view that was tapped last
    std::vector<Fault> faults_;
    engine::Owner life_;
};
