// Finds faults on the screen while the game is played automatically: panels and hints that appear
// by themselves must not overlap, and must stay long enough to be read. All texts must fit into
// their nodes. Looks only at the nodes on the screen, not at the state of the game. For tools and
// tests.
//
//   ScreenMonitor monitor;
//   ...                 // the game is played
//   monitor.Faults();   // what went wrong, and when
#pragma once

#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/math.h"
#include "engine/tasks/life.h"

class ScreenMonitor {
  public:
    struct Fault {
        std::string what;  // such as "UIStory opened while UIRewardAnimate was still shown"
        std::string time;  // game time in minutes and seconds, such as "12:31"

        std::string ToString() const { return what + " (" + time + ")"; }
    };

    ScreenMonitor();

    // Returns each fault once, with the time when it first occurred.
    const std::vector<Fault>& Faults() const { return faults_; }

    // The visible content of a part of the UI.
    struct Content {
        double ReadingTime() const { return 0.3 + 0.1 * characters; }
        bool IsCoveredBy(const Content& other) const;
        bool Overlaps(const Content& other) const;  // compares the opaque areas

        bool isVisible = false, isPressable = false, fillsScreen = false;
        int characters = 0;
        std::vector<engine::Rect> texts;     // areas of texts, except those in lists
        std::vector<engine::Rect> surfaces;  // opaque areas, which hide what is behind them
    };

  private:
    // Something that the player has to notice: a view, or a part of one, such as a banner.
    struct Item {
        bool IsRequested() const { return requestedAt >= 0; }
        bool WasReadBy(double time) const { return time - openedAt >= content.ReadingTime(); }

        double openedAt = 0, seenAt = 0;
        double requestedAt = -1;  // when the player requested it; -1: it appeared by itself
        int sortingOrder = 0;
        bool isPage = false;  // a page that fills the screen, not a banner or a hint
        // True for items that don't close by themselves. Once the player has read such an item,
        // another one may cover it.
        bool stays = false;
        Content content;
    };

    void Check();
    void Update(const std::string& name, Item current);
    void RemoveClosed();
    void FindOverlaps();
    bool Hides(const Item& later, const Item& earlier) const;
    void AddFault(std::string what);

    std::map<std::string, Item> items_;  // by name
    // The names of two items that overlap -> when this began.
    std::map<std::pair<std::string, std::string>, double> overlaps_;
    double now_ = 0, lastTouch_ = -1;
    double lastTap_ = -1;                    // time of the last touch on a button; -1: none
    std::string lastTappedView_;             // the view that was tapped last
    std::set<std::string> unreadableTexts_;  // the nodes of texts that were already reported
    std::vector<Fault> faults_;
    engine::Owner owner_;
};
