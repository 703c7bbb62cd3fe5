// What the picture of a match asks of the panels above it, of the device and of the player's data.
// Every method has an empty default: a match is seen without them too. The panels of the match
// derive from it.
#pragma once

#include <functional>
#include <string>

#include "config/tables/enums.h"
#include "core/asked_of.h"
#include "match/records/hit_info.h"

class Actor;
struct ActorInfo;
struct FinishState;

enum class ShakeType : int { None, Short, Long };

// What the small signs over actors and shuttle say.
enum class ShowImgType : int {
    Bad,
    Normal,
    Lob,
    Smash,
    Serve,
    Dive_Hit,
    OutBouds,
    InBounds,
    FallNet,
    ServeMiss,
    ServeTips,
    flySmash
};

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
    virtual void UpdateTime(float /*deltaTime*/) {}

    virtual void SetPlayerInfo(bool /*isHome*/, const ActorInfo&) {}
    virtual void UpdateScore(int /*home*/, int /*away*/) {}
    // The score board covers the bar above; it calls back when it hides again.
    virtual void BoardCastScore(int /*home*/, int /*away*/, std::function<void()> hidden) {
        hidden();
    }
    virtual void OnScoreShow() {}
    virtual void OnScoreHide() {}
    virtual void UpdateHpRate(bool /*isHome*/, float /*hp*/, float /*maxHp*/, bool /*isForce*/) {}

    // Lessons take the hints over; then only those who force it change them.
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
    // Everything, for who wants the whole screen.
    virtual void HideAll() {}
    virtual void ShowAll() {}

    // Pop-ups.
    virtual void GameStart() {}
    virtual void ShowMatchPoint(bool /*isHome*/) {}
    virtual void ShowPlayOff() {}
    virtual void ShowKill(float /*speed*/, float /*extraPower*/, std::function<void()> finished) {
        finished();
    }

    // Signs in the world, for so many seconds.
    virtual void AddActorHitTip(ShotType, std::int64_t /*actorId*/, float /*duration*/) {}
    virtual void AddBadmintonTip(ShowImgType, float /*duration*/) {}
    virtual void ShowServeTip(const Actor&, bool /*isShow*/) {}

    virtual void Vibrate(ShakeType) {}
    virtual bool IsOpenFunction(Configs::FunctionMark) const { return true; }
    // Its character wears what the player chose; those of a match do so while it is there.
    virtual bool HasCharacterStage() const { return false; }
};
