/*
 * Translates between the server's messages and the game's own structs. In one direction,
 * FromServer() copies an opponent together with the behaviors of the robot. In the other,
 * MakeEndRequest() picks the function that fits the mode of the report, and most of these share
 * MakeRequest() for the common fields. StoredResult() uses the same modes to name the place where
 * such a request is stored, so a new mode has to be added to both switches.
 */
#include "data/match/match_records.h"

#include "gameserver/battle.pb.h"
#include "gameserver/guide.pb.h"
#include "gameserver/share.pb.h"
#include "match/modes/match_mode.h"

using google::protobuf::Message;

namespace {

// Copies a repeated field into a vector. T is given by the caller, and the elements are converted
// to it one by one, in their order.
template <class T, class Values>
std::vector<T> List(const Values& values) {
    return {values.begin(), values.end()};
}

RobotBehaviorData FromServer(const Share::RobotBehaviorData& from) {
    RobotBehaviorData behavior;
    behavior.id = from.id();
    behavior.reciveMistake = List<int>(from.recivemistake());
    behavior.mistakeProp = from.mistakeprop();
    behavior.reciveCount = List<int>(from.recivecount());
    behavior.missProp = from.missprop();
    behavior.hitCount = List<int>(from.hitcount());
    behavior.hitRatio = List<int>(from.hitratio());
    behavior.hitLevel = List<int>(from.hitlevel());
    behavior.targetRangeDistance = List<float>(from.targetrangedistance());
    behavior.targetRangeRatio = List<int>(from.targetrangeratio());
    behavior.bullettimeRate = from.bullettimerate();
    behavior.totalFrameTimes = static_cast<float>(from.totalframetimes());
    behavior.bullettimeHeightlimits = List<float>(from.bullettimeheightlimits());
    behavior.handicapValOffset = from.handicapvaloffset();
    // The casts here and in the next line check nothing, so both enums must keep the same numbers
    // as the server's fields.
    behavior.hitType = static_cast<HitType>(from.hittype());
    behavior.targetType = static_cast<TargetPointType>(from.targettype());
    for (const Share::Group2& point : from.targetcoordinates())
        behavior.targetCoordinates.push_back({point.x(), point.y()});
    behavior.hitSpeed = from.hitspeed();
    return behavior;
}

// The request types share no base class with these setters, so a template fills them by name. A
// type that lacks one of the fields doesn't compile, which is why the training request is built
// separately.
template <class Request>
Request MakeRequest(const MatchReport& report) {
    Request request;
    // The type of the field is taken from the request itself. The number is passed on unchanged,
    // so MatchResult must agree with the server's enum.
    request.set_result(static_cast<decltype(request.result())>(report.result));
    request.set_duration(report.duration);
    request.set_selfmatchscore(report.selfMatchScore);
    request.set_rivalmatchscore(report.rivalMatchScore);
    request.set_smash(report.smash);
    request.set_keepsmash(report.keepSmash);
    request.set_errornum(report.errorNum);
    request.set_keepreturn(report.keepReturn);
    request.set_lefthp(report.leftHp);
    request.set_juice(report.juice);
    request.set_hightball(report.hightBall);
    request.set_lobball(report.lobBall);
    request.set_skykill(report.skyKill);
    request.set_hitnum(report.hitNum);
    return request;
}

// Moves a request to the heap and returns it as the base class, so that MakeEndRequest() can
// return different types. The caller owns it.
template <class Request>
std::unique_ptr<Message> ToUniquePointer(Request request) {
    return std::make_unique<Request>(std::move(request));
}

}  // namespace

RobotData FromServer(const Share::RobotData& from) {
    RobotData robot;
    robot.id = from.id();
    robot.attribute = {from.attribute().begin(), from.attribute().end()};
    robot.sex = from.sex();
    robot.equip = {from.equip().begin(), from.equip().end()};
    robot.fashion = {from.fashion().begin(), from.fashion().end()};
    robot.avatarId = from.avatarid();
    robot.nickname = from.nickname();
    robot.cups = from.cups();
    robot.titleId = from.titleid();
    // Calls the overload for behaviors above, not this function again. The order of the behaviors
    // is kept.
    for (const auto& behavior : from.behaviors()) robot.behaviors.push_back(FromServer(behavior));
    robot.skillId = List<int>(from.skillid());
    return robot;
}

Battle::EndLevelChallengeReq MakeLevelEndRequest(const MatchReport& report) {
    return MakeRequest<Battle::EndLevelChallengeReq>(report);
}

Battle::ReportBattle3Req MakeDuelEndRequest(const MatchReport& report) {
    auto request = MakeRequest<Battle::ReportBattle3Req>(report);
    // Only duels report this field, so it is added after the common ones.
    request.set_bossid(report.bossId);
    return request;
}

Battle::EndTowerChallengeReq MakeFloorEndRequest(const MatchReport& report) {
    return MakeRequest<Battle::EndTowerChallengeReq>(report);
}

Battle::EndchairpersonChallengeReq MakePresidentEndRequest(const MatchReport& report) {
    return MakeRequest<Battle::EndchairpersonChallengeReq>(report);
}

// A drill reports its list of hits instead of the scores and the counts of strokes.
Guide::EndTutorialLevelReq MakeTrainingEndRequest(const MatchReport& report) {
    Guide::EndTutorialLevelReq request;
    request.mutable_hits()->Add(report.hits.begin(), report.hits.end());
    request.set_duration(report.duration);
    request.set_lefthp(report.leftHp);
    request.set_result(static_cast<Battle::BattleResult>(report.result));
    return request;
}

std::unique_ptr<Message> MakeEndRequest(const MatchReport& report) {
    switch (report.mode) {
        case MatchMode::Level:
            return ToUniquePointer(MakeLevelEndRequest(report));
        case MatchMode::Duel:
            return ToUniquePointer(MakeDuelEndRequest(report));
        case MatchMode::Tower:
            return ToUniquePointer(MakeFloorEndRequest(report));
        case MatchMode::President:
            return ToUniquePointer(MakePresidentEndRequest(report));
        case MatchMode::Training:
            return ToUniquePointer(MakeTrainingEndRequest(report));
        case MatchMode::Tutorial:
            // The tutorial has no result. RVGuideManager notifies the server when it is completed.
            break;
    }
    // Reached for the tutorial, so callers must check for null before they use the request.
    return nullptr;
}

// Each mode has a name of its own, so a result of one mode doesn't take the place of another
// mode's.
StoredRequest StoredResult(MatchMode mode) {
    // These names must never change, because the results that are already stored have them.
    switch (mode) {
        case MatchMode::Level:
            return StoredRequest("levelEnd");
        case MatchMode::Duel:
            return StoredRequest("duelEnd");
        case MatchMode::Tower:
            return StoredRequest("towerEnd");
        case MatchMode::President:
            return StoredRequest("presidentEnd");
        case MatchMode::Training:
            return StoredRequest("drillEnd");
        case MatchMode::Tutorial:
            break;
    }
    // Unlike MakeEndRequest(), this returns an object and has no null to give back, so callers
    // must rule out the tutorial first.
    throw std::logic_error("the tutorial has no result");
}
