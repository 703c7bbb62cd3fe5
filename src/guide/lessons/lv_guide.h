// Guides of the first story levels, which teach how to play during the match. A guide listens to
// the events of the match, shows one hint at a time and pauses the match until the player has
// followed it. When the guide is destroyed, its hints close and the match continues.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/events/dispatch.h"
#include "core/utils/input_utils.h"
#include "core/utils/pause_utils.h"
#include "match/records/hit_info.h"
#include "match_view/match_hud.h"
#include "match_view/scene/rv_game_scene.h"
#include "ui/framework/turns.h"
#include "ui/panels/guide.h"

class RVGameLogic;
namespace Configs {
enum class ViceControl : int;
}

// Pauses the match and the game time while this object exists, so that the player can read a hint.
// No coach's banner covers the hint. WithInputBlocked() also blocks all input.
struct MatchHold {
    PauseUtils::Pause pause = PauseUtils::PauseMatchAndTime();
    Turns::Turn coachBanners = Turns::HoldCoachBanners();
    engine::Subscription block;

    static MatchHold WithInputBlocked() { return {.block = InputUtils::Block()}; }
};

class LvGuideBase : public engine::Owner {
  public:
    explicit LvGuideBase(int level) : level_(level) {}
    ~LvGuideBase() override;

    virtual void Install() = 0;  // registers for the events of the match
    virtual void Init();         // called after Install(), when both players exist
    // Called when the player has swiped in the wrong direction while a hint is shown.
    virtual void OnIgnoredSwipe();
    // Returns whether the guide shows hints during rallies: at the first scores, and after two lost
    // rallies in a row until the player wins one.
    virtual bool IsTeaching() const { return Score() < 2 || lostInARow_ >= 2; }
    // Returns whether the player is learning this type of shot now: see MatchGuide.
    virtual bool IsShotTaught(ShotType) const { return IsTeaching(); }

    // Starts a story of the current level. Returns false if there is none. Also returns false if
    // the player has won the level before, because the server then offers the stories of the next
    // level.
    static bool StartStory(Configs::ViceControl trigger, int parameter);

  protected:
    template <class Event, class Class, class... Args>
    void Listen(const Event& event, void (Class::*method)(Args...)) {
        Events().Register(event, static_cast<Class*>(this), method);
    }
    // Calls back after this time, even if the match is paused meanwhile. Does nothing if the guide
    // has been destroyed by then.
    void CallAfter(float seconds, std::function<void()> callback) const;

    static RVGameLogic& Logic();
    static int Score();             // the player's score
    static bool IsOpponentsShot();  // whether the opponent made the last shot
    static bool IsOpponentRight();

    static void Say(const std::string& text);  // shows a speech bubble above the opponent
    static void ShowSwipe(SlideType type);
    // Shows how to swipe after this time, unless ClearHints() is called earlier.
    void ShowSwipeAfter(float seconds, SlideType type);
    static void ShowServeAssist(bool isLeft, ServeAssistType type);
    static void HideServeAssist();
    void ClearHints();
    // Explains how to serve if it is the player's turn to serve.
    void ShowServe();
    // Called at the end of a rally. Removes all hints, and encourages the player to try again after
    // a lost rally.
    void OnSingleFinish();

    enum Progress { Shown, Done };
    void ReportEvent(int step, Progress finish) const;

    // Starts the story that explains the level, and calls back when the story is over. Returns
    // false if there is none. If the player has already swiped for the next shot, this swipe is
    // cancelled.
    bool StartStory(std::function<void()> onEnd);

  private:
    void OnStoryFinish(int);
    void OnViewClose(int uid, std::string);
    void EndStory();
    engine::Task<> ExplainServe();

    const int level_;
    int lostInARow_ = 0;  // rallies that the player has lost since the last point
    std::function<void()> onStoryEnd_;
    // Resetting this pointer cancels ExplainServe() and ShowSwipeAfter().
    std::unique_ptr<engine::CancellationSource> laterHints_;
    Turns::Turn turn_;          // keeps other panels closed while ExplainServe() shows hints
    Turns::Turn coachBanners_;  // keeps coaches' banners waiting until no more hints follow
};

std::unique_ptr<LvGuideBase> MakeServeGuide();
std::unique_ptr<LvGuideBase> MakeDirectionGuide();
std::unique_ptr<LvGuideBase> MakeLengthGuide();
std::unique_ptr<LvGuideBase> MakeSmashGuide();
std::unique_ptr<LvGuideBase> MakeMoveGuide();
std::unique_ptr<LvGuideBase> MakeStaminaGuide();
