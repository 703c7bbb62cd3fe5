// The first story levels teach how to play, in the match itself: a guide listens to it, says one
// thing at a time, and lets it stand still until the player has done that. Whatever it holds ends
// with it.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "core/events/tell.h"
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

// The match stands still, and time with it; fingers may be kept off as well.
struct MatchHold {
    PauseUtils::Pause pause = PauseUtils::PauseMatchAndTime();
    engine::Subscription block;

    static MatchHold AndFingers() { return {.block = InputUtils::Block()}; }
};

class LvGuideBase : public engine::Owner {
  public:
    explicit LvGuideBase(int level) : level_(level) {}
    ~LvGuideBase() override;

    virtual void Install() = 0;  // from now on it hears the match
    virtual void Init();         // the players are there
    virtual void OnIgnoredSwipe() {}

    // One that belongs to the level, if it is still to be won: those of the next one would be told
    // in a match that is only repeated. False when there is none.
    static bool TellStory(Configs::ViceControl place, int parameter);

  protected:
    template <class Event, class Class, class... Args>
    void Listen(const Event& event, void (Class::*method)(Args...)) {
        Events().Register(event, static_cast<Class*>(this), method);
    }
    // In real time, as long as the guide is there.
    void After(float seconds, std::function<void()> callback) const;

    static RVGameLogic& Logic();
    static int Score();             // the player's
    static bool IsOpponentsShot();  // what flies
    static bool IsOpponentRight();

    static void Say(const std::string& text);  // the opponent does
    static void ShowSwipe(SlideType type);
    static void ShowServeAssist(bool isLeft, ServeAssistType type);
    void ClearHints();
    // The player's serve, when it is his.
    void ShowServe();
    // A rally is over: whoever lost it tries again.
    void OnSingleFinish();

    enum Progress { Shown, Done };
    void ReportEvent(int step, Progress finish) const;

    // The one that explains the level; false when there is none. Who has swiped before swipes again
    // when it is over. Then it calls back.
    bool TellStory(std::function<void()> heard = {});

  private:
    void OnStoryFinish(int);
    void OnViewClose(int uid, std::string);
    void EndStory();
    engine::Task<> ExplainServe();

    const int level_;
    std::function<void()> heard_;
    std::unique_ptr<engine::CancellationSource> serve_;  // until it is over
    Turns::Turn turn_;                                   // to explain it
};

std::unique_ptr<LvGuideBase> MakeServeGuide();
std::unique_ptr<LvGuideBase> MakeDirectionGuide();
std::unique_ptr<LvGuideBase> MakeLengthGuide();
std::unique_ptr<LvGuideBase> MakeSmashGuide();
std::unique_ptr<LvGuideBase> MakeMoveGuide();
std::unique_ptr<LvGuideBase> MakeStaminaGuide();
