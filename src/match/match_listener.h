// What a match tells and asks of the rest of the game: its views, the player's data, the scripted
// guides, sound and analytics. Every method has an empty default, so that a match runs alone.
// What merely happened (a hit, a point, the end) goes through the event dispatcher instead.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "match/actors/actor_info.h"
#include "match/fix/fix64_3.h"
#include "match/records/hit_info.h"

class Actor;
class GuideBaseTask;
class RVGameLogic;
struct FinishState;
struct GameStartShowData;
struct MatchReport;
namespace Configs {
enum class ViceControl : int;
}

using ReportValue = std::variant<std::int64_t, float, std::string>;
using ReportProperties = std::vector<std::pair<std::string_view, ReportValue>>;

class MatchListener {
  public:
    virtual ~MatchListener() = default;

    // The match as a whole.
    virtual void OnEnterGame(RVGameLogic&) {}    // its players are there
    virtual void OnStartGame() {}                // the first serve of a match is prepared
    virtual void OnReady() {}                    // so is this one
    virtual void OnHitOpAdd(const HitOp&) {}     // the player has swiped
    virtual void OnUpdate() {}                   // a rendered frame,
    virtual void UpdateTime(float /*delta*/) {}  // and one in which a match runs
    virtual void OnLogicFrame(const RVGameLogic&, int /*serverFrame*/) {}  // before each
    virtual void OnFinish(const RVGameLogic&) {}                           // the result is there,
    // and to be sent to the server. A challenge lasts until somebody calls `answered`: with any
    // answer, or when none will come.
    virtual void ReportResult(const MatchReport&, std::function<void()> answered) { answered(); }
    virtual void OnDestroyGame(const RVGameLogic&) {}  // nothing of the match may be used any more
    virtual void OnAllFinish() {}
    // Whoever introduces the opponent puts the match into READY afterwards.
    virtual void EnterStarShow(const GameStartShowData&) {}
    virtual void PreLoadTimeline(int /*timelineId*/, std::function<void()> done) { done(); }

    // The shuttle.
    virtual void OnShuttleReady() {}
    virtual void OnShuttleHit(const HitInfo&) {}
    virtual void OnShuttleFallCalcEnd(const Fix64_3& /*fallPoint*/, const HitInfo&) {}
    virtual void OnShuttleNet() {}      // it reached the net,
    virtual void OnShuttleFallNet() {}  // and the net stopped it
    virtual void OnShuttleFinish(const FinishState&) {}
    virtual void ShowShuttle(bool /*show*/) {}

    // An actor. Names and cues given before its view exists are sent again by Actor::ReplayCues.
    virtual void OnActorReady(const Actor&) {}
    virtual void PlayAnimation(const Actor&, std::string_view /*name*/, int /*blendTime*/) {}
    virtual void PlayMoveAnimation(const Actor&, std::string_view /*name*/, Fix64 /*speed*/) {}
    virtual void SetAnimSpeed(const Actor&, float /*speed*/) {}
    virtual void OnPlanToServe(const Actor&, bool /*planned*/) {}
    virtual void ShowHeldShuttle(const Actor&, bool /*show*/) {}

    // The player's data.
    virtual ActorInfo GenActorInfo() const { return {}; }
    virtual bool IsPVE() const { return false; }    // the match is a story level,
    virtual int BestLevel() const { return 0; }     // and this the best one won so far
    virtual int HisRankScore() const { return 0; }  // the best rank score ever
    virtual int PlayerSex() const { return 0; }
    virtual std::string GetRobotHeadUrl(int /*avatarId*/) const { return {}; }
    virtual void TriggerPlot(Configs::ViceControl, int /*parameter*/) {}

    // The scripted guides of early story levels.
    virtual void TryAddLvGuide() {}
    virtual void BattleEnd() {}
    virtual void CloseGuideTips() {}
    virtual bool IsInGuide_1() const { return false; }          // nobody may leave
    virtual bool IsInGuide_5() const { return false; }          // only smashes return the serve
    virtual bool GuideAwayScoreIsAdd() const { return false; }  // the opponent's points don't count
    virtual void GuideHitHandling(HitInfo&) {}                  // may change the opponent's hit
    // The tutorial that is played step by step.
    virtual int CurGuideId() const { return 0; }
    virtual GuideBaseTask* CurGuideTask() const { return nullptr; }

    virtual void PlaySfx(std::string_view /*key*/) {}
    virtual void ReportTovikEvent(std::string_view /*event*/, const ReportProperties&) {}
};
