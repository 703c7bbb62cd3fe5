// Checks the match settings. Rejects values that would crash a match, make it impossible to
// serve or return, or cause rallies that never end.
#include <fmt/format.h>

#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>

#include "match/tuning/match_tuning.h"

namespace {

// Runs groups of checks and gathers the failures as text, without stopping at the first one. Each
// group sets document_ before its first Expect, so that messages carry the right path. Use a
// Checker for one run, because Check gives its error list away.
class Checker {
  public:
    // Keeps references, so the tuning must outlive the checker. heights_ is bound through base_,
    // which therefore has to be declared before it.
    explicit Checker(const MatchTuning& tuning)
        : tuning_(tuning), base_(tuning.baseConfig), heights_(base_.hitBaseParamConfig) {}

    std::vector<std::string> Check() {
        CheckCourt();
        CheckServes();
        CheckActors();
        CheckHits();
        for (const auto& [type, file] : {std::pair{ShotType::Serve, "serve"},
                                         {ShotType::Drop_Far, "dropFar"},
                                         {ShotType::Drop_Near, "dropNear"},
                                         {ShotType::Stand_Smash, "smash"},
                                         {ShotType::Bad, "smashMiss"},
                                         {ShotType::Fly_Smash, "flySmash"}})
            CheckShot(type, file);
        CheckHitAreas();
        CheckNames();
        CheckSwipes();
        return std::move(errors_);
    }

  private:
    // Adds one message if the condition is false, such as "match/CourtDataConfig.json:
    // venueBounds: the court must have a width and a length". The views are used only during the
    // call, so callers may pass temporary strings.
    void Expect(bool good, std::string_view field, std::string_view rule) {
        if (!good) errors_.push_back(fmt::format("{}: {}: {}", document_, field, rule));
    }
    void Positive(std::string_view field, Fix64 value) {
        Expect(value > 0, field, "must be above 0");
    }
    // Equal neighbours pass: {0, 0, 2} is in order, {0, 3, 2} is not. A leading 0 in the list
    // therefore means that no value may be negative.
    void Ascending(std::string_view field, std::initializer_list<Fix64> values) {
        Expect(std::ranges::is_sorted(values), field, "the values must be in rising order");
    }

    void CheckCourt() {
        document_ = "match/CourtDataConfig.json";
        const CourtData& court = base_.courtData;
        const Fix64_3 middle = court.venueBounds.Center(), size = court.venueBounds.Size();
        Expect(size.x > 0 && size.z > 0, "venueBounds", "the court must have a width and a length");
        Expect(court.netBounds.Size().x > 0 && court.netBounds.Size().z > 0, "netBounds",
               "must contain the net's width in x and its height in z");
        // The offset is doubled because each side has only half the length: on a court 14 long it
        // must stay below 7.
        Expect(court.netFrontDistanceOffset >= 0 && court.netFrontDistanceOffset * 2 < size.z,
               "netFrontDistanceOffset", "must leave room to move");
        // x and z are the signs expected for the side, so one test serves all four boxes. A centre
        // at x = -1.3 with sign -1 gives 1.3 and passes; a centre at exactly 0 fails for either
        // sign. In z, the side is measured from the middle of the venue.
        const auto box = [&](std::string_view field, const Fix64Bounds& bounds, int x, int z) {
            Expect(bounds.Size().x > 0 && bounds.Size().z > 0 && bounds.Center().x * x > 0 &&
                       (bounds.Center().z - middle.z) * z > 0,
                   field,
                   "wrong side or no size: left boxes are at x < 0, home boxes at smaller z");
        };
        box("homeLeftBounds", court.homeLeftBounds, -1, -1);
        box("homeRightBounds", court.homeRightBounds, 1, -1);
        box("awayLeftBounds", court.awayLeftBounds, -1, 1);
        box("awayRightBounds", court.awayRightBounds, 1, 1);
        Expect(court.homeCourtCenter.z < court.netCenterZ, "homeCourtCenter",
               "is on the wrong side of the net");
        Expect(court.awayCourtCenter.z > court.netCenterZ, "awayCourtCenter",
               "is on the wrong side of the net");
        Ascending("homeCourtCenterRange",
                  {court.homeCourtCenterRange.x, court.homeCourtCenterRange.z});
        Ascending("awayCourtCenterRange",
                  {court.awayCourtCenterRange.x, court.awayCourtCenterRange.z});
    }

    void CheckServes() {
        document_ = "match/actorPositionInCourtData.json";
        const Fix64 reach = heights_.badmintonHitableDistance;
        for (const bool isHome : {true, false})
            for (const bool isLeft : {true, false}) {
                const Fix64_3& actor = base_.GetInitPosition(isHome, isLeft);
                const Fix64_3& shuttle = base_.GetBadmintonInitPosition(isHome, isLeft);
                const std::string server =
                    fmt::format("{} player who serves from the {}", isHome ? "home" : "away",
                                isLeft ? "left" : "right");
                // Left and right are the server's own, so they swap for the away side: home left
                // needs x < 0, away left needs x >= 0. The boxes in CheckCourt differ, as
                // awayLeftBounds lies at x < 0.
                Expect((actor.x < 0) == (isLeft == isHome) &&
                           (actor.z < base_.courtData.netCenterZ) == isHome,
                       server, "stands on the wrong side of the court");
                // Both sides of the comparison are squares, despite the name SqrtDistance: with a
                // reach of 2, a gap of 1.5 gives 2.25 < 4. ProjectXZ leaves the height out; for
                // home servers it is tested below.
                Expect(
                    Fix64_3::SqrtDistance(actor.ProjectXZ(), shuttle.ProjectXZ()) < reach * reach,
                    server, "cannot reach the shuttle");
                if (isHome) CheckServeHeight(server, shuttle.y);
            }
        // serveOffsetPos is where the serving actor holds the shuttle. A robot can only serve if a
        // drop can be hit at this height.
        const Fix64_3& hand = base_.actorPosInCourt.serveOffsetPos;
        CheckServeHeight("serveOffsetPos", hand.y);
        // The offset is relative to the actor, so its squared length in x and z is the squared
        // distance to the shuttle. Both height limits are inclusive.
        Expect(hand.ProjectXZ().SqrtMagnitude() < reach * reach &&
                   heights_.minDropNearHeight <= hand.y && hand.y <= heights_.maxDropNearHeight,
               "serveOffsetPos", "a robot cannot hit the shuttle there");
    }

    // A player's serve is swiped as a clear or a drop. The shuttle must be at a height at which
    // both can be hit immediately.
    void CheckServeHeight(std::string_view server, Fix64 height) {
        // Starts from the overall range, then lets each normal row of a clear or drop veto the
        // height, so the lowest row[4] is an upper limit too. With rows at 2.4 and 1.9, a height
        // of 2 fails on the second. CheckArea unpacks the same value as height.
        bool low = heights_.minDropFarHeight <= height && height <= heights_.maxFlySmashHeight;
        for (const HitParam& area : base_.hitAreaParamConfig.hitParams)
            for (const HitShotParam& shot : area.hitShotParams)
                for (const HitShotParam::Row& row : shot.normalHitParamBySwipTime)
                    if (shot.hitType <= 1 && height > row[4]) low = false;
        Expect(low, server,
               "must be between minDropFarHeight and the hit "
               "heights of all clears and drops");
    }

    // Covers three files, so document_ changes twice on the way. A new check must go below the
    // assignment for its file.
    void CheckActors() {
        document_ = "actor/actorAttrAboutConfig.json";
        const ActorAttrAboutConfig& actor = base_.actorAttrAboutConfig;
        Positive("actorBaseSpeed", actor.actorBaseSpeed);
        Positive("actorStartSpeed", actor.actorStartSpeed);
        Positive("actorMinSpeed", actor.actorMinSpeed);
        Ascending("actorMaxSpeed", {actor.actorBaseSpeed, actor.actorMaxSpeed});
        Positive("dropFarTechniqueParam[2]", actor.dropFarTechniqueParam.z);
        Positive("dropNearTechniqueParam[2]", actor.dropNearTechniqueParam.z);
        Positive("smashTechniqueParam[2]", actor.smashTechniqueParam.z);
        Positive("flySmashTechniqueParam[2]", actor.flySmashTechniqueParam.z);

        document_ = "actor/actorBaseConfig.json";
        const ActorBaseConfig& stun = base_.actorBaseConfig;
        Ascending("fastestStunTime, baseStunTime", {0, stun.fastestStunTime, stun.baseStunTime});
        Positive("toCenterSpeedRate", stun.toCenterSpeedRate);

        document_ = "actor/aiHitConfig.json";
        const AIHitConfig& robot = base_.aiHitConfig;
        // Only x and z are read, as the lower and upper end: 0.2 and 0.8 pass, 0.8 and 0.2 fail,
        // and so does an end above 1.
        const auto range = [&](std::string_view field, const Fix64_3& value) {
            Expect(0 <= value.x && value.x <= value.z && value.z <= 1, field,
                   "must rise from x to z within 0 and 1");
        };
        range("normalAIVelocityRateRange", robot.normalAIVelocityRateRange);
        range("otherAIVelocityRateRange", robot.otherAIVelocityRateRange);
        // The sum alone isn't enough, since weights of -1 and 2 add up to 1. With both at least 0,
        // a positive sum proves that one of them is positive.
        Expect(robot.AIServeTypeWeight.x >= 0 && robot.AIServeTypeWeight.z >= 0 &&
                   robot.AIServeTypeWeight.x + robot.AIServeTypeWeight.z > 0,
               "AIServeTypeWeight", "at least one of the two weights must be above 0");
    }

    void CheckHits() {
        document_ = "hit/hitBaseParamConfig.json";
        const HitBaseParamConfig& hit = heights_;
        Ascending("heights of far drops",
                  {0, hit.minDropFarHeight, hit.perfectDropFarHeight, hit.maxDropFarHeight});
        Ascending("heights of near drops",
                  {0, hit.minDropNearHeight, hit.perfectDropNearHeight, hit.maxDropNearHeight});
        Ascending("heights of smashes",
                  {0, hit.minSmashHeight, hit.perfectSmashHeight, hit.maxSmashHeight});
        Ascending("heights of jump smashes",
                  {0, hit.minFlySmashHeight, hit.perfectFlySmashHeight, hit.maxFlySmashHeight});
        // Ascending accepts a minimum of 0, so this excludes it. Together with the order above, it
        // also makes the other far drop heights positive.
        Positive("minDropFarHeight", hit.minDropFarHeight);
        Positive("minMissHeight", hit.minMissHeight);
        Expect(
            hit.racketLength > 0 && hit.racketLength < hit.badmintonHitableDistance &&
                hit.racketLength < hit.backhandHitableDistance,
            "racketLength",
            "must be below both hitable distances, because robots stop this far from the shuttle");
        // Two limits divide the distances into three levels, which is why
        // shotLevel2OffsetAngleRate below needs three factors.
        Expect(std::ranges::is_sorted(hit.shotQualityLevelInterval) &&
                   hit.shotQualityLevelInterval.size() == 2,
               "shotQualityLevelInterval", "must contain two distances in rising order");
        Expect(hit.shotLevel2OffsetAngleRate.size() == 3, "shotLevel2OffsetAngleRate",
               "must contain three factors, one for each quality level");
        // A height of 0 is the only one that negation leaves unchanged; 0.2 would become -0.2 on
        // the away side.
        for (const ShotType type :
             {ShotType::Drop_Far, ShotType::Drop_Near, ShotType::Stand_Smash, ShotType::Fly_Smash,
              ShotType::Miss, ShotType::Drop_Far_BackHand, ShotType::Drop_Near_BackHand,
              ShotType::Stand_Smash_BackHand, ShotType::Fly_Smash_BackHand})
            Expect(base_.GetHitOffset(type, true).y == 0,
                   fmt::format("offset of shot type {}", static_cast<int>(type)),
                   "the height must be 0, because the offset is negated for the away side");
    }

    // The settings of a shot may be missing, so the null test returns before anything is read from
    // them. The field is empty in that message because the whole file is concerned.
    void CheckShot(ShotType type, std::string_view file) {
        document_ = fmt::format("hit/shotTypeConfig/{}HitConfig.json", file);
        const HitConfig* config = base_.TryGetHitConfig(type);
        if (!config) return Expect(false, "", "is missing");
        const Fix64_3& resistance = config->resistanceDecreasingParam;
        Expect(resistance.x > 0 && resistance.y > 0 && resistance.z > 0,
               "resistanceDecreasingParam", "must be above 0");
        Expect(config->hitCorrectionParam.x >= 0, "hitCorrectionParam", "must not be below 0");
        Positive("causeBulletTimeRate", config->causeBulletTimeRate);
        Positive("causeBulletTimeFrame", config->causeBulletTimeFrame);
    }

    void CheckHitAreas() {
        document_ = "hit/hitAreaParam.json";
        const HitAreaParam& areas = base_.hitAreaParamConfig;
        Expect(areas.segmentationCount >= 1, "segmentationCount", "must be at least 1");
        // The order matters: hitParams[0] may only be read once the list is known to have an
        // entry.
        Expect(!areas.hitParams.empty() && !areas.hitParams[0].hitShotParams.empty(),
               "hitParams[0]", "must not be empty, because bad shots use the first entry");
        for (int row = 0; row < areas.segmentationCount; ++row)
            for (const ShotType type :
                 {ShotType::Drop_Far, ShotType::Drop_Near, ShotType::Fly_Smash, ShotType::Serve,
                  ShotType::Stand_Smash})
                CheckArea(
                    areas.GetHitParam(type, row),
                    fmt::format("row {}, hitType {}", row, ShotTypeHelper::GetShotTypeIndex(type)));
    }

    // Checks the rows for normal and for bad quality. It returns at the first bad row, so an area
    // yields at most one message, however many rows are wrong.
    void CheckArea(const HitShotParam& shot, const std::string& field) {
        for (const auto* rows :
             {&shot.normalHitParamBySwipTime, &shot.badQualityHitParamBySwipTime})
            for (const auto& [weakAngle, strongAngle, minSpeed, maxSpeed, height] : *rows) {
                if (minSpeed > 0 && maxSpeed > 0 && height > 0 && Fix64::Abs(weakAngle) < 90 &&
                    Fix64::Abs(strongAngle) < 90)
                    continue;
                return Expect(false, field,
                              "speeds and heights must be above 0 for each swipe time, angles "
                              "within -90 and 90");
            }
    }

    // Boost.Describe lists the public members at compile time, so a string added to the
    // description of AnimationConfig is checked without a change here.
    void CheckNames() {
        document_ = "animationName/RVAnimationConfig.json";
        const AnimationConfig& names = tuning_.animationNameConfig.config;
        using Fields =
            boost::describe::describe_members<AnimationConfig, boost::describe::mod_public>;
        boost::mp11::mp_for_each<Fields>([&](auto field) {
            // names is const, so a string member has the type const std::string& here. Members of
            // other types are skipped.
            if constexpr (std::is_same_v<decltype(names.*field.pointer), const std::string&>)
                Expect(!(names.*field.pointer).empty(), field.name, "is missing");
        });
        Expect(names.runAniNameMap.size() >= 8, "runAniNameMap",
               "must contain all eight directions");
    }

    void CheckSwipes() {
        document_ = "view/swipConfig.json";
        const SwipConfig& swipe = tuning_.swipConfig;
        // MaxDropLength is 0.33 of maxSwipeCMLength: with 300, the shortest swipe must be below
        // 99. A maxSwipeCMLength of 0 or less fails here too, as no value fits between 0 and the
        // result.
        Expect(0 < swipe.minSwipeCMLength && swipe.minSwipeCMLength < swipe.MaxDropLength(),
               "minSwipeCMLength", "must leave room for short swipes below maxSwipeCMLength");
        Expect(swipe.maxSmashCMLength > 0, "maxSmashCMLength", "must be above 0");
        Expect(0 < swipe.shortSwipeTime && swipe.shortSwipeTime < swipe.middleSwipeTime,
               "shortSwipeTime", "must be above 0 and below middleSwipeTime");
        Expect(swipe.k > 0, "k", "must be above 0");
    }

    const MatchTuning& tuning_;
    const BadmintonBaseConfig& base_;
    const HitBaseParamConfig& heights_;
    std::string document_;
    std::vector<std::string> errors_;
};

}  // namespace

// The temporary Checker ends within this statement, so its references to this object stay valid.
// An empty result means that all checks passed.
std::vector<std::string> MatchTuning::Check() const {
    return Checker(*this).Check();
}
