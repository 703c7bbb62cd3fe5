// The drills against the ball machine: the player's progress in each kind of drill, the number of
// free drills today, and the start and the end of a drill.
//
//   SpecialtyHelper::Instance().OpenUISpecialty();
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/data_module.h"
#include "data/match/stored_request.h"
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

    // Requests the player's progress, then opens the page.
    void OpenUISpecialty();
    // Requests the progress again when a new day begins while the page is open.
    void RefreshForNewDay(std::function<void()> onResponse);
    const Guide::OpenTutorialLevelViewRsp& ServerData() const { return openTutorialLevelViewRsp_; }

    int GetFreeNum(int type) const;  // free drills of this kind left today
    static std::int64_t TrainingVoucherNum();
    int LevelTypeNum() const { return openTutorialLevelViewRsp_.levels_size(); }
    static std::vector<const Configs::SpecializedTrainingConf*> GetLevelConfigs(int type);
    bool GetLevelIsLock(int levelId) const;
    int GetLevelStar(int levelId) const;
    float GetFinishNumProgress(int levelId) const;  // from the first star to the last, [0, 1]

    int spacialtyId = 0;             // the current drill
    int hitNum = 0;                  // shuttles that hit their target in the last drill
    std::vector<RewardItem> reward;  // of the last drill
    void StarTutorLevel(int levelId, Share::ConsumptionType typ);
    void EndSpecialty(const MatchReport& report);
    // Sends a stored result that the server has not received yet. Called with the snapshot and
    // before the next drill.
    void ResendResult();
    // Completes several drills at once, without playing them.
    void QuickBattle(int levelId, Share::ConsumptionType typ, int n,
                     std::function<void()> onComplete = {});
    void OpenShopView() const;

  private:
    struct DrillProgress {
        const Configs::SpecializedTrainingConf* level = nullptr;
        const Share::TutorialLevel* progress = nullptr;  // of this kind of drill
    };
    DrillProgress Find(int levelId) const;
    void SendResult(const Guide::EndTutorialLevelReq& end,
                    std::function<void(const Guide::EndTutorialLevelRsp&)> onResponse);

    Guide::OpenTutorialLevelViewRsp openTutorialLevelViewRsp_;
    const StoredRequest storedResult_{"drillEnd"};
};
