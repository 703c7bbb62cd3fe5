// Visits to the pages of the lobby, as automatic players make them between matches.
//
//   PageVisitor visitor(navigator, [&] { game.Step(PageVisitor::Frame); return !isQuitting; });
//   if (visitor.Make(visit)) fmt::print("{}\n", visitor.CompareWithNewPage(visit));
#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "drive/panel_content.h"
#include "drive/ui_navigator.h"
#include "ui/framework/ui_view.h"

namespace dev {

// Both lists contain buttons that are tapped one after another, and are described in
// UiNavigator::buttons.
struct Visit {
    std::vector<std::string> way;      // from the home page to a panel
    std::vector<std::string> actions;  // the first button is on this panel
};
extern const std::vector<Visit> Visits;

class PageVisitor {
  public:
    static constexpr double Frame = 1 / 20.0;  // in seconds

    // runFrame: runs the game for one frame, and returns false as soon as the player quits.
    PageVisitor(UiNavigator& navigator, std::function<bool()> runFrame)
        : navigator_(navigator), runFrame_(std::move(runFrame)) {}

    // Opens the page and taps the buttons there. Returns false if one of them can't be tapped, if
    // the player quits, or if a match begins.
    bool Make(const Visit& visit);
    // To be called after Make() has returned true. Opens the page anew, and describes what it then
    // shows differently. Returns an empty string if there is no difference.
    std::string CompareWithNewPage(const Visit& visit);

  private:
    void RunFrame() { hasQuit_ = !runFrame_(); }
    bool PlayUntil(const std::function<bool()>& isDone, double seconds);
    bool Tap(const std::vector<std::string>& buttons);
    bool Reopen(const Visit& visit);
    PanelContent Read(const std::string& panel, std::set<std::string>& unsteady);

    UiNavigator& navigator_;
    const std::function<bool()> runFrame_;
    bool hasQuit_ = false;
    engine::Ref<UIView> page_;  // the page of the current visit
};

}  // namespace dev
