// What the picture of a match asks of the panels above it and of the device. The panels of the
// match answer; without them it is seen all the same.
#pragma once

#include <boost/describe/enum.hpp>
#include <functional>
#include <string>
#include <vector>

#include "core/asked_of.h"
#include "match/records/hit_info.h"

class Actor;
struct ActorInfo;
struct DrinkSkillInfo;
struct FinishState;

enum class ShakeType : int { None, Short, Long };

// What the small signs over actors and shuttle say. How each looks stands in tipitem.prefab.
BOOST_DEFINE_ENUM_CLASS(ShowImgType, Bad, Normal, Lob, Smash, Serve, Dive_Hit, OutBouds, InBounds,
                        FallNet, ServeMiss, ServeTips, flySmash, TooEarly, TooLate, TooLow)

// Which swipe the HUD shows as a hint.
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

class MatchHud : public AskedOf<MatchHud> {
  public:
    virtual ~MatchHud() = default;

    // Calls back once the panel is open, at once when it already is.
    virtual void Open(std::function<void()> opened) { opened(); }
    virtual void Close() {}
    virtual void UpdateTime(float /*deltaTime*/) {}

    virtual void SetPlayerInfo(bool /*isHome*/, const ActorInfo&) {}
    virtual void UpdateScore(int /*home*/, int /*away*/) {}
    // The score board takes the place of the bar above for a while.
    virtual void BoardCastScore(int /*home*/, int /*away*/) {}
    // Something has to be seen before a rally begins or goes on.
    virtual bool IsBusy() const { return false; }
    virtual void UpdateHpRate(bool /*isHome*/, float /*hp*/, float /*maxHp*/, bool /*isForce*/) {}

    // Between these two a lesson shows the hints: calls that are not forced leave them alone.
    virtual void OnGuideShow() {}
    virtual void OnGuideHide() {}
    virtual void ChangeSlideType(SlideType, bool /*isForce*/) {}
    virtual void ShowServeTips() {}
    virtual void HideServeTips() {}
    virtual void FadeInServeTips(bool /*isForce*/) {}
    virtual void FadeOutServeTips(bool /*isForce*/) {}
    virtual void SyncStrength(float /*rate*/, ShotType, bool /*isShow*/, bool /*isHome*/) {}

    // What a lesson or a drill asks for, below the court.
    virtual void ShowGuideTips(const std::string& /*text*/) {}
    virtual void CloseGuideTips() {}

    virtual void OnHit(const HitInfo&) {}
    virtual void OnSingleEnd(const FinishState&) {}
    // The whole HUD, for scenes that need the screen for themselves.
    virtual void HideAll() {}
    virtual void ShowAll() {}

    // Signs in the world, for so many seconds.
    virtual void AddActorHitTip(ShotType, std::int64_t /*actorId*/, float /*duration*/) {}
    virtual void AddActorTip(ShowImgType, std::int64_t /*actorId*/, float /*duration*/) {}
    virtual void AddBadmintonTip(ShowImgType, float /*duration*/) {}
    virtual void ShowServeTip(const Actor&, bool /*isShow*/) {}

    virtual void Vibrate(ShakeType) {}
};

// The banners that cross the screen at special moments.
class MatchBanners : public AskedOf<MatchBanners> {
  public:
    virtual ~MatchBanners() = default;

    virtual void GameStart() {}
    virtual void ShowMatchPoint(bool /*isHome*/) {}
    virtual void ShowPlayOff() {}
};

// The one of a rally that the player won with a smash: how fast it was, in metres a second.
class KillBanner : public AskedOf<KillBanner> {
  public:
    virtual ~KillBanner() = default;

    virtual void ShowKill(float /*speed*/, float /*extraPower*/) {}
};

// The scene between two rallies in which players drink. It ends with ON_DRINK_VIEW_LOGIC_END.
class DrinkScene : public AskedOf<DrinkScene> {
  public:
    virtual ~DrinkScene() = default;

    virtual void ShowDrinks(const std::vector<DrinkSkillInfo>&, std::function<void()> failed) {
        failed();
    }
    virtual void EndDrinks() {}
};

// How far the player is in a lesson.
class LessonBoard : public AskedOf<LessonBoard> {
  public:
    virtual ~LessonBoard() = default;

    // So many times it has to be done.
    virtual void ShowLesson(int /*count*/, const std::string& /*title*/) {}
    virtual void ShowProgress(int /*done*/, const std::string& /*title*/) {}
    virtual void ShowHint(const std::string& /*text*/) {}  // after a fault
    virtual void EndLesson() {}
};
