// Taps its way to a goal. On the way it does what the game asks for: it reads stories, follows
// guides, takes rewards and plays matches. For tools and tests.
//
//   UiNavigator navigator;
//   navigator.buttons = {"UITask/receiveBtn", "UIMain/btnTask"};
//   while (!UIRewardList::IsOpen()) { navigator.Update(seconds); Step(seconds); }
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "drive/swipe_player.h"
#include "engine/scene/scene_object.h"

class UiNavigator {
  public:
    // The buttons that lead to the goal, by panel and name, such as "UITask/gotoBtn". If there are
    // several, "UITask/gotoBtn 商店" means the one next to the text 商店. The navigator taps the
    // first button in this list that can be tapped, so the last step must come first.
    std::vector<std::string> buttons;
    // An entry for `buttons`: any button with a red dot. If the dot stays after two taps, the
    // navigator leaves the button alone for a while.
    static constexpr const char* RedDot = "*";
    bool isHasty = false;   // true: does not wait for stories and guides to appear
    bool isClumsy = false;  // true: plays matches like ClumsyPlayer
    Habits habits;          // how the player plays the next matches, unless isClumsy is true

    // To be called before each frame.
    void Update(double seconds);

    // Returns where to tap a button, described as in `buttons`: a point for each button with this
    // name that is on the screen and not covered. The points are sorted from top to bottom.
    static std::vector<engine::Vector2> FindButtons(const std::string& button);

    // Returns whether there is a red dot that the entry RedDot would tap.
    bool SeesRedDot() const { return FindRedDot().has_value(); }

    int Matches() const { return matches_; }
    // Returns the names of all tapped buttons, newest last.
    const std::vector<std::string>& Taps() const { return taps_; }

  private:
    struct Target {
        engine::Vector2 point;
        std::string name;
    };
    std::optional<Target> FindRedDot() const;
    bool TapFirst(const std::vector<std::string>& candidates);
    bool Tap(const std::string& button);
    void Tap(engine::Vector2 point, const std::string& name);
    void Swipe(engine::Vector2 from, engine::Vector2 distance);
    bool ScrollTo(const engine::SceneObject& node);
    bool OpenBag();
    bool GoBack();

    std::unique_ptr<SwipePlayer> player_;  // null if no match is running
    double time_ = 0, nextCheck_ = 0;
    int checksSinceTap_ = 0;  // number of checks since the last tap
    TouchScript gesture_;
    int matches_ = 0;
    std::vector<std::string> taps_;
};
