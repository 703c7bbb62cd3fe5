// The drills against the ball machine: how far the player got in each kind, what they cost today,
// and the way into one and out of it.
//
//   SpecialtyHelper::Instance().OpenUISpecialty();
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/data_module.h"
#include "data/match/kept_request.h"
#include "data/rewards/reward_item.h"
#include "gameserver/guide.pb.h"

namespace Configs {
struct SpecializedTrainingConf;
}
struct MatchReport;

class SpecialtyHelper : public DataModule {
  public:
    static constexpr int ShopId = 17;

    static SpecialtyHelper& Instance();

    // Asks how far the player is, and opens the page with it.
    void OpenUISpecialty();
    // The same for the open page, when the server has begun to count anew.
    void AskForDay(std::function<void()> heard);
    const Guide::OpenTutorialLevelViewRsp& ServerData() const { return openTutorialLevelViewRsp_; }

    int GetFreeNum(int type) const;  // drills of that kind that cost nothing today
    static std::int64_t TrainingVoucherNum();
    int LevelTypeNum() const { return openTutorialLevelViewRsp_.levels_size(); }
    static std::vector<const Configs::SpecializedTrainingConf*> GetLevelConfigs(int type);
    bool GetLevelIsLock(int levelId) const;
    int GetLevelStar(int levelId) const;
    float GetFinishNumProgress(int levelId) const;  // from the first star to the last, 0 to 1

    int spacialtyId = 0;             // the drill that is played
    int hitNum = 0;                  // shuttles that met their target in the last one
    std::vector<RewardItem> reward;  // of the last one
    void StarTutorLevel(int levelId, Share::ConsumptionType typ);
    void EndSpecialty(const MatchReport& report);
    // With the snapshot and before the next drill: an end that the server has not heard yet.
    void ReportUntold();
    // Several at once, without playing them.
    void QuickBattle(int levelId, Share::ConsumptionType typ, int n,
                     std::function<void()> onComplete = {});
    void OpenShopView() const;

  private:
    struct Standing {
        const Configs::SpecializedTrainingConf* level = nullptr;
        const Share::TutorialLevel* progress = nullptr;  // of its kind
    };
    Standing Find(int levelId) const;
    void TellEnd(const Guide::EndTutorialLevelReq& end,
                 std::function<void(const Guide::EndTutorialLevelRsp&)> heard);

    Guide::OpenTutorialLevelViewRsp openTutorialLevelViewRsp_;
    const KeptRequest kept_{"drillEnd"};
};
