// Looks at the screen as a person does: what presents itself without having been asked for is seen
// one at a time, and long enough to be read. It knows only what is to be seen, not who waits for
// whom. For tests and tools.
//
//   Witness witness;
//   ...                 // the game is played
//   witness.Faults();   // none as long as all is well
#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/math.h"
#include "engine/tasks/life.h"

class Witness {
  public:
    struct Fault {
        std::string what;  // "UIStory came while UIRewardAnimate was there"
        std::string time;  // "12:31", of the game

        std::string ToString() const { return what + " (" + time + ")"; }
    };

    Witness();

    // Each once, when it was first so.
    const std::vector<Fault>& Faults() const { return faults_; }

    // What is to be seen of a part of the interface.
    struct Sight {
        double ReadingTime() const { return 0.3 + 0.1 * letters; }
        bool IsCoveredBy(const Sight& other) const;

        bool isSeen = false, isPressable = false, fillsScreen = false;
        int letters = 0;
        std::vector<engine::Rect> texts;     // but for those of lists, which are read at leisure
        std::vector<engine::Rect> surfaces;  // through which nobody can read
    };

  private:
    struct Thing {
        bool IsAsked() const { return askedAt >= 0; }
        bool WasRead(double then) const { return then - since >= sight.ReadingTime(); }

        double since = 0, until = 0;
        double askedAt = -1;  // when he tapped for it; below 0: it presents itself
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

    std::map<std::string, Thing> things_;                             // on the screen
    std::map<std::pair<std::string, std::string>, double> together_;  // since when
    double now_ = 0, touchedAt_ = -1;
    double tappedAt_ = -1;  // a button that nothing has answered yet; below 0: none
    std::string used_;      // in which he has last pressed something
    std::vector<Fault> faults_;
    engine::Owner life_;
};
