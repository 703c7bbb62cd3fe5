// The player's data, as received from the server. Each area, such as items or mails, has its own
// module. Datas() gives access to all of them:
//
//   Datas().itemDatas->GetItemCount(ItemConfManager::coinID);
//
// The folders of the modules have the same names as the areas of the UI that show their data. Don't
// keep pointers to modules, because a logout replaces them all. PlayerDatas also provides the
// server's time, and adds the player's progress to the game's analytics events.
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

    // Replaces all modules with new, empty ones. Called at the start of the game and after each
    // logout.
    void Init();
    // Calls OnLogin() of all modules. Called when the game server has accepted the login.
    void OnLogin();
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot);

    void UpdateServerTime(std::int64_t serverTime);
    // Sets the clock forward to a time that the server has just reached, because the clock is late
    // by the time that the login's response took. Does nothing if the difference is more than
    // half a minute: the server may have other tables, or have moved the end of the day.
    void CatchUpWithServer(std::int64_t reachedTime);
    // Called once per rendered frame.
    void Tick();
    // Returns the server's time in seconds since 1970. It advances once per frame. Before the first
    // login, returns the time of the device.
    std::int64_t GetServerTime() const;
    std::int64_t GetServerTimeMs() const { return GetServerTime() * 1000; }
    // Returns the server's time at the moment of the call, not at the start of the frame. Not valid
    // before the first login.
    std::int64_t GetSystemTimeStamp() const;

    // Sends an analytics event. Adds the player's level, rank and progress, which the caller's
    // properties can't replace.
    void ReportTovikEvent(std::string_view event, const ReportProperties& properties) override;

    // The list of all modules. They are created and receive OnLogin() and OnSnapshot() in this
    // order.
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
    double clientTime_ = 0;  // seconds from lastSyncServerTime_ to the last frame
    std::int64_t realtimeSinceStartup_ = 0;
};

inline PlayerDatas& Datas() {
    return PlayerDatas::GetInstance();
}
