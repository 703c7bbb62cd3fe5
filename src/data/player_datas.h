// The player's state as the server tells it: one module an area, all of them reached from here.
//
//   Datas().itemDatas->GetItemCount(ItemConfManager::coinID);
//
// The modules stand in folders named like those of the pages that show them, and each one's header
// says what it keeps. A logout replaces them all, so nobody holds one longer than a call. The root
// also knows what time it is on the server, and reports what happens in the game together with how
// far the player is.
#pragma once

#include <boost/describe/class.hpp>
#include <cstdint>
#include <memory>

#include "core/analytics_reports.h"

class ActivityData;
class ActorData;
class AdData;
class BattleLvData;
class BattleResultDatas;
class ChairpersonData;
class ChallengeData;
class ChestData;
class CoachsData;
class ConsumableData;
class EmailData;
class EquipsData;
class ExerciseData;
class GuideData;
class ItemsData;
class LoginData;
class MiscData;
class PlotData;
class RankData;
class ShopDatas;
class SkillData;
class SkinData;
class StoryData;
class TaskData;
class UserDatas;

namespace Player {
class EnterMainViewRsp;
}

class PlayerDatas : public AnalyticsReports {
  public:
    static PlayerDatas& GetInstance();

    std::shared_ptr<UserDatas> userData;
    std::shared_ptr<BattleResultDatas> battleResultDatas;
    std::shared_ptr<EquipsData> equipsData;
    std::shared_ptr<ConsumableData> consumableData;
    std::shared_ptr<ItemsData> itemDatas;
    std::shared_ptr<ActorData> actorData;
    std::shared_ptr<CoachsData> coachData;
    std::shared_ptr<LoginData> loginData;
    std::shared_ptr<MiscData> miscData;
    std::shared_ptr<AdData> adData;
    std::shared_ptr<RankData> rankData;
    std::shared_ptr<SkinData> skinData;
    std::shared_ptr<ShopDatas> shopDatas;
    std::shared_ptr<EmailData> emailData;
    std::shared_ptr<ChestData> chestData;
    std::shared_ptr<TaskData> taskData;
    std::shared_ptr<ExerciseData> exericeData;
    std::shared_ptr<StoryData> storyData;
    std::shared_ptr<PlotData> plotData;
    std::shared_ptr<BattleLvData> battleLvData;
    std::shared_ptr<SkillData> skillData;
    std::shared_ptr<GuideData> guideData;
    std::shared_ptr<ChallengeData> challengeData;
    std::shared_ptr<ActivityData> activityData;
    std::shared_ptr<ChairpersonData> chairpersonData;

    // New modules in place of those that are there, before each login of an account.
    void Init();
    // The modules begin: once the game server has let the player in.
    void OnLogin();
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot);

    void UpdateServerTime(std::int64_t serverTime);
    // Once in every rendered frame.
    void Tick();
    // Seconds since 1970, by the frames that were shown since the login. Before it, of the device.
    std::int64_t GetServerTime() const;
    std::int64_t GetServerTimeMs() const { return GetServerTime() * 1000; }
    // The same by real time, which also passes while the game sleeps.
    std::int64_t GetSystemTimeStamp() const;

    // What the caller says may add to what is told of the player, not change it.
    void ReportTovikEvent(std::string_view event, const ReportProperties& properties) override;

    // All modules, in the order in which they are made, begin and take the snapshot.
    BOOST_DESCRIBE_CLASS(PlayerDatas, (),
                         (userData, battleResultDatas, challengeData, chairpersonData, battleLvData,
                          itemDatas, rankData, consumableData, equipsData, skinData, actorData,
                          chestData, exericeData, plotData, skillData, guideData, coachData, adData,
                          loginData, miscData, shopDatas, emailData, taskData, storyData,
                          activityData),
                         (), ())

  private:
    bool isStartTickServerTime_ = false;
    std::int64_t lastSyncServerTime_ = 0;
    double clientTime_ = 0;  // seconds of frames since then
    std::int64_t realtimeSinceStartup_ = 0;
};

inline PlayerDatas& Datas() {
    return PlayerDatas::GetInstance();
}
