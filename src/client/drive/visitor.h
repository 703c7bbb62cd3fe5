// A finger with a goal: taps what leads there, and does on the way what the game asks of it, such
// as hearing stories, following guides, taking rewards and playing matches. For tools and tests.
//
//   Visitor finger;
//   finger.way = {"UITask/taskBtn", "UIMain/btnTask"};
//   while (!UIRewardList::IsOpen()) { finger.Move(seconds); Step(seconds); }
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/drive/finger_player.h"
#include "engine/scene/scene_object.h"

class Visitor {
  public:
    // Buttons by their panel and name: "UITask/gotoBtn", "UITask/gotoBtn 商店" for the one beside
    // that word. The first that a finger can reach is tapped, so the last step of the way comes
    // first.
    std::vector<std::string> way;
    bool isHasty = false;  // goes on before the game has said what it wants to

    // Before each frame.
    void Move(double seconds);

    int Matches() const { return matches_; }
    // Newest last.
    const std::vector<std::string>& Taps() const { return taps_; }

  private:
    bool TapFirst(const std::vector<std::string>& buttons);
    bool Tap(const std::string& button);
    void Tap(engine::Vector2 point, const std::string& name);
    void Swipe(engine::Vector2 from, engine::Vector2 way);
    bool ScrollTo(const engine::SceneObject& node);
    bool OpenBag();
    bool GoBack();

    std::optional<FingerPlayer> player_;  // during a match
    double time_ = 0, nextLook_ = 0;
    int looks_ = 0;  // in vain
    FingerScript gesture_;
    int matches_ = 0;
    std::vector<std::string> taps_;
};
