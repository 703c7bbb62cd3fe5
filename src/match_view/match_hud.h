// The interfaces through which the view of a match uses the panels of the match and the device.
// While no panel implements them, for example in tests, the default functions here are called.
#pragma once

#include <boost/describe/enum.hpp>
#include <functional>
#include <string>
#include <vector>

#include "core/pluggable.h"
#include "match/records/hit_info.h"

class Actor;
struct ActorInfo;
struct DrinkSkillInfo;
struct FinishState;

enum class ShakeType : int { None, Short, Long };

// The small signs above the actors and the shuttle. tipitem.prefab defines how they look.
BOOST_DEFINE_ENUM_CLASS(ShowImgType, Bad, Normal, Lob, Smash, Serve, Dive_Hit, OutBouds, InBounds,
                        FallNet, ServeMiss, ServeTips, flySmash, TooEarly, TooLate, TooLow,
                        MissedSmash, SlightlyEarly, WrongDirection, Exhausted, Aside, Long, Flat,
                        Missed, NoSwipe, EarlySmash)

// The swipe that the HUD shows as a hint.
enum class SlideType : int {
    None,
    Normal,
    ServeR,
    ServeL,
    Smash,
    Drop,
    SmashL,
    SmashR,
    SmashHalfL,
    SmashHalfR,
    DropNearR,
    DropFarR,
    DropNearL,
    DropFarL
};

class MatchHud : public Pluggable<MatchHud> {
  public:
    virtual ~MatchHud() = default;

    // Calls back when the panel is open, or at once if it already is.
    virtual void Open(std::function<void()> opened) { opened(); }
    virtual void Close() {}
    virtual void UpdateTime(float /*deltaTime*/) {}

    virtual void SetPlayerInfo(bool /*isHome*/, const ActorInfo&) {}
    virtual void UpdateScore(int /*home*/, int /*away*/) {}
    // Shows the score board in place of the top bar for a while.
    virtual void BoardCastScore(int /*home*/, int /*away*/) {}
    // Returns whether the match has to wait for something that is being shown.
    virtual bool MustMatchWait() const { return false; }
    virtual void UpdateHpRate(bool /*isHome*/, float /*hp*/, float /*maxHp*/, bool /*isForce*/) {}

    // OnGuideShow() starts a lesson, and OnGuideHide() ends it. During a lesson, only calls with
    // isForce = true change the swipe hints.
    virtual void OnGuideShow() {}
    virtual void OnGuideHide() {}
    virtual void ChangeSlideType(SlideType, bool /*isForce*/) {}
    virtual void ShowServeTips() {}
    virtual void HideServeTips() {}
    virtual void FadeInServeTips(bool /*isForce*/) {}
    virtual void FadeOutServeTips(bool /*isForce*/) {}
    virtual void SyncStrength(float /*rate*/, ShotType, bool /*isShow*/, bool /*isHome*/) {}

    // Show and close the task of a lesson or a drill, below the court.
    virtual void ShowGuideTips(const std::string& /*text*/) {}
    virtual void CloseGuideTips() {}

    virtual void OnHit(const HitInfo&) {}
    virtual void OnSingleEnd(const FinishState&) {}
    // Hide and show the whole HUD, for scenes that need the full screen.
    virtual void HideAll() {}
    virtual void ShowAll() {}

    // Show a sign above a player or above the shuttle, for `duration` seconds.
    virtual void AddActorHitTip(ShotType, std::int64_t /*actorId*/, float /*duration*/) {}
    virtual void AddActorTip(ShowImgType, std::int64_t /*actorId*/, float /*duration*/) {}
    virtual void AddBadmintonTip(ShowImgType, float /*duration*/) {}
    // Shows or hides the sign above a player who is about to serve.
    virtual void ShowServeTip(const Actor&, bool /*isShow*/) {}

    virtual void Vibrate(ShakeType) {}
};

// The banners at the start of a match, at a match point, and when a tie must be decided.
class MatchBanners : public Pluggable<MatchBanners> {
  public:
    virtual ~MatchBanners() = default;

    virtual void GameStart() {}
    virtual void ShowMatchPoint(bool /*isHome*/) {}
    virtual void ShowPlayOff() {}
};

// The banner after a rally that the player won with a smash. The speed is in metres per second.
class KillBanner : public Pluggable<KillBanner> {
  public:
    virtual ~KillBanner() = default;

    virtual void ShowKill(float /*speed*/, float /*extraPower*/) {}
};

// The scene between two rallies in which players drink. ON_DRINK_VIEW_LOGIC_END is sent when the
// scene ends.
class DrinkScene : public Pluggable<DrinkScene> {
  public:
    virtual ~DrinkScene() = default;

    virtual void ShowDrinks(const std::vector<DrinkSkillInfo>&, std::function<void()> failed) {
        failed();
    }
    virtual void EndDrinks() {}
};

// The player's progress in a lesson.
class LessonBoard : public Pluggable<LessonBoard> {
  public:
    virtual ~LessonBoard() = default;

    // The count is how often the player has to do the task.
    virtual void ShowLesson(int /*count*/, const std::string& /*title*/) {}
    virtual void ShowProgress(int /*done*/, const std::string& /*title*/) {}
    // Shows how to do the task better, after the player has made a mistake.
    virtual void ShowHint(const std::string& /*text*/) {}
    virtual void EndLesson() {}
};
